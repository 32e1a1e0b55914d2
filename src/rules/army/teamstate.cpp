#include "rules/army/teamstate.h"

#include "record/army.h"

TeamState TeamState::Of(const record::team& team) { return TeamState(team.status()); }

bool IsIdle(const record::team& team) { return TeamState::Of(team).IsIdle(); }
