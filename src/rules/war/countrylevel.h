// The level of a country, and the conditions for the next one.
#pragma once
#include "config/country.h"
#include "record/names/country.h"
#include "rules/records/records.h"

struct CountryLevel {
    config::countrylevel now, next;  // `next` is null at the highest level
    int64_t bestCity = 0;            // highest level among its big cities

    bool HasEnoughForce(const record::warcountry& country) const;
    bool HasHighEnoughCity() const { return bestCity >= next.cityLv(); }
};
CountryLevel LevelOf(const record::warcountry& country);
int64_t CountryForce(int64_t country);  // the force of all its big cities together
// Level for which its force and cities are sufficient.
int64_t LevelReached(const record::warcountry& country);

// Sorted by force, strongest first.
PtrsTo<record::warcountry> RankedCountries();
// Starting at 1; 0 if the country isn't in the list.
int RankOf(const PtrsTo<record::warcountry>& countries, int64_t countryId);

int64_t SeasonDevotion();  // the player's devotion in this season, including today's
