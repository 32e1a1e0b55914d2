// Cities that alliances hold in their own war ("warmap"): what they take of an alliance's force, and what it needs to declare war
// on another one.
#pragma once
#include "rules/records/records.h"

bool IsOwnCountrys(int64_t city);  // no alliance of the player's country can take it
RecordList CitiesOf(int64_t guild);
int64_t ForceOf(int64_t city);
int64_t ForceOf(const RecordList& cities, bool onlyGivenUp = false);
// What the alliance's level allows, without the cities that it has declared war on.
int64_t ForceCapacity(const Record& guild);
int64_t ResidentsOf(int64_t city);

struct DeclarationTerms {
    DeclarationTerms(const Record& guild, int64_t city);

    int64_t level = 0, amount = 0;  // so many cities of that level at least it must hold; level 0: none
    int64_t held = 0;
    int64_t declarations = 0;  // left today
    int64_t force = 0, capacity = 0, free = 0, freed = 0;  // freed: by the cities that it gives up

    bool HasCities() const { return level == 0 || held >= amount; }
    bool HasForce() const { return free + freed >= force; }
    bool Allow() const { return HasCities() && declarations > 0 && HasForce(); }
};
