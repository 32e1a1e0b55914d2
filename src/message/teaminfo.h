// The attributes of a team as Combat_TeamInfo reports them.
#pragma once
#include "message/fights.h"
#include "script/value.h"

// `team` is a TeamInfo table (rules/army/combatteammgr.h).
inline request::Combat_TeamInfo::Team DescribeTeam(const script::Table& team) {
    const script::Table hero = team.Sub("heroInfo").Sub("attributes"), soldiers = team.Sub("soldiers");
    request::Combat_TeamInfo::Team told{.teamId = team.Int("teamId"),
                                        .attack = hero.Number("attack"),
                                        .defence = hero.Number("defence"),
                                        .magic = hero.Number("magic"),
                                        .soldiers = hero.Number("soldiers"),
                                        .stacks = {}};
    for (int i = 1; i <= soldiers.Length(); ++i) {
        const script::Table stack = soldiers.Sub(i).Sub("info").Sub("attributes");
        told.stacks.push_back({.attack = stack.Number("attack"),
                               .defence = stack.Number("defence"),
                               .speed = stack.Number("speed"),
                               .hp = stack.Number("hp"),
                               .dmgMin = stack.Number("dmgMin"),
                               .dmgMax = stack.Number("dmgMax")});
    }
    return told;
}
