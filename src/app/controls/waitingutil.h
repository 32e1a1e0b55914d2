// While the client waits for the server the player can't act; a long wait shows a turning wheel.
#pragma once
#include <functional>
#include <string>

void StartWait(const std::string& tag = "default");
void StopWait(const std::string& tag = "default");
bool IsWaiting();
// For what the server tells a moment after its reply: `go` runs when it has come, or after some seconds without it. Until then no
// hand and no news call the player elsewhere.
void WaitFor(std::function<bool()> hasCome, std::function<void()> go = nullptr);
void InstallWaiting();  // once: requests that wait use it from then on
