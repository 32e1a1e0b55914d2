// Reads the animations of an exported skeleton: timelines of bones, slots, constraints and mesh points, in
// the formats of versions 2 to 4.
#pragma once
#include "engine/exportedfigure.h"

namespace engine {

void ReadMovements(ExportedFigure& figure, const nlohmann::json& root);

}  // namespace engine
