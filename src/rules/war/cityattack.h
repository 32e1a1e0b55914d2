// Reasons why a country can't attack a city, and why a lord can't move to it. Functions return a text for the
// player, or "" if there is no reason.
#pragma once
#include <string>

#include "record/names/warmap.h"
#include "rules/records/records.h"

// True during the hours of the day in which large cities of other countries can't be attacked.
bool IsTruceOfCities();
bool IsAtTruce(const record::warcity& city, int64_t country);

std::string WhyNotAttack(const record::warcity& city, int64_t country);  // "" for the country's own cities
// Capitals can only be attacked late in the season.
std::string WhyNotAttackCapital(const record::warcity& city, bool byEnemy);
std::string WhyNotResideIn(const record::warcity& city);  // doesn't check the cooldown after the last move
