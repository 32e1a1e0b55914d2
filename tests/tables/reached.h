#pragma once
#include <set>
#include <vector>

namespace tables {

struct Reached {
    std::set<int> effects, triggers;
};
// Returns all effects and triggers that these effects cause, directly or through others. An unknown id fails
// the test.
Reached Follow(std::vector<int> effects);

}  // namespace tables
