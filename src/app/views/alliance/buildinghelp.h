// Requests to help with a building, of the alliance or of the country.
#pragma once
#include "rules/social/helprequests.h"

std::string BuildingName(const Record& request);
void SendHelp(const Record& request);
void ThankForHelp(int64_t helped);  // tells what the help has earned
