#include "app/controls/component/secondaryview.h"
#include "app/views/war/battle/ranklist.h"
#include "engine/button.h"
#include "rules/war/campaignmapmgr.h"

namespace {

// Who of the player's country earned most in the battle for a big city.
class UIWarBattleRank final : public ViewBase {
    Member<engine::Button> btClose{*this, "btClose"};
    Member<engine::Node> lyList{*this, "lyList"};

    void onCreate(CallArgs args) override {  // parent, battle, the city's level
        ShowRankList(*lyList, "ui/campaign_battle/campaign_main_ranking_node.csb",
                     RankedPlayers(args[1].Int(), War().GetWarBattleRankTmpls(args[2].Int())));
        OpenSecondaryView(args[0].Need<engine::Node>(), *this);
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }
};

const ViewClass view{
    "war.uiwarbattlerank", {.layout = "ui/campaign_battle/campaign_main_ranking.csb"}, Make<UIWarBattleRank>};

}  // namespace
