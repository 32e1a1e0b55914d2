// Buildings that other players of the country want help with.
#pragma once
#include "rules/records/records.h"

RecordList Helpers(const Record& request);
bool HasHelped(const RecordList& helpers);  // the player has
bool LacksHelp(const RecordPtr& request);   // also the player's
bool CanHelp(const RecordPtr& request);     // it is another player's, and lacks help
