// The editor's pages without a window, with a new work folder for each test.
#pragma once
#include <filesystem>

#include "app/models/editor/buffeditor.h"
#include "app/models/editor/editor.h"
#include "app/models/editor/heroeditor.h"
#include "app/models/editor/mapeditor.h"
#include "app/models/editor/projectileeditor.h"
#include "app/models/editor/skilleditor.h"
#include "app/models/editor/soldiereditor.h"
#include "app/models/editor/spelleditor.h"
#include "app/models/editor/teameditor.h"
#include "base/files.h"
#include "editor/firstlists.h"
#include "engine/editbox.h"
#include "rules/tables/config.h"
#include "rules/tables/serialize.h"
#include "support/game.h"

class EditorGame : public Game {
  protected:
    void SetUp() override {
        Game::SetUp();
        ClearWorkFolder();
        TemplateList::begin = nullptr;  // is set when a test starts the editor
        cachesConfigRows = false;  // as in the editor, because each test writes its own tables
    }
    void TearDown() override {
        cachesConfigRows = true;
        Game::TearDown();
    }
    static void ClearWorkFolder() {
        for (const auto& entry : std::filesystem::directory_iterator(TheEditor().m_sWorkPath))
            std::filesystem::remove_all(entry);
        base::TheFiles().ForgetFoundPaths();
    }

    // Creates a manager as the editor's start does. `text` becomes its saved list.
    template <class Manager>
    static std::shared_ptr<Manager> Start(const std::string& listFolder = {}, const std::string& text = {}) {
        if (!text.empty())
            base::Files::WritePath(TheEditor().m_sConfigPath + listFolder + "config.lua", text);
        auto manager = std::make_shared<Manager>();
        manager->init();
        return manager;
    }
    // Restarts the editor: all lists are read again.
    static void RestartEditor() {
        for (const std::string& fault : MakeFirstLists()) ADD_FAILURE() << fault;
        for (TemplateList* list : {&ListOf<SoldierEditor>(), &ListOf<HeroEditor>(), &ListOf<SkillEditor>(),
                                   &ListOf<SpellEditor>(), &ListOf<ProjectileEditor>(), &ListOf<TeamEditor>(),
                                   &ListOf<MapEditor>(), &BuffEffects(), &BuffTriggers()}) {
            ClearList(*list).inGame.clear();
            list->Load();
        }
    }
    // Removes the records from one of the lists that the pages show, and returns the list.
    static TemplateList& ClearList(TemplateList& list) {
        list.m_tRecords.clear();
        list.m_tByID.clear();
        list.m_nSelID.reset();
        list.m_nSeqID = 1;
        return list;
    }

    void Type(const std::string& field, const std::string& text) {
        Tap(field);
        auto& box = dynamic_cast<engine::EditBox&>(Find(field));
        box.Select(0, box.GetText().size());
        box.Erase();
        box.Type(text);
        engine::TheEngine().touches.DispatchKey("return");
        Step();
    }
    // Taps a row of the visible list, counted from 1.
    void TapRow(int number) {
        engine::Node& list = Find("list");
        TapAt(list.ToWorld({list.GetSize().width / 2 + 20,
                            list.GetSize().height - 30 * (static_cast<float>(number) - 0.5f)}));
    }

    static script::Table Exported(const std::string& name) {
        auto text = base::Files::ReadPath(TheEditor().m_sExportPath + "res/config/" + name + ".lua");
        return text ? Serialize.unserialize(*text).AsTable() : script::Table();
    }
};
