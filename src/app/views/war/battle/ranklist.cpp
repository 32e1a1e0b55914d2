#include "app/views/war/battle/ranklist.h"

#include <optional>

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/layoutlook.h"
#include "app/controls/signalcolors.h"
#include "app/controls/tableviewutil.h"
#include "app/views/war/battle/devotion.h"
#include "app/views/war/country/rewardslots.h"
#include "record/battles.h"
#include "record/season.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

class UIWarRankRow final : public ViewBase {
  public:
    void Show(const RankRow& row) {
        SetLocalString(*lbRank, row.rank);
        if (lbName) lbName->SetText(row.name);
        if (lbDevote) SetLocalString(*lbDevote, row.devote);
        if (!ground) ground = imgBg->Tint();  // the layout's colour, since rows are reused
        imgBg->SetTint(row.isOwn ? ownRowTint : *ground);
        ShowRewards(lyRwd, row.drops);
    }

  private:
    void onCreate(CallArgs args) override {  // args: layout
        createResourceNode(args[0].Text());
        BindLayout();
    }
    Member<Text> lbRank{*this, "lbRank"};
    Maybe<Text> lbName{*this, "lbName"}, lbDevote{*this, "lbDevote"};
    Member<Node> imgBg{*this, "imgBg"};
    Members<RewardSlot> lyRwd{*this, "lyRwd"};
    std::optional<Color> ground;
};

const ViewClass warRankRowView{"war.warrank.uiwarrankrow", {}, Make<UIWarRankRow>};

}  // namespace

void ShowRankList(Node& area, const char* layout, float rowHeight, std::vector<RankRow> rows) {
    ListRows numbers;
    for (size_t i = 0; i < rows.size(); ++i) numbers.emplace_back(static_cast<int64_t>(i));
    const auto list = AddGrid(
        area,
        {.make = [layout = std::string(
                      layout)] { return AppStatic->createView("war.warrank.uiwarrankrow", layout); },
         .cellSize = {0, rowHeight},
         .update = [rows = std::move(rows)](UIWarRankRow& row, const script::Value&,
                                            int index) { row.Show(rows.at(static_cast<size_t>(index))); }});
    list->UpdateData(std::move(numbers));
}

std::vector<RankRow> RankedPlayers(int64_t battleId, const script::Table& tiers) {
    std::vector<RankRow> rows;
    const BattleDevotion own = BattleDevotion::Of(battleId);
    for (const auto& place : DevotionRanks(battleId))
        rows.push_back({std::to_string(place->rank()), place->name(), std::to_string(place->devote()),
                        TierDrops(tiers, place->rank()), place->warPlayerId() == PlayerId()});
    if (own.joined && own.rank == 0)
        rows.push_back({GetDesc("未上榜"), War().Joiner()->name(), std::to_string(own.devote),
                        TierDrops(tiers, 0), true});
    return rows;
}
