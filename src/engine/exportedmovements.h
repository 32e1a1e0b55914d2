// The animations of a skeleton as tools export them: timelines of bones, slots, ties and points, in the forms of versions 2 to 4.
#pragma once
#include "engine/exportedfigure.h"

namespace engine {

void ReadMovements(ExportedFigure& figure, const nlohmann::json& root);

}  // namespace engine
