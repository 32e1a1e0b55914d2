#include "app/views/combat/herolook.h"

#include "app/controls/binding.h"
#include "app/controls/fillwords.h"

void HeroLook::Show(const battle::CombatHero* hero, bool isOut, bool hasWon) {
    if (cha) cha->SetVisible(isOut);
    if (winIcon) winIcon->SetVisible(hasWon);
    if (!hero) return;
    const battle::HeroInfo& info = hero->info;
    ShowHead({info.tmpl, static_cast<int64_t>(info.level), static_cast<int64_t>(info.star)});
    if (auto* power = FindText(*this, "labelFightPower")) SetLocalString(*power, std::floor(info.fightpower));
}

void HeroLook::ShowInfo(const script::Table& heroInfo) const {
    ShowHead({heroInfo.Sub("template"), heroInfo.Int("level"), heroInfo.Int("star")});
}
