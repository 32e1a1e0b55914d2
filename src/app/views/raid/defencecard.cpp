#include "app/views/raid/defencecard.h"

#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/views/hero/heroparts.h"
#include "config/heroes.h"
#include "engine/action.h"
#include "record/army.h"
#include "rules/army/soldiermanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/world/raidreport.h"

using namespace engine;

namespace {

constexpr int turretTeams = 3;
constexpr double slideSeconds = 0.3;

const ViewClass defenceCardView{
    "raid.defencecard", {.layout = "ui/combat/team_select_city_node.csb"}, Make<DefenceCard>};

}  // namespace

void DefenceCard::Show(const record::team& team, int number) {
    ShowHero(GetRecord<record::hero>(team.heroId()));
    ShowTroops(ndSoldier, team);
    SetLocalString(*labelFightPower, std::floor(Soldiers().GetTeamFightPower(team.dataId())));
    const bool busy = !CanDefend(team), marked = number > 0 && !busy;
    GrayNode(*panelBG, busy);
    ndBusy->SetVisible(busy);
    if (marked) lbNumber->SetText(std::to_string(number + turretTeams));
    imgSelect->StopActions();
    imgSelect->Run(MoveTo(slideSeconds, marked ? Vec2{rest.x, 0} : rest));
}

void DefenceCard::ShowHero(const PtrTo<record::hero>& hero) {
    if (!hero) return;
    const config::hero tmpl = Heroes().GetHeroTemplate(hero->tmplId());
    ShowCutPortrait(*heroIcon, tmpl, "clipping/herohead");
    SetQuality(*heroQuality, tmpl.quality());
    SetIcon(*heroType, "herotype/" + tmpl.type());
    heroName->SetText(GetDesc(tmpl.name()));
    SetLocalString(*heroLevel, hero->level());
    for (int i = 1; i <= star.Count(); ++i) star[i].SetVisible(i <= hero->star());
}
