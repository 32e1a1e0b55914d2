#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/popup.h"
#include "app/controls/recordwait.h"
#include "app/views/base/features.h"
#include "app/views/worldmap/explorechest.h"
#include "app/views/worldmap/obstacle/treasure.h"
#include "app/views/worldmap/ui/treasurerow.h"
#include "engine/button.h"
#include "message/lands.h"
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"

using namespace engine;

namespace {

// Shows the rewards of an exploration chest and claims them.
class UIExploreConfirm final : public ViewBase {
    Member<Node> ndItem{*this, "ndItem"}, ndItemSpace{*this, "ndItemSpace"},
        openCostType{*this, "openCostType"}, openCostValue{*this, "openCostValue"};
    Member<Button> btOpen{*this, "btOpen"}, btClose{*this, "btClose"};

    void onCreate(CallArgs args) override {  // args: reward {dropList}, map, chest
        const DropList drops = ReadDrops(args[0].AsTable().Sub("dropList"));
        const int64_t map = args[1].Int(), chest = args[2].Int();
        ShowTreasureRow(*ndItem, *ndItemSpace, drops);
        openCostType->SetVisible(false);
        openCostValue->SetVisible(false);
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        btOpen->OnClick([this, drops, map, chest] {
            if (chest == finalChest && !AreAllClaimed(map)) return FloatMsg("有小宝箱还未领取", false);
            AskServer(*this, request::Map_TakeDiscoveryBonus{.mapId = map, .chest = chest}, [=, this] {
                AwaitRecords([=] { return IsChestClaimed(map, chest); },
                             WeakCallback([=, this] { ShowTakenReward(drops, map); }), WaitMode::PlayerWaits);
            });
        });
    }

    void ShowTakenReward(const DropList& drops, int64_t map) {
        for (const Drop& drop : drops) AnimaTreasure(drop, *ndItem, false);
        if (AreAllClaimed(map) && !IsChestClaimed(map, finalChest)) OpenFeature("worldmap.uiexplore");
        CloseSecondaryView(*this);
    }
};

const ViewClass exploreConfirmView{"worldmap.uiexploreconfirm",
                                   {.layout = "ui/worldmap/map_treasure.csb", .popup = true},
                                   Make<UIExploreConfirm>};

}  // namespace
