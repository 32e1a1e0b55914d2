// What a country is, and what its next level asks for.
#pragma once
#include "rules/records/records.h"

struct CountryLevel {
    script::Table now, next;  // rows of the levels; no `next`: the highest one
    int64_t bestCity = 0;     // level of its greatest big city

    bool HasForce(const Record& country) const { return country.Int("force") >= next.Int("force"); }
    bool HasCity() const { return bestCity >= next.Int("cityLv"); }
};
CountryLevel LevelOf(const Record& country);
int64_t CountryForce(int64_t country);        // what its big cities make up
int64_t LevelReached(const Record& country);  // by its force and its cities

// By force, the strongest first.
RecordList RankedCountries();
int RankOf(const RecordList& countries, int64_t countryId);  // from 1; 0: it isn't among them

int64_t SeasonDevotion();  // the player's, with today's
