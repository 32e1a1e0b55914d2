// Skills that are researched with heroes.
#pragma once
#include "devserver/server.h"

namespace dev {

// The first hero must know the skill, which begins its research; further ones of any kind bring it on.
void ResearchSkill(World& world, int64_t skillId, const std::vector<Row*>& heroes);

}  // namespace dev
