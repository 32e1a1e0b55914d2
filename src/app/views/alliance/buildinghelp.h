// Requests from members of the alliance or the country for help with a building.
#pragma once
#include "rules/social/helprequests.h"

std::string BuildingName(const Record& request);
void SendBuildingHelp(const Record& request);
void ShowHelpReward(int64_t helped);  // shows the devotion earned by helping with that many buildings
