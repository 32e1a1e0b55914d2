// What keeps a country from attacking a city, and a lord from moving to it: a text for the player, "" when nothing does.
#pragma once
#include <string>

#include "rules/records/records.h"

// Large cities of others are left in peace for some hours of the day.
bool IsTruceOfCities();
bool IsAtTruce(const Record& city, int64_t country);

std::string AttackRefusal(const Record& city, int64_t country);  // of its own none
std::string CapitalRefusal(const Record& city,
                           bool byEnemy);  // a capital can be fought over late in the season only
std::string ResidenceRefusal(const Record& city);  // whoever moved just now waits besides
