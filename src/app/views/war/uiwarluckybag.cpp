#include "app/controls/rowplaces.h"
#include "app/views/war/country/rewardslots.h"
#include "config/liveness.h"
#include "engine/richtext.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/livenessmgr.h"

namespace {

// What the jewels and lucky bags in the war's cities contain.
class UIWarLuckyBag final : public ViewBase {
    Members<RewardSlot> drop{*this, "drop"};
    // In layouts without this text, the first text of the second scroll area is used.
    Maybe<engine::RichText> lbBiggest{*this, "lbBiggest"};

    void onCreate(CallArgs) override {
        config::eventcard event = TheLiveness().GetLiveActivityTmplByActype(ACT_TYPE_CityJewel);
        DropList possible = event ? ReadDrops(event.dropList()) : DropList();
        for (Drop& one : possible) one.amount = 1;  // shows which rewards are possible, not their amounts
        ShowRewards(drop, possible);
        int64_t map = std::max<int64_t>(1, War().GetMapId());
        const std::vector<RowNodes> texts = StackTexts(*getResourceNode(), 3);
        auto* biggest =
            dynamic_cast<engine::Widget*>(lbBiggest || texts.size() < 2 ? &*lbBiggest : texts[1].front());
        biggest->SetScriptText(
            GetDesc(biggest->ScriptText(), LogicGlobalDef.List("War_ActivityCityBigJewelMaxValue").Int(map)));
    }
};

const ViewClass warLuckyBagView{
    "war.warluckybag.uiwarluckybag", {.layout = "ui/war/lucky_bag.csb", .popup = true}, Make<UIWarLuckyBag>};

}  // namespace
