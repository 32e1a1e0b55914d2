// Buildings of the home city.
#pragma once
#include "devserver/server.h"
#include "rules/city/citythings.h"

namespace dev {

// Adds the row if the building doesn't exist yet.
Row& BuildingRow(Lord& lord, const BuildingState& building);
void RaiseBuilding(Lord& lord, Row& building);  // completes an upgrade

}  // namespace dev
