#include "app/views/combat/heropanels.h"

#include "app/controls/binding.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/usedplaces.h"
#include "battle/field.h"
#include "config/skills.h"

using namespace engine;

namespace {

constexpr int defaultEffect = 100;
constexpr int firstSpecialSlot = 9;

std::string EffectName(int effect) { return std::to_string(effect ? effect : defaultEffect); }

// Formulas may return a number or a boolean, which counts as 1 or 0.
double ToNumber(const script::Value& answer) {
    return answer.type() == script::Type::Number ? answer.Number() : answer.IsTrue() ? 1 : 0;
}

void PlayEffectOn(Node& node, const std::string& effect) {
    const SkeletonPtr skeleton = NewBattleEffect(effect);
    skeleton->SetPosition(node.GetSize().width / 2, node.GetSize().height / 2);
    node.AddChild(skeleton, 1);
    PlayAndRemove(*skeleton);
}

}  // namespace

void HeroPanels::ShowTeams() {
    const battle::CombatField* field = Field();
    if (!field) return;
    for (bool isDefend : {false, true}) {
        const battle::CombatTeam* team = field->GetTeam(isDefend);
        if (!team) continue;
        HeroPanel& panel = heroInfo[isDefend ? 2 : 1];
        panel.Show(team->m_tHero.get());
        panel.barLost->SetPercent(100);
        panel.barLeft->SetUpdate([this, &panel, isDefend](double) { ShowStrength(panel, isDefend); });
        panel.effectCompCount = panel.speEffectCompCount = 0;
        for (EffectSlot& slot : panel.lyEffect) slot.Root().SetVisible(false);
        ShowSkills(panel, team->m_tHero.get());
        ShowHeroFigure(team->m_tHero, isDefend);
        ShowWeapons(*team, isDefend);
    }
}

// Shows the team's remaining life. Recent losses stay visible for a moment.
void HeroPanels::ShowStrength(HeroPanel& panel, bool isDefend) {
    constexpr float run = 0.5f;
    const battle::CombatTeam* team = Field() ? Field()->GetTeam(isDefend) : nullptr;
    if (!team) return;
    double whole = 0, left = 0;
    for (const battle::SoldierPtr& soldier : team->m_tSoldiers) {
        const double life = soldier->attributes[battle::ATTR_TYPE::HP];
        if (!soldier->isSummon) whole += soldier->initCount * life;
        if (soldier->Alive()) left += (soldier->count - 1) * life + soldier->hp;
    }
    const auto share = static_cast<float>(whole > 0 ? std::min(100.0, left * 100 / whole) : 0);
    panel.barLeft->SetPercent(share);
    panel.barLost->SetPercent(std::max(share, panel.barLost->GetPercent() - run));
}

void HeroPanels::ShowSkills(HeroPanel& panel, const battle::CombatHero* hero) {
    size_t number = 0;
    for (SkillSlot& slot : panel.nodeSkill) {
        const battle::SkillPtr skill = hero && number < hero->skills.size() ? hero->skills[number] : nullptr;
        ++number;
        slot.Root().SetVisible(skill != nullptr);
        if (!skill) continue;
        SetIcon(slot.skillIcon ? *slot.skillIcon : *slot.ndIcon,
                "skill/" + std::to_string(skill->m_tTmpl->icon));
        SetSpriteQuality(slot.skillQuality ? *slot.skillQuality : *slot.imgQuality,
                         skill->m_tTmpl->table.Int("quality"));
        auto* touched = slot.touchPanel ? &*slot.touchPanel : dynamic_cast<Widget*>(&slot.Root());
        if (touched)
            touched->OnClick(
                [skill, touched] { OpenSkillHint(skill->m_tTmpl->table, skill->m_nLevel, false, *touched); });
    }
}

// ---- figures

void HeroPanels::SetFigure(Figure& figure, Node& holder, const std::string& kind, int64_t resid,
                           bool isDefend) {
    std::string folder = "skeleton/" + kind + "/" + std::to_string(resid);
    if (!IsSkeletonExist(folder)) folder = "skeleton/" + kind + "/0";
    if (figure.folder == folder) return;
    if (figure.skeleton) std::exchange(figure.skeleton, nullptr)->RemoveFromParent();
    figure.folder = folder;
    const bool isMirrored = holder.ToWorldTransform().a < 0;  // the layout may mirror the holder
    const float side = isDefend != isMirrored ? -1 : 1;
    const NodePtr portrait = FindReusablePortrait(isDefend, folder);
    if (portrait && !portrait->Children().empty())
        figure.skeleton = std::dynamic_pointer_cast<Skeleton>(portrait->Children().front());
    if (portrait && figure.skeleton) {
        portrait->RemoveFromParent(false);
        portrait->SetPosition(0, 0);
        portrait->SetScale(side, 1);
        holder.AddChild(portrait);
    } else {
        figure.skeleton = NewSkeleton(folder, "soldier");
        figure.skeleton->SetScale(side, 1);
        holder.AddChild(figure.skeleton);
    }
    figure.skeleton->Play("idle", true);
}

void HeroPanels::ShowHeroFigure(const battle::HeroPtr& hero, bool isDefend) {
    if (!hero || std::exchange(speaker_[isDefend], hero).lock() != hero)
        MessageHolder(isDefend).RemoveAllChildren();
    Figure& figure = hero_[isDefend];
    HeroHolder(isDefend).SetVisible(hero != nullptr);
    if (!hero) return;
    if (!figure.ring) {
        figure.ring = NewSkeleton("skeleton/ui/herorings");
        HeroHolder(isDefend).AddChild(figure.ring, -1);
    }
    figure.ring->Play("quality" + std::to_string(hero->info.tmpl.Int("quality")), true);
    SetFigure(figure, HeroHolder(isDefend), "hero", hero->info.tmpl.Int("resid"), isDefend);
}

void HeroPanels::ShowWeapons(const battle::CombatTeam& team, bool isDefend) {
    const Members<WeaponSlot>& slots = WeaponSlots(isDefend);
    ShowInPlaces(slots, team.m_tWeapons, [&](WeaponSlot& slot, const auto& weapon, int pos) {
        SetFigure(weapon_[{isDefend, pos}], *slot.ndIcon, "weapon", weapon->info.resid, isDefend);
    });
}

void HeroPanels::PlayHeroSkeleton(bool isDefend, const std::string& animation) {
    if (hero_[isDefend].skeleton) PlayThenIdle(*hero_[isDefend].skeleton, animation);
}

void HeroPanels::PlayWeaponSkeleton(bool isDefend, int pos, const std::string& animation) {
    const auto found = weapon_.find({isDefend, pos});
    if (found != weapon_.end() && found->second.skeleton) PlayThenIdle(*found->second.skeleton, animation);
}

void HeroPanels::PlayHeroSkillUseEffect(int effect, bool isDefend, int index) {
    const auto& slots = heroInfo[isDefend ? 2 : 1].nodeSkill;
    if (index >= 1 && index <= slots.Count()) PlayEffectOn(slots[index].Root(), EffectName(effect));
    PlayHeroSkeleton(isDefend, "attack");
}

void HeroPanels::PlayWeaponSkillUseEffect(int effect, const std::string& animation, bool isDefend, int pos) {
    if (pos >= 1 && pos <= WeaponSlots(isDefend).Count())
        PlayEffectOn(WeaponSlots(isDefend)[pos].Root(), EffectName(effect));
    PlayWeaponSkeleton(isDefend, pos, animation);
}

battle::Point HeroPanels::GetHeroSkillInitPos(bool isDefend, int) {
    return m_sceneCombat->ToBoard(HeroHolder(isDefend).ToWorld({30, 60}));
}

battle::Point HeroPanels::GetWeaponSkillInitPos(bool isDefend, int pos) {
    if (pos < 1 || pos > WeaponSlots(isDefend).Count()) return GetHeroSkillInitPos(isDefend, 1);
    return m_sceneCombat->ToBoard(WeaponSlots(isDefend)[pos].Root().ToWorld({}));
}

// ---- effects that strengthen a team

void HeroPanels::PushCombatEffect(const battle::SkillTmpl& tmpl, double level, int speType, bool isDefend) {
    bool active = false;
    if (tmpl.hasSoldierMatch && Field() && Field()->GetTeam(isDefend)) {
        double matched = 0;
        for (const battle::SoldierPtr& soldier : Field()->GetTeam(isDefend)->m_tSoldiers)
            matched += ToNumber(tmpl.soldierMatch.TryCall(script::Value(soldier->tmplTable),
                                                          script::Value(soldier->level),
                                                          script::Value(soldier->star)));
        active = tmpl.soldierMatchMax(level) <= matched;
    }
    PushCombatIcon(tmpl.table, level, speType > 0, active, isDefend);
}

void HeroPanels::PushCombatIcon(const config::skill& tmpl, double level, bool special, bool active,
                                bool isDefend, std::function<void()> click) {
    HeroPanel& panel = heroInfo[isDefend ? 2 : 1];
    int& count = special ? panel.speEffectCompCount : panel.effectCompCount;
    const int number = count + (special ? firstSpecialSlot : 1);
    if (number > panel.lyEffect.Count()) return;
    ++count;
    EffectSlot& slot = panel.lyEffect[number];
    auto& root = slot.RootAs<Widget>();
    root.SetVisible(true);
    SetIcon(*slot.ndIcon, "skill/" + tmpl.icon());
    SetSpriteQuality(*slot.imgQuality, tmpl.quality());
    if (!click) click = [tmpl, level, active, &root] { OpenSkillHint(tmpl, level, active, root); };
    root.OnClick(std::move(click));

    const SkeletonPtr blink = NewBattleEffect("buffblink");
    blink->SetPosition(root.GetSize().width / 2, root.GetSize().height / 2);
    root.AddChild(blink, 1);
    SetSkeletonAnima(*slot.ndIcon, "", "");  // removes the effect of the previous round
    PlayAndRemove(*blink, "Effect", [active, &slot] {
        if (active) SetSkeletonAnima(*slot.ndIcon, "skeleton/ui/combatbuffactive", "Effect");
    });
}
