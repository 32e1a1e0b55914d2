#include "app/controls/component/baseutil.h"
#include "app/controls/component/listening.h"
#include "app/controls/component/secondaryview.h"
#include "app/controls/message/messagedelegate.h"
#include "app/views/base/features.h"
#include "app/views/worldmap/explorechest.h"
#include "app/views/worldmap/obstacle/treasure.h"
#include "app/views/worldmap/ui/treasurerow.h"
#include "engine/button.h"
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"

using namespace engine;

namespace {

// What a chest of the exploration holds, and taking it.
class UIExploreConfirm final : public ViewBase {
    Member<Node> ndItem{*this, "ndItem"}, ndItemSpace{*this, "ndItemSpace"},
        openCostType{*this, "openCostType"}, openCostValue{*this, "openCostValue"};
    Member<Button> btOpen{*this, "btOpen"}, btClose{*this, "btClose"};

    void onCreate(CallArgs args) override {  // parent, reward {dropList}, map, chest
        const DropList drops = ReadDrops(args[1].AsTable().Sub("dropList"));
        const int64_t map = args[2].Int(), chest = args[3].Int();
        ShowTreasureRow(*ndItem, *ndItemSpace, drops);
        openCostType->SetVisible(false);
        openCostValue->SetVisible(false);
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        btOpen->OnClick([this, drops, map, chest] {
            if (chest == finalChest && !AreAllClaimed(map)) return FloatMsg("有小宝箱还未领取", false);
            MsgDelegate.SendSimpleWaitingMsg(MSG_TAG::Map_TakeDiscoveryBonus, {map, chest}, true,
                                             SafeAckFunc(*this, [this, drops, map](const TqrNetMsg& reply) {
                                                 if (reply.ReadString().empty()) Taken(drops, map);
                                             }));
        });
        OpenSecondaryView(args[0].Need<Node>(), *this);
    }

    void Taken(const DropList& drops, int64_t map) {
        for (const Drop& drop : drops) AnimaTreasure(drop, *ndItem, false);
        if (AreAllClaimed(map) && !IsChestClaimed(map, finalChest)) OpenFeature("worldmap.uiexplore");
        CloseSecondaryView(*this);
    }
};

const ViewClass view{
    "worldmap.uiexploreconfirm", {.layout = "ui/worldmap/map_treasure.csb"}, Make<UIExploreConfirm>};

}  // namespace
