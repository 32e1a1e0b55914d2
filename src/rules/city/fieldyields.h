// What the player's resource points in the field yield, as carriages bring it to the city.
#pragma once
#include <cstdint>
#include <set>

std::set<int64_t> FieldCurrencies();      // that some point of his yields
double WaitingInField(int64_t currency);  // not fetched yet
