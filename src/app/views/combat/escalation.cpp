// In some battles the damage increases during long rounds. A sign above the board shows the current level.
#include "app/controls/app.h"
#include "app/controls/portraitutil.h"
#include "app/views/combat/heropanels.h"
#include "battle/buff/effect.h"
#include "battle/field.h"
#include "engine/engine.h"
#include "engine/timeline.h"

using namespace engine;

void HeroPanels::checkDmgStatus() {
    const battle::CombatField* field = Field();
    if (!field || !field->IsHaveTimeOut()) return;
    const battle::CombatHero* hero = field->GetTeamHero(false);
    const battle::EffectPtr effect = hero ? hero->GetBuff(battle::TIMEOUT_BUFF::EFFECT_BUFF) : nullptr;
    const auto level = effect ? static_cast<int64_t>(effect->m_nLevel) : 0;
    if (level <= 0) {
        if (escalation) std::exchange(escalation, nullptr)->RemoveFromParent();
        shownDamage = 0;
        return;
    }
    if (!escalation) {
        escalation = AppStatic->createView("base.view.uiemptyview", "ui/uicombattiny_animation.csb");
        const Size screen = TheEngine().VisibleSize();
        escalation->SetPosition(screen.width / 2, screen.height / 2);
        AddChild(escalation, -1);  // behind the bars, so that they stay readable
        if (escalationGlows) {
            const auto light = SetSimpleSkeleton(*escalation, "skeleton/ui/underattack");
            light->SetScale(screen.width / 1136, screen.height / 640);  // the art is made for 1136 x 640
            light->Play("animation", true);
        }
    }
    // The level can rise beyond the signs that the layout has. Then the highest sign stays.
    Timeline& signs = Timeline::Of(*escalation->getResourceNode());
    const auto sign = [](int64_t number) { return "dmg" + std::to_string(number); };
    int64_t shown = level;
    while (shown > 1 && !signs.Has(sign(shown))) --shown;
    if (std::exchange(shownDamage, shown) != shown) signs.Play(sign(shown));
}
