// Buildings of the home city.
#pragma once
#include "devserver/server.h"
#include "rules/city/citythings.h"

namespace dev {

Row& BuildingRow(Lord& lord, const BuildingState& building);  // a new one before the first step
void RaiseBuilding(Lord& lord, Row& building);                // a step is done

}  // namespace dev
