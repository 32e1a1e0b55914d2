#include "app/controls/popup.h"
#include "app/views/war/battle/devotion.h"
#include "app/views/war/battle/ranklist.h"
#include "engine/button.h"

namespace {

// The ranking of a capital's battle, which has the season's rewards.
class UIRankingDie final : public ViewBase {
    Member<engine::Button> btClose{*this, "btClose"};
    Member<engine::Node> lyList{*this, "lyList"};

    void onCreate(CallArgs args) override {  // args: battle
        ShowRankList(*lyList, "ui/campaign_battle/campaign_main_ranking_die_node.csb", 54,
                     RankedPlayers(args[0].Int(), SeasonRewardTiers()));
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }
};

const ViewClass rankingDieView{"war.warrank.uirankingdie",
                               {.layout = "ui/campaign_battle/campaign_main_ranking_die.csb", .popup = true},
                               Make<UIRankingDie>};

}  // namespace
