// Buildings that players of the country or of the alliance want help with. Who belongs to both asks in both, under one id.
#pragma once
#include "rules/records/records.h"

RecordList HelpRequests();  // each once
RecordList Helpers(const Record& request);
bool HasHelped(const RecordList& helpers);  // the player has
bool LacksHelp(const RecordPtr& request);  // also the player's
bool CanHelp(const RecordPtr& request);  // it is another player's, and lacks help
