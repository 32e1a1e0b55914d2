// Skeletons as animation tools export them: "skeleton.json" with bones, slots, skins and animations (versions 2 to 4), and
// "skeleton.atlas", which tells where the parts lie in "skeleton.png". The default skin is shown.
#pragma once
#include <nlohmann/json_fwd.hpp>

#include "engine/skeletondata.h"

namespace engine {

bool IsExportedSkeleton(const nlohmann::json& root);

// Throws with the place of a fault. What the game can't show is named in `data.unread`, and the rest is shown without it.
void ReadExportedSkeleton(SkeletonData& data, const nlohmann::json& root, const std::string& atlas);

}  // namespace engine
