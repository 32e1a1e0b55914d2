#include "app/controls/app.h"
#include "app/controls/tableviewutil.h"
#include "app/views/war/country/rewardslots.h"
#include "config/country.h"
#include "engine/text.h"
#include "rules/tables/localization.h"

using namespace engine;
using script::Table;
using script::Value;

namespace {

constexpr Color chosenTitle{33, 187, 33}, otherTitle{5, 195, 255};  // fixed, not from the palette

class UIWarCountryRewardNode final : public ViewBase {
    Member<Node> imgGround{*this, "imgGround"};
    Member<Text> lbName{*this, "lbName"};
    Members<RewardSlot> lyReward{*this, "lyReward"};

  public:
    void onUpdate(const config::countrytitle& title, bool chosen, const Table& drops) {
        lbName->SetText(GetDesc(title.name()));
        imgGround->SetTint(chosen ? chosenTitle : otherTitle);
        DropList shown = ReadDrops(drops);
        std::erase_if(shown, [](const Drop& drop) {
            int64_t kind = GetRootDropType(drop.type);
            return kind != DROP_TYPE::Currency && kind != DROP_TYPE::Item;
        });
        ShowRewards(lyReward, shown);
    }
};

// The titles of a country level and what each brings.
class UIWarCountryReward final : public ViewBase {
    Member<Node> lyList{*this, "lyList"};

    // args: row of the level, chosen title, world level, names of the reward fields
    void onCreate(CallArgs args) override {
        const config::countrylevel level = args[0].AsTable();
        int64_t chosen = args[1].Int(), world = args[2].Int();
        Size cell{270, 450};
        auto list = AddList(
            *lyList, {.make = CenteredViewMaker(
                          cell, [] { return AppStatic->createView("war.uiwarcountryrewardnode"); }),
                      .cellSize = cell,
                      .update =
                          [chosen, world, group = args[3].Text(), key = args[4].Text()](
                              UIWarCountryRewardNode& view, const Table& title, int index) {
                              view.onUpdate(title, index + 1 == chosen, title.Sub(group).Sub(world).Sub(key));
                          },
                      .horizontal = true});
        const auto titles = level.work().Rows();
        list->UpdateData(ListRows(titles.begin(), titles.end()));
    }
};

const ViewClass warCountryRewardNodeView{"war.uiwarcountryrewardnode",
                                         {.layout = "ui/country/info_reward_node.csb"},
                                         Make<UIWarCountryRewardNode>};
const ViewClass warCountryRewardView{"war.uiwarcountryreward",
                                     {.layout = "ui/country/info_reward.csb", .popup = true},
                                     Make<UIWarCountryReward>};

}  // namespace
