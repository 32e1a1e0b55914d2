// What the frame tells features that stand above it. They fill these in when they start; an empty one does nothing.
#pragma once
#include <functional>
#include <string>

#include "base/log.h"

struct FrameHooks {
    bool testServer = false;  // connected to one: developers see errors and may open the console
    std::function<void(const std::string& text)> reportBug;  // to the game server
    std::function<void(const std::string& text, bool fatal)> scriptError;  // shows an error to a developer
};
FrameHooks& Hooks();

using base::ReportBug;

// What follows an error: the report; a fatal one ends all waiting; if it does harm, the connection is closed a second later,
// and the login model takes over. One that has closed a connection before is only reported. On a test server the developer
// sees it instead.
void InstallErrorHook();
