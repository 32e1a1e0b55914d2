#pragma once
#include "record/names/country.h"
#include "rules/records/records.h"

// Surviving countries by force, then destroyed countries, starting with the last one that was destroyed.
PtrsTo<record::warcountry> SeasonCountries();
