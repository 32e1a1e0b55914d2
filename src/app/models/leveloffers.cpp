#include "app/models/leveloffers.h"

#include "app/models/channel/gamedata.h"
#include "app/models/screens.h"
#include "app/models/steplists.h"
#include "base/log.h"
#include "record/activity.h"
#include "record/player.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/playermgr.h"
#include "rules/records/changes.h"
#include "rules/records/perplayer.h"
#include "rules/records/records.h"
#include "rules/tables/logicglobaldef.h"

namespace {

struct OfferWatch {
    std::optional<int64_t> level;
    std::string name;
    LevelOffer offer = LevelOffer::None;
};
PerPlayer<OfferWatch> offerWatch;

void OnPlayerChange() {
    auto player = OneRecord<record::player>();
    int64_t level = player ? player->level() : 0;
    std::string name = player ? player->name() : std::string();
    std::optional<int64_t> former = std::exchange(offerWatch->level, level);
    std::string formerName = std::exchange(offerWatch->name, name);
    if (!former) return;
    if (level > *former) {
        PopCardView(*former, level);
        GatherGameData(SmTp_LEVEL_UP);
    }
    if (name != formerName) GatherGameData(SmTp_CHANGE_NAME);
}

const ManagerPart<PlayerMgr> playerMgrPart{
    [] { ListenPlayerDataChange({"player"}, [] { OnPlayerChange(); }); },
    {{"PopCardView", script::Method<&PopCardView>},
     {"PopActivityTypeView", script::Method<&PopActivityTypeView>}}};

}  // namespace

LevelOffer PendingOffer() { return offerWatch->offer; }

static bool HasBought(LevelOffer offer) {
    return offer == LevelOffer::MonthlyCard ? Activities().HaveMonthlyCard()
                                            : OneRecord<record::paygrowplan>() != nullptr;
}

void PopCardView(int64_t oldLevel, int64_t newLevel) {
    auto crosses = [&](int64_t level) { return oldLevel < level && level <= newLevel; };
    if (crosses(LogicGlobalDef.Int("WarActivity_PopCardViewLevel")) && !HasBought(LevelOffer::MonthlyCard)) {
        offerWatch->offer = LevelOffer::MonthlyCard;
    } else if (!HasBought(LevelOffer::GrowPlan)) {
        for (double level : LogicGlobalDef.List("WarActivity_PopGrowUpViewLevel").Numbers())
            if (crosses(static_cast<int64_t>(level))) offerWatch->offer = LevelOffer::GrowPlan;
    }
}

script::Value PopActivityTypeView() {
    constexpr const char* popup = "activity.uiactivitypopview";
    // The player may have bought the offer meanwhile.
    if (HasBought(offerWatch->offer)) offerWatch->offer = LevelOffer::None;
    if (offerWatch->offer == LevelOffer::None || !IsRootSceneShown()) return {};
    printInfo("open pop act view");
    return Screens().createView(popup,
                                {static_cast<int>(std::exchange(offerWatch->offer, LevelOffer::None))});
}
