#include <algorithm>

#include "app/controls/signalcolors.h"
#include "app/controls/tableviewutil.h"
#include "app/views/war/country/rewardslots.h"
#include "app/views/war/season/devotionranking.h"
#include "engine/text.h"
#include "rules/records/records.h"

using namespace engine;
using script::Value;

namespace {

constexpr float rowHeight = 54;

class RankRow final : public ViewBase {
    Member<Node> imgOwn{*this, "imgOwn"};
    Member<Text> lbRank{*this, "lbRank"}, lbName{*this, "lbName"}, lbDevote{*this, "lbDevote"};
    Members<RewardSlot> lyReward{*this, "lyReward"};

  public:
    void onUpdate(const Value& row, DevotionRanking::Kind kind) {
        constexpr int64_t lastPlace = 100;
        int64_t rank = row["rank"].Int();
        lbRank->SetText(rank > lastPlace ? "100+" : std::to_string(rank));
        lbName->SetText(row["name"].Text());
        lbDevote->SetText(std::to_string(row["devote"].Int()));
        imgOwn->SetTint(ownRowTint);
        imgOwn->SetVisible(row["playerId"].Int() == PlayerId());
        ShowRewards(lyReward, kind == DevotionRanking::Day ? DevotionRewards(kind, rank) : DropList());
    }
};

// The complete ranking by devotion.
class UISeasonRewardRank final : public ViewBase {
    Members<Node> lyHeader{*this, "lyHeader"};
    Member<Node> lyList{*this, "lyList"};

    void onCreate(CallArgs args) override {  // args: kind, rows, row to show
        auto kind = static_cast<DevotionRanking::Kind>(args[0].Int());
        lyHeader.ShowOnly(kind);
        ListRows rows;
        for (const script::Entry& entry : args[1].AsTable().Entries()) rows.push_back(entry.value);
        auto count = static_cast<float>(rows.size());
        auto list = AddGrid(
            *lyList, {.viewName = "war.season.rankrow",
                      .cellSize = {0, rowHeight},
                      .update = [kind](RankRow& view, const Value& row) { view.onUpdate(row, kind); }});
        list->UpdateData(std::move(rows));
        // Scrolls so that the row to show is the lowest visible one.
        float below = (count - static_cast<float>(args[2].Int())) * rowHeight;
        list->SetOffset({0, std::max(list->MinimumOffset().y, list->MaximumOffset().y - below)});
    }
};

const ViewClass rankRowView{
    "war.season.rankrow", {.layout = "ui/campaign_battle/nation_personal_ranking_node.csb"}, Make<RankRow>};
const ViewClass seasonRewardRankView{
    "war.season.uiseasonrewardrank",
    {.layout = "ui/campaign_battle/nation_personal_ranking.csb", .popup = true},
    Make<UISeasonRewardRank>};

}  // namespace
