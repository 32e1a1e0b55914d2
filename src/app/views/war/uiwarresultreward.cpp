// The two tables for the season's end: one by the player's devotion, one by the force of the player's
// country.
#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "app/controls/popup.h"
#include "app/controls/tableviewutil.h"
#include "app/views/war/country/rewardslots.h"
#include "config/season.h"
#include "engine/button.h"
#include "rules/tables/localization.h"
#include "rules/war/seasonbalance.h"

using namespace engine;
using seasonbalance::Row;

namespace {

class ResultNode : public ViewBase {
    Member<Node> imgOwn{*this, "imgOwn"};
    Member<Text> lbRange{*this, "lbRange"};

  public:
    virtual void onUpdate(const Row& row, int64_t own) {
        std::string from = std::to_string(row.from);
        lbRange->SetText(row.to ? from + "-" + std::to_string(*row.to) : from + GetDesc("以上"));
        imgOwn->SetVisible(row.Contains(own));
    }
};

class UIWarResultRewardNode final : public ResultNode {
    Member<Text> lbScore{*this, "lbScore"};
    Members<RewardSlot> lyReward{*this, "lyReward"};

    void onUpdate(const Row& row, int64_t own) override {
        ResultNode::onUpdate(row, own);
        SetLocalString(*lbScore, config::seasonreward(row.row).score());
        ShowRewards(lyReward, ReadNumberedDrops(row.row, "droptype", "dropparam", "dropamount"));
    }
};

class UIWarResultScoreNode final : public ResultNode {
    Member<Text> lbScore{*this, "lbScore"}, lbRatio{*this, "lbRatio"};

    void onUpdate(const Row& row, int64_t own) override {
        constexpr double hundredths = 100;
        ResultNode::onUpdate(row, own);
        const config::seasonfactor factor = row.row;
        SetLocalString(*lbScore, factor.score() / hundredths);
        SetLocalString(*lbRatio, factor.rewardRatio() / hundredths);
    }
};

std::string CityForceText() {
    std::string text = GetDesc("大城势力值:");
    constexpr std::pair<const char*, int> kinds[] = {{"王城", 100},     {"一级大城", 30}, {"二级大城", 40},
                                                     {"三级大城", 50},  {"四级大城", 80}, {"五级大城", 120},
                                                     {"六级大城", 200}, {"七级大城", 300}};
    for (const auto& [name, force] : kinds)
        text += "\n" + GetDesc(name) + "<font color='#49C7FF'> +" + std::to_string(force) + "</font>";
    return text;
}

template <seasonbalance::Table table>
class ResultTable final : public ViewBase {
    Member<Node> lyList{*this, "lyList"};
    Maybe<Button> btInfo{*this, "btInfo"};

    void onCreate(CallArgs) override {
        std::vector<Row> rows = seasonbalance::Rows(table);
        int64_t own = seasonbalance::OwnValue(table);
        auto list =
            AddGrid(*lyList, {.viewName = getName() + "node",
                              .cellSize = {750, 70},
                              .update = [rows, own](ResultNode& view, const script::Value&, int index) {
                                  view.onUpdate(rows.at(static_cast<size_t>(index)), own);
                              }});
        list->UpdateData(ListRows(rows.size()));
        if (btInfo) btInfo->OnClick([this] { HintString(CityForceText(), *btInfo); });
    }
};

const ViewClass warResultRewardNodeView{"war.warresult.uiwarresultrewardnode",
                                        {.layout = "ui/campaign_battle/war_result_reward_node.csb"},
                                        Make<UIWarResultRewardNode>};
const ViewClass scoreRow{"war.warresult.uiwarresultscorenode",
                         {.layout = "ui/campaign_battle/war_result_score_node.csb"},
                         Make<UIWarResultScoreNode>};
const ViewClass reward{"war.warresult.uiwarresultreward",
                       {.layout = "ui/campaign_battle/war_result_reward.csb", .popup = true},
                       Make<ResultTable<seasonbalance::Devotion>>};
const ViewClass score{"war.warresult.uiwarresultscore",
                      {.layout = "ui/campaign_battle/war_result_score.csb", .popup = true},
                      Make<ResultTable<seasonbalance::Force>>};

}  // namespace
