// The client without a server. The test writes the config tables itself and delivers records as syncs.
#pragma once
#include <filesystem>
#include <fstream>

#include "app/controls/listening.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/plotmgr.h"
#include "base/files.h"
#include "native/network.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/config.h"
#include "rules/tasks/taskmgr.h"
#include "script/script.h"
#include "support/game.h"
#include "support/playerrecords.h"

class GuideGame : public Game {
  protected:
    void SetUp() override {
        Game::SetUp();
        static bool searched = false;
        if (!std::exchange(searched, true)) base::TheFiles().AddSearchPath(Folder(), true);
        auto& data = GetManager<PlayerDataMgr>();
        data._createSwap();
        data._doSwap();
        data.m_nPlayerID = 7;
        Guides(), Tasks();  // creates the managers, which must receive all later changes
        DispatchPlayerDataChangeImmediately("playerReset");
        Step(0.1);
    }
    void TearDown() override {
        ForgetPlayer();
        Game::TearDown();
    }
    static std::string Folder() { return base::TheFiles().WritablePath() + "tables"; }
    static void Table(const std::string& name, const std::string& text) {
        std::filesystem::path path = Folder() + "/config/" + name + ".lua";
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << text;
        ForgetConfigs();
    }
    static script::Value Lua(const std::string& text) { return script::Evaluate(text, "test"); }

    template <class Kind>
    Kind& Add(const typename Kind::Fields& fields) {
        return world.Add<Kind>(fields);
    }
    void SendChanges() {
        for (const TqrNetMsg& changes : world.TakeChanges()) NetWork::getInstance()->Deliver(changes);
        Step(0.1);
    }
    bool Guided() { return Shows("guide.uiguidetask"); }

    PlayerRecords world;
};
