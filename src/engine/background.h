// Background work: reading and decoding files on the game thread would hold up a frame.
#pragma once
#include <functional>

namespace engine {

// Runs `work` on a loader thread, in the order of the calls, then `then` on the game thread. `work` must not
// use nodes, script values or graphics. Its exceptions are logged, and `then` runs anyway.
void RunInBackground(std::function<void()> work, std::function<void()> then);

// For tests: `work` runs within the call, and `then` in the next frame.
void RunJobsImmediately(bool on);

int CountBackgroundJobs();  // unfinished jobs; tests wait for those of the previous test

}  // namespace engine
