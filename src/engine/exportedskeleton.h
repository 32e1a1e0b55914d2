// Skeletons as animation tools export them: "skeleton.json" with bones, slots, skins and animations (versions
// 2 to 4), and "skeleton.atlas" with the places of the parts in "skeleton.png". The default skin is shown.
#pragma once
#include <nlohmann/json_fwd.hpp>

#include "engine/skeletondata.h"

namespace engine {

bool IsExportedSkeleton(const nlohmann::json& root);

// Throws with the place of the error. Features that the game can't show are listed in
// `data.unread` and left out.
void ReadExportedSkeleton(SkeletonData& data, const nlohmann::json& root, const std::string& atlas);

}  // namespace engine
