// Requests for help with a building, from players of the same country or alliance. If a player is in both,
// the request exists twice with the same id.
#pragma once
#include "rules/records/records.h"

RecordList HelpRequests();  // without duplicates
RecordList HelpersOf(const Record& request);
bool HasHelped(const RecordList& helpers);  // true if the player is one of the helpers
// True if the player hasn't helped and more helpers are needed; also for the player's own request.
bool LacksHelp(const RecordPtr& request);
bool CanHelp(const RecordPtr& request);  // like LacksHelp(), but only for requests of other players
