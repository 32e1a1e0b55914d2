// Buildings of the home city.
#pragma once
#include "devserver/server.h"
#include "record/names/city.h"
#include "rules/city/citythings.h"

namespace dev {

// Adds the row if the building doesn't exist yet.
record::homebuilding& BuildingRow(Lord& lord, const BuildingState& building);
void RaiseBuilding(Lord& lord, record::homebuilding& building);  // completes an upgrade

}  // namespace dev
