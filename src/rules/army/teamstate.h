// The activity of a team, from the "status" field of its record.
#pragma once
#include "record/names/army.h"
#include "rules/records/records.h"
#include "rules/tables/logicglobaldef.h"

struct TeamState {
    int64_t doing;  // idle, gathering, atWar ...
    int64_t flags;  // restrictions while its army is in the war
    static constexpr int64_t atWar = TEAM_STATUS_WAR & TEAM_STATUS_NOTIDLE;

    explicit constexpr TeamState(int64_t status = TEAM_STATUS_IDLE)
        : doing(status & TEAM_STATUS_NOTIDLE), flags(status & ~int64_t{TEAM_STATUS_NOTIDLE}) {}
    static TeamState Of(const record::team& team);
    bool operator==(const TeamState&) const = default;

    bool IsIdle() const { return doing == TEAM_STATUS_IDLE; }
    bool IsFree() const { return *this == TeamState(); }  // the team is idle, and the army is at home
    bool IsAway() const { return flags & TEAM_STATUS_LOCKCHANGE; }  // the army is in the war, perhaps dead
    bool IsClosedToSoldiers() const { return flags < 0; }
};

bool IsIdle(const record::team& team);
