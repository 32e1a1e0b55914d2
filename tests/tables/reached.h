#pragma once
#include <set>
#include <vector>

namespace tables {

struct Reached {
    std::set<int> effects, triggers;
};
// What these effects bring about, and what follows from that. A name that leads nowhere fails the test.
Reached Follow(std::vector<int> effects);

}  // namespace tables
