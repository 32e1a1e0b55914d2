// Pictures in formats for phones: ".pvr", and ".pvr.ccz", the same with compression. Supports plain pixels
// with up to eight bits for each colour, but not the formats that only some GPUs can decode.
#pragma once
#include <string>

#include "engine/pixels.h"

namespace engine {

bool IsPvr(const std::string& content);
Pixels ReadPvr(std::string content);  // throws with the cause

}  // namespace engine
