// Callbacks to features that are built on top of this code. The features set them when they start; an empty
// one does nothing.
#pragma once
#include <functional>
#include <string>

#include "base/log.h"

struct AppHooks {
    bool testServer = false;  // connected to a test server: developers see errors and may open the console
    std::function<void(const std::string& text)> reportBug;  // sends a report to the game server
    std::function<void(const std::string& text, bool fatal)> scriptError;  // shows an error to a developer
};
AppHooks& Hooks();

using base::ReportBug;

// Installs what happens after an error. Every error is reported. A fatal one also cancels all requests
// that wait for a reply. A harmful one closes the connection a second later, and the login model takes
// over. If the same error has closed a connection before, it is only reported. On a test server, the
// developer sees the error instead.
void InstallErrorHook();
