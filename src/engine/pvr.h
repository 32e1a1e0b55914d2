// Pictures as tools for phones' art pack them: ".pvr", and ".pvr.ccz", the same packed once more. Read are those that list their
// pixels, in eight bits for each colour or fewer; not those that only some graphics processors unpack.
#pragma once
#include <string>

#include "engine/pixels.h"

namespace engine {

bool IsPvr(const std::string& content);
Pixels ReadPvr(std::string content);  // throws with the cause

}  // namespace engine
