#include "app/views/campaignmap/teamhint.h"

#include "app/controls/binding.h"
#include "app/controls/layoutlook.h"
#include "app/views/soldier/uiteamsoldier.h"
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
    constexpr float headScale = 0.62f, cardScale = 0.6f;
    const auto middle = [](const Node& slot) {
        return Vec2{slot.GetSize().width / 2, slot.GetSize().height / 2};
    };
    const script::Table hero = script::Table::New(
        {{"tmplId", team["heroTmplId"]}, {"star", team["heroStar"]}, {"level", team["heroLevel"]}});
    const NodePtr portrait = IsNewLook(*cell.vHero) ? nullptr : cell.Bound("heroIcon");
    if (const auto head = ShowHero(cell, portrait ? *portrait : *cell.vHero, hero, headScale))
        head->SetPosition(middle(*cell.vHero));
    for (const char* mark :
         {"heroGou", "sprAdd", "heroDot", "cha", "sprNew", "inTeam", "nodeBusy", "ndTired"})
        if (const NodePtr shown = cell.Bound(mark)) shown->SetVisible(false);
    for (Node& place : cell.vSoldier) place.SetVisible(false);
    for (const script::Entry& entry : team[soldiers].AsTable().Entries()) {
        const int place = static_cast<int>(entry.value["pos"].Int());
        if (place < 1 || place > cell.vSoldier.Count()) continue;
        cell.vSoldier[place].SetVisible(true);
        cell.vSoldier[place].RemoveAllChildren();  // a layout may have drawn a card of its own
        const auto card = AddTeamSoldier(cell.vSoldier[place], cardScale);
        card->SetPosition(middle(cell.vSoldier[place]));
        card->Update(entry.value, entry.value["amount"].Number(), {.hidesHints = true});
    }
}
