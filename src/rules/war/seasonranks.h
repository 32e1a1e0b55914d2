#pragma once
#include "rules/records/records.h"

// Surviving countries by force, then destroyed countries, starting with the last one that was destroyed.
RecordList SeasonCountries();
