// Lists who has grabbed how much from an alliance's or country's red packet.
#pragma once
#include "rules/records/records.h"

void OpenRedRecord(const RecordPtr& red);
