// Cities that alliances hold in their own war ("warmap"): how much of an alliance's force they take up, and
// the conditions for declaring war on a city.
#pragma once
#include "record/names/alliance.h"
#include "rules/records/records.h"

// True if the city belongs to the player's country, whose alliances can't take it.
bool IsInOwnCountry(int64_t city);
PtrsTo<record::warmap> CitiesOf(int64_t guild);
int64_t ForceOf(int64_t city);
int64_t ForceOf(const PtrsTo<record::warmap>& cities, bool onlyGivenUp = false);
// The force that the alliance's level allows, minus the force of the cities that it has declared war on.
int64_t ForceCapacity(const record::guild& guild);
int64_t ResidentCount(int64_t city);

struct DeclarationTerms {
    DeclarationTerms(const record::guild& guild, int64_t city);

    // The alliance must hold at least `amount` cities of this level or above. Level 0: no condition.
    int64_t level = 0, amount = 0;
    int64_t held = 0;
    int64_t declarations = 0;  // declarations left today
    // `force` is the city's force, `capacity` is ForceCapacity() and `free` the unused part of it. `freed`
    // is the force of the cities that the alliance is giving up.
    int64_t force = 0, capacity = 0, free = 0, freed = 0;

    bool HasEnoughCities() const { return level == 0 || held >= amount; }
    bool HasEnoughForce() const { return free + freed >= force; }
    bool CanDeclare() const { return HasEnoughCities() && declarations > 0 && HasEnoughForce(); }
};
