// While the client waits for the server the player can't act; a long wait shows a turning wheel.
#pragma once
#include <string>

void StartWait(const std::string& tag = "default");
void StopWait(const std::string& tag = "default");
bool IsWaiting();
int TimesWaited();  // in this run, for requests only
void InstallWaiting();  // once: requests that wait use it from then on
