#include "app/models/player/playermgr.h"

#include "app/controls/common/logicglobaldef.h"
#include "app/controls/component/listening.h"
#include "app/models/activity/activitymgr.h"
#include "app/models/channel/gamedata.h"
#include "app/models/support/config.h"
#include "app/models/support/records.h"
#include "app/models/support/screens.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/node.h"
#include "packages/mvc/viewclass.h"

namespace {
const ManagerClass<PlayerMgr> manager{"player.playermgr"};
}

void PlayerMgr::init() {
    levelTmpls = ReadNeededConfig("playerexp/exp").Sub(1);
    ListenPlayerDataChange({"player"}, [this](const std::string&, const Change&) { PlayerChanged(); });
    ListenPlayerDataChange({"playerReset"}, [this](const std::string&, const Change&) { level_.reset(); });
}

script::Value PlayerMgr::GetLevelMaxExp(int64_t level) { return levelTmpls[level]; }

void PlayerMgr::PlayerChanged() {
    RecordPtr player = OneRecord("player");
    int64_t level = player ? player->Int("level") : 0;
    std::string name = player ? player->Text("name") : std::string();
    std::optional<int64_t> former = std::exchange(level_, level);
    std::string formerName = std::exchange(name_, name);
    if (!former) return;
    if (level > *former) {
        PopCardView(*former, level);
        GatherGameData(SmTp_LEVEL_UP);
    }
    if (name != formerName) GatherGameData(SmTp_CHANGE_NAME);
}

void PlayerMgr::PopCardView(int64_t oldLevel, int64_t newLevel) {
    auto crosses = [&](int64_t level) { return oldLevel < level && level <= newLevel; };
    if (crosses(LogicGlobalDef.Int("WarActivity_PopCardViewLevel")) && !Activities().HaveMonthlyCard()) {
        offer_ = MonthlyCard;
    } else if (!OneRecord("paygrowplan")) {
        for (double level : LogicGlobalDef.List("WarActivity_PopGrowUpViewLevel").Numbers())
            if (crosses(static_cast<int64_t>(level))) offer_ = GrowPlan;
    }
}

script::Value PlayerMgr::PopActivityTypeView() {
    constexpr const char* popup = "activity.uiactivitypopview";
    engine::Node* scene = engine::TheEngine().RunningScene();
    bool onMap = IsShown("campaignmap.mapscene") || IsShown("city.uicity") || IsShown("worldmap.mapscene");
    if (offer_ == None || !onMap || !scene) return {};
    printInfo("open pop act view");
    return Screens().createView(popup, {scene->Self(), static_cast<int>(std::exchange(offer_, None))});
}

const script::Methods* PlayerMgr::ScriptMethods() const {
    static const script::Methods methods{
        {"GetLevelMaxExp", script::Method<&PlayerMgr::GetLevelMaxExp>},
        {"PopCardView", script::Method<&PlayerMgr::PopCardView>},
        {"PopActivityTypeView", script::Method<&PlayerMgr::PopActivityTypeView>}};
    return &methods;
}

script::Value PlayerMgr::ScriptGet(std::string_view name) {
    return name == "levelTmpls" ? script::Value(levelTmpls) : ManagerBase::ScriptGet(name);
}
