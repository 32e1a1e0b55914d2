// Locks the player's input while the client waits for the server. A long wait shows a turning wheel.
#pragma once
#include <string>

void StartWait(const std::string& tag = "default");
void StopWait(const std::string& tag = "default");
bool IsWaiting();
int WaitCount();  // number of waits for requests in this run
void InstallWaiting();  // call once: requests that wait use it from then on
