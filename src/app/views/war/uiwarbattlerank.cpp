#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/views/war/battle/ranklist.h"
#include "engine/button.h"
#include "rules/war/campaignmapmgr.h"

namespace {

// The players of the player's country who earned the most devotion in the battle for a big city.
class UIWarBattleRank final : public ViewBase {
    Member<engine::Button> btClose{*this, "btClose"};
    Member<engine::Node> lyList{*this, "lyList"};

    void onCreate(CallArgs args) override {  // args: battle, level of the city
        ShowRankList(*lyList, "ui/campaign_battle/campaign_main_ranking_node.csb",
                     UsesNewDesign(*lyList) ? 66 : 54,
                     RankedPlayers(args[0].Int(), War().GetWarBattleRankTmpls(args[1].Int())));
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }
};

const ViewClass warBattleRankView{"war.uiwarbattlerank",
                                  {.layout = "ui/campaign_battle/campaign_main_ranking.csb", .popup = true},
                                  Make<UIWarBattleRank>};

}  // namespace
