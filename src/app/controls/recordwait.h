// For what happens once, when the records that a request has changed may come after its reply: a scene that opens, a gain that is
// told. What a screen shows follows them by itself (keepcurrent.h); a player who can't go on without them waits (waitingutil.h).
#pragma once
#include <functional>

// Runs `then` as soon as it holds, now or when records have changed. Never once another scene runs.
void AwaitRecords(std::function<bool()> holds, std::function<void()> then);
