#include "app/views/combat/herolook.h"

#include "app/controls/deliveredart.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/views/combat/starrow.h"
#include "rules/tables/localization.h"

void HeroLook::Show(const battle::CombatHero* hero, bool isOut, bool hasWon) {
    if (cha) cha->SetVisible(isOut);
    if (winIcon) winIcon->SetVisible(hasWon);
    if (hero) Draw(hero->info.tmpl, hero->info.star);
}

void HeroLook::ShowInfo(const script::Table& heroInfo) {
    Draw(heroInfo.Sub("template"), heroInfo.Number("star"));
}

void HeroLook::Draw(const script::Table& tmpl, double stars) {
    SetHeroImageQuality(*heroQuality, std::max(1, static_cast<int>(tmpl.Int("quality"))));
    SetIcon(*nodeIcon, HeroIcon(std::to_string(tmpl.Int("icon"))));
    ShowStars(*starPanel, stars);
    if (labelName) labelName->SetText(GetDesc(tmpl.Text("name")));
}
