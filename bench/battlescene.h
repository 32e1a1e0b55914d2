// A full battle on the screen: ten stacks and two heroes.
#pragma once
#include "app/controls/app.h"
#include "app/models/combat/combatmanager.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/combatteammgr.h"
#include "script/script.h"

inline void PrepareBattle() {
    constexpr const char* left =
        "{name='', weapons={}, hero={tmplId=514, level=30, star=4, soldiers=500, skills={{tmplId=63101, "
        "level=5}, {tmplId=65801, level=5}}}, soldiers={"
        "{tmplId=1101, count=90000, level=30, star=4, initpos=1}, {tmplId=1102, count=90000, level=30, star=4, "
        "initpos=2}, {tmplId=1203, count=90000, level=30, "
        "star=4, initpos=3}, {tmplId=1301, count=90000, level=30, star=4, initpos=4}, {tmplId=1103, count=90000, "
        "level=30, star=4, initpos=5}}}";
    constexpr const char* right =
        "{name='', weapons={}, hero={tmplId=421, level=30, star=5, soldiers=500, skills={{tmplId=63201, "
        "level=5}, {tmplId=63301, level=5}}}, soldiers={"
        "{tmplId=1401, count=90000, level=30, star=4, initpos=1}, {tmplId=1402, count=90000, level=30, star=4, "
        "initpos=2}, {tmplId=1503, count=90000, level=30, "
        "star=4, initpos=3}, {tmplId=1201, count=90000, level=30, star=4, initpos=4}, {tmplId=1303, count=90000, "
        "level=30, star=4, initpos=5}}}";
    const auto army = [](const char* team) {
        return Battles().Read({CombatTeams().GetTeamInfoByTmpl(script::ReadLiteral(team))});
    };
    Combats().field = Combats().NewField({.map = CombatMaps().GetMapTemplate(3),
                                          .seed = 7,
                                          .maxTime = 3600,
                                          .attack = army(left),
                                          .defence = army(right)});
}

inline void StartBattle() {
    PrepareBattle();
    AppStatic->createView("combat.combatscene")->showWithScene();
}
