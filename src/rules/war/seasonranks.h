#pragma once
#include "rules/records/records.h"

// Countries that still stand first, by force; then the fallen, the last to fall first.
RecordList SeasonCountries();
