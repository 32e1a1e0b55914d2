// Who grabbed what of a red packet, the alliance's or the country's.
#pragma once
#include "rules/records/records.h"

RecordList GrabsOf(const Record& red);
RecordPtr OwnGrab(const RecordList& grabs);  // null when the player has none
void OpenRedRecord(const RecordPtr& red);
