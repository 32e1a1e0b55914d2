// Research of skills, for which heroes are given up.
#pragma once
#include "devserver/server.h"
#include "record/names/army.h"

namespace dev {

// Adds progress to the skill's research. A single hero who knows the skill must begin it; heroes of
// any kind can continue it.
void ResearchSkill(RealmView& world, int64_t skillId, const std::vector<record::hero*>& heroes);

}  // namespace dev
