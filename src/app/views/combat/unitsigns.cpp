// What is told over a unit, among the count bars of all: the skill that it uses, and who struck it down.
#include "app/controls/portraitutil.h"
#include "app/views/combat/soldiersprite.h"
#include "battle/hero.h"
#include "engine/action.h"
#include "engine/layout.h"
#include "engine/palette.h"
#include "engine/timeline.h"

using namespace engine;

namespace {

constexpr int nameTag = 126;
constexpr float nameScale = 0.85f;

Rect Around(Vec2 middle, Size size) {
    return {middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height};
}

Rect NameBox(Node& name, Vec2 place) {
    return Around(place, name.Find<Text>("skillName")->GetSize() * nameScale);
}

// A count bar or a name that must stay readable.
bool Covers(Node& sign, const Rect& box) {
    constexpr Vec2 barMiddle{0, 7};
    constexpr Size barSize{76, 24};
    if (!sign.IsVisible()) return false;
    if (sign.Tag() == nameTag) return NameBox(sign, sign.Position()).Intersects(box);
    return dynamic_cast<CostSprite*>(&sign) && Around(sign.Position() + barMiddle, barSize).Intersects(box);
}

std::string HeadOf(battle::BuffOwner* unit) {
    if (!unit) return {};
    if (const battle::CombatSoldier* soldier = unit->AsSoldier()) return std::to_string(soldier->info.resid);
    const battle::CombatHero* hero = unit->AsHero();
    return hero ? hero->info.tmpl.Text("icon") : std::string();
}

}  // namespace

bool IsTaken(const Node& bar, const Rect& box) {
    return std::ranges::any_of(bar.Parent()->Children(),
                               [&](const NodePtr& sign) { return sign.get() != &bar && Covers(*sign, box); });
}

// A skill's name stands on the lowest free line over the unit, or at the upper edge on its head; in a crowd without room it is left out.
void SoldierSprite::PlayString(const std::string& text, TextStyle style) {
    if (style == TextStyle::MISS) return m_sprCost->PlayString(text, CostSprite::MISS);
    constexpr float line = 20;
    const bool below = m_sprCost->IsAtUpperEdge();
    const float lowest = below ? -22 : 30, highest = below ? lowest : 70;
    Node& layer = *m_sprCost->Parent();
    const NodePtr name = NewSkillName(text);
    name->SetTag(nameTag);
    name->SetScale(nameScale);
    Vec2 over{0, lowest};
    while (over.y <= highest && IsTaken(*m_sprCost, NameBox(*name, m_sprCost->Position() + over)))
        over.y += line;
    if (over.y > highest) return;
    const auto follow = [shown = name.get(), over, bar = std::weak_ptr(m_sprCost)](double) {
        if (const auto held = bar.lock()) shown->SetPosition(held->Position() + over);
    };
    follow(0);
    name->SetUpdate(follow);
    layer.AddChild(name, 1);
}

void SoldierSprite::ShowFall(battle::BuffOwner* by) {
    const NodePtr sign = LoadLayout("ui/combat/fallen.csb"), killer = sign->Find("killer");
    const std::string head = HeadOf(by);
    killer->SetVisible(!head.empty());
    if (killer->IsVisible()) {
        SetIcon(*killer->Find("ndIcon"), "head/" + head);
        killer->Find("frame")->SetTint(PaletteColor(by->isDefend ? "rose" : "sky"));
    } else {
        sign->Find("skull")->SetPosition(killer->Position());
    }
    sign->SetCascadeOpacity(true);
    sign->SetPosition(m_sprCost->Position());
    m_sprCost->Parent()->AddChild(sign, -1);  // below the counts of those who step there
    Timeline::Of(*sign)->Play("appear");
    sign->SetScale(0.88f);
    constexpr double longest = 1.8, shortest = 0.6;  // others fight on where it stands
    sign->Run(Sequence({Wait(std::max(shortest, longest / m_nTimeScale)), FadeOut(0.3), RemoveSelf()}));
    if (onHeavyBlow) onHeavyBlow();
}
