#include "app/views/combat/uicombattiny.h"

#include "app/controls/binding.h"
#include "app/controls/deliveredart.h"
#include "app/controls/hintbase.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/timeutil.h"
#include "battle/field.h"
#include "config/heroes.h"
#include "rules/tables/localization.h"

using namespace engine;

void UICombatTiny::onCreate(CallArgs args) {  // the screen that contains the battle
    m_sceneCombat = args.GetOrThrow<BattleScreen>(0, "a battle's screen").get();
    escalates = getName() == "combat.uicombattinywar";
    escalationGlows = false;
    lbRound->SetVisible(false);  // until the battle is known
    SetUpdate([this](double) { ShowClock(); });
}

void UICombatTiny::ShowClock() {
    const battle::CombatField* field = Field();
    if (!field) return;
    const auto left =
        static_cast<int64_t>(std::max(0.0, std::ceil(field->m_fMaxTime - field->m_fCombatLogicTime)));
    if (std::exchange(lastTime, left) == left) return;
    lbTime->SetText(FormatTime("%.2mm : %.2ss", left));
    SetLocalString(*lbRound, field->m_nCurRound);
    lbRound->SetVisible(true);
    if (escalates) checkDmgStatus();
}

void UICombatTiny::Update() {
    const battle::CombatField* field = Field();
    if (!field || !field->m_tAtkArmy || !field->m_tDefArmy) return;
    HintBase::CloseHint();
    ShowTeams();
    for (bool isDefend : {false, true})
        if (const battle::CombatHero* hero = field->GetTeamHero(isDefend)) ShowCard(*hero, isDefend);
}

// Fills optional parts of the hero's panel.
void UICombatTiny::ShowCard(const battle::CombatHero& hero, bool isDefend) {
    const Scope& panel = Panel(isDefend);
    const config::hero& tmpl = hero.info.tmpl;
    if (const NodePtr icon = panel.BoundNode("ndIcon")) SetIcon(*icon, HeroHeadIcon(tmpl.icon()));
    if (const NodePtr frame = panel.BoundNode("imgQuality"))
        SetHeroImageQuality(*frame, std::max<int64_t>(1, tmpl.quality()));
    if (const auto name = std::dynamic_pointer_cast<Text>(panel.BoundNode("lbName")))
        name->SetText(GetDesc(tmpl.name()));
    const int side = isDefend ? 2 : 1;
    const auto ruler = lbPlayerName.Has(side)
                           ? lbPlayerName[side].Self<Text>()
                           : std::dynamic_pointer_cast<Text>(panel.BoundNode("lbPlayerName"));
    if (ruler) ruler->SetText(hero.playerName.empty() ? ruler->Template() : hero.playerName);
}

namespace {
const ViewClass watched{
    "combat.uicombattiny", {.layout = "ui/uicombattiny.csb", .autoLayout = true}, Make<UICombatTiny>},
    war{"combat.uicombattinywar",
        {.layout = "ui/uicombattinywar.csb", .autoLayout = true},
        Make<UICombatTiny>};
}
