// Who grabbed what of a red packet, the alliance's or the country's.
#pragma once
#include "rules/records/records.h"

void OpenRedRecord(const RecordPtr& red);
