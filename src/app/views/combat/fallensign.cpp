// A sign at the position of a fallen unit that shows who defeated it. It is in the layer of the count bars.
#include "app/controls/portraitutil.h"
#include "app/views/combat/soldiersprite.h"
#include "battle/hero.h"
#include "engine/action.h"
#include "engine/layout.h"
#include "engine/palette.h"
#include "engine/timeline.h"

using namespace engine;

namespace {

std::string HeadIconOf(battle::BuffOwner* unit) {
    if (!unit) return {};
    if (const battle::CombatSoldier* soldier = unit->AsSoldier()) return std::to_string(soldier->info.resid);
    const battle::CombatHero* hero = unit->AsHero();
    return hero ? hero->info.tmpl.Text("icon") : std::string();
}

}  // namespace

void SoldierSprite::ShowDeath(battle::BuffOwner* by) {
    const NodePtr sign = LoadLayout("ui/combat/fallen.csb"), killer = FindPart(*sign, "killer").Self();
    const std::string head = HeadIconOf(by);
    killer->SetVisible(!head.empty());
    if (killer->IsVisible()) {
        SetIcon(FindPart(*killer, "ndIcon"), "head/" + head);
        FindPart(*killer, "frame").SetTint(PaletteColor(by->isDefend ? "rose" : "sky"));
    } else {
        FindPart(*sign, "skull").SetPosition(killer->Position());
    }
    sign->SetCascadeOpacity(true);
    sign->SetPosition(m_sprCost->Position());
    m_sprCost->Parent()->AddChild(sign, -1);  // below the counts of units that move there
    Timeline::Of(*sign).Play("appear");
    sign->SetScale(0.88f);
    constexpr double longest = 1.8, shortest = 0.6;  // short, since other units keep fighting there
    sign->Run(Sequence({Wait(std::max(shortest, longest / m_nTimeScale)), FadeOut(0.3), RemoveSelf()}));
    if (onHeavyBlow) onHeavyBlow();
}
