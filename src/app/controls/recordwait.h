// A server may answer a request before it sends the records that the request has changed.
#pragma once
#include "app/controls/listening.h"

// Runs `then` once it holds: now, or when one of the records has changed. Never when the owner has gone before.
void AwaitRecords(engine::Node& owner, const ListenKeys& keys, std::function<bool()> holds,
                  std::function<void()> then);
// ... whatever the screen shows by then, but for another scene.
void AwaitRecords(const ListenKeys& keys, std::function<bool()> holds, std::function<void()> then);
