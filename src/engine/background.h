// Work that would hold up a frame: reading and decoding files.
#pragma once
#include <functional>

namespace engine {

// Runs `work` on a loader thread, in the order of the calls, then `then` on the game thread. `work` touches no node, no
// script value and no graphics; what it throws is reported, and `then` runs all the same.
void InBackground(std::function<void()> work, std::function<void()> then);

// For tests: work runs within the call, what follows it with the next frame.
void JobsAtOnce(bool on);

int BackgroundJobs();  // that haven't come back yet; tests wait for those of the test before

}  // namespace engine
