#include "app/controls/popup.h"
#include "app/views/war/battle/devotion.h"
#include "app/views/war/battle/ranklist.h"
#include "engine/button.h"

namespace {

// The rewards of the ranks in a capital's battle.
class UIRankingCity final : public ViewBase {
    Member<engine::Button> btClose{*this, "btClose"};
    Member<engine::Node> lyList{*this, "lyList"};

    void onCreate(CallArgs) override {
        const script::Table tiers = SeasonRewardTiers();
        std::vector<RankRow> rows;
        for (int i = 1, last = tiers ? tiers.Length() : 0; i <= last; ++i)
            rows.push_back({.rank = i < last ? std::to_string(i) : std::to_string(i - 1) + "+",
                            .drops = TierDrops(tiers, i)});
        ShowRankList(*lyList, "ui/campaign_battle/campaign_main_ranking_city_node.csb", 58, std::move(rows));
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }
};

const ViewClass rankingCityView{
    "war.warrank.uirankingcity",
    {.layout = "ui/campaign_battle/campaign_main_ranking_city.csb", .popup = true},
    Make<UIRankingCity>};

}  // namespace
