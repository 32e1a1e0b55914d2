#include "app/views/combat/soldierslots.h"

#include "app/models/screens.h"
#include "record/army.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"

UITeamSoldier& SoldierSlots::FindOrAddCard(int slot) {
    auto& card = cards_[slot];
    if (!card) card = AddTeamSoldier(slots_[slot], scale_);
    slots_[slot].SetVisible(true);
    return *card;
}

void SoldierSlots::HideAll() {
    for (int slot = 1; slot <= slots_.Count(); ++slot) slots_[slot].SetVisible(false);
}

void SoldierSlots::BindHint(int slot, const SoldierHint& hint) {
    engine::Widget& touch = FindOrAddCard(slot).GetTouchNode();
    hints_[slot] = [this, slot, &touch, hint] {
        FindOrAddCard(slot).StopAnimation();
        const engine::Size size = touch.GetSize();
        ShowHint("hint.hintsoldier", hint, touch.ToWorld({size.width / 2, size.height / 2}), false,
                 size * FindOrAddCard(slot).Scale());
    };
    if (takesTouches_)
        touch.OnClick(hints_[slot]);
    else
        touch.SetTouchEnabled(false);
}

bool SoldierSlots::ShowHintAt(engine::Vec2 world) {
    for (const auto& [slot, card] : cards_)
        if (slots_[slot].IsShown() && card->GetTouchNode().ContainsPoint(world)) return hints_[slot](), true;
    return false;
}

void SoldierSlots::ShowTeam(const PtrTo<record::team>& team, const Look& look) {
    HideAll();
    const auto hero = team ? GetRecord<record::hero>(team->heroId()) : nullptr;
    if (!hero) return;
    const double capacity = SoldiersPerSlot(hero);
    for (const auto& soldier : AllRecords<record::teamsoldier>({.teamId = team->dataId()})) {
        const int slot = static_cast<int>(soldier->pos());
        if (slot < 1 || slot > slots_.Count()) continue;
        const auto kind = Soldiers().GetSoldierDataByTmplId(soldier->tmplId());
        if (!kind && look.fullBars) continue;
        UITeamSoldier::Options options{.hidesHints = !look.advises,
                                       .defaultStar = kind ? static_cast<int>(kind->star()) : 0};
        options.hero = hero;
        if (look.full) options.amount = capacity;
        const bool hasLimit = capacity > 0 && !look.fullBars;
        FindOrAddCard(slot).Update(soldier, hasLimit ? capacity : std::max<double>(1, soldier->amount()),
                                   options);
        const bool canRise = look.advises && soldier->level() < (kind ? kind->level() : 0);
        BindHint(slot, {.soldier = soldier, .canRise = canRise, .hero = hero});
    }
}

void SoldierSlots::ShowTeamInfo(const script::Table& teamInfo, bool hidesHints, const script::Value& hero,
                                std::optional<double> most) {
    HideAll();
    const auto team = most ? nullptr : GetRecord<record::team>(teamInfo.Int("teamId"));
    const double capacity =
        most ? *most : SoldiersPerSlot(team ? GetRecord<record::hero>(team->heroId()) : nullptr);
    const bool isOthers = teamInfo.Int("playerId") != PlayerId();  // also true for monsters
    const script::Table stacks = teamInfo.Sub("soldiers");
    for (int slot = 1; slot <= std::min(stacks.Length(), slots_.Count()); ++slot) {
        const script::Table stack = stacks.Sub(slot), info = stack.Sub("info");
        if (!info) continue;
        const script::Table shown = script::Table::New({{"tmplId", info.Sub("template")["tmplid"]},
                                                        {"level", info["level"]},
                                                        {"star", info["star"]},
                                                        {"amount", stack["count"]}});
        FindOrAddCard(slot).Update(shown, capacity > 0 ? capacity : std::max(1.0, stack.Number("count")),
                                   {.hidesHints = hidesHints});
        const auto kind = Soldiers().GetSoldierDataByTmplId(shown.Int("tmplId"));
        const bool canRise = !hero.IsNil() && kind && shown.Int("level") < kind->level();
        BindHint(slot, {.soldier = shown, .isOthers = isOthers, .canRise = canRise, .hero = hero});
    }
}

engine::NodePtr SoldierSlots::CardAt(int slot) const { return cards_.at(slot)->GetTouchNode().Self(); }

void SoldierSlots::CheckSoldierAnimation() {
    for (const auto& [slot, card] : cards_)
        if (slots_[slot].IsVisible()) card->CheckNotFullAnimation();
}

void SoldierSlots::CheckFirstAnimation() {
    for (const auto& [slot, card] : cards_)
        if (slots_[slot].IsVisible() && card->CheckNotFullAnimation()) return;
}

void SoldierSlots::StopSoldierAnimation() {
    for (const auto& [slot, card] : cards_) card->StopAnimation();
}
