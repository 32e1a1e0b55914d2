#include "app/views/campaignmap/teamhint.h"

#include "app/controls/binding.h"
#include "app/controls/layoutlook.h"
#include "app/views/hero/heroparts.h"
#include "app/views/hero/uiherohead.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

void TeamHint::onCreate(CallArgs args) {
    const script::Value& owner = args[0];
    const script::Table teams = args[1].AsTable();
    SetLocalString(*lbName, War().GetHomePlaceName(owner["countryId"].Int()), owner["name"],
                   owner["level"].Int());
    for (int i = 1; i <= ndTeam.Count(); ++i) {
        const script::Value team = teams[i];
        ndTeam[i].Root().SetVisible(!team.IsNil());
        if (!team.IsNil()) Show(ndTeam[i], team, args[2].Text() + "teamsoldier");
    }
    UpdateContentSize();
}

void TeamHint::Show(Team& cell, const script::Value& team, const std::string& soldiers) {
    constexpr float headScale = 0.62f;
    const script::Table hero = script::Table::New(
        {{"tmplId", team["heroTmplId"]}, {"star", team["heroStar"]}, {"level", team["heroLevel"]}});
    cell.vHero->SetVisible(true);
    if (cell.heroIcon && !UsesNewDesign(*cell.vHero))
        ShowHeroWithPortrait(cell, *cell.heroIcon, HeroFactsOf(hero));
    else
        ShowHero(cell, *cell.vHero, hero, headScale);
    for (Troop& troop : cell.vSoldier) troop.Root().SetVisible(false);
    for (const script::Entry& entry : team[soldiers].AsTable().Entries()) {
        const int place = static_cast<int>(entry.value["pos"].Int());
        if (!cell.vSoldier.Has(place)) continue;
        cell.vSoldier[place].Root().SetVisible(true);
        cell.vSoldier[place].card.Update(entry.value, entry.value["amount"].Number(), {.hidesHints = true});
    }
}
