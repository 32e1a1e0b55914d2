#include "app/views/war/warbattle/uiwarbattleui.h"

#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/viewstack.h"
#include "app/views/war/battle/heldbattle.h"
#include "record/battles.h"
#include "rules/war/guidewarmgr.h"

namespace {
constexpr int64_t lessonCity = 3002;
const ViewClass warBattleUIView{"war.warbattle.uiwarbattleui",
                                {.layout = "ui/campaign_battle/campaign_main_ui.csb", .autoLayout = true},
                                Make<UIWarBattleUI>};
}  // namespace

void UIWarBattleUI::onCreate(CallArgs args) {  // args: city
    cityId = args[0].Int();
    btClose->OnClick([this] {
        if (WarTutorial().isGuide && cityId == lessonCity) return FloatMsg("引导战斗无法退出", false);
        ViewStack.openBottom();
    });
    overlay.Open(cityId);
    onUpdate();
}

void UIWarBattleUI::onUpdate() {
    const KeepCurrent kept(*this, [this] { onUpdate(); });
    const auto battle = FindCityBattle(warCityBattle, cityId);
    if (!battle) return overlay.ClearBattle();
    warCityBattle = battle;
    overlay.Update(*battle);
}
