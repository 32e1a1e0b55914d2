// The editor build: the same program, which starts with the editor's pages instead of the login. It never
// connects to a server.
#pragma once
#include <string>

struct EditorOptions {
    std::string work;   // working folder; if empty, the one from the settings
    std::string pages;  // "all", or the tab of one additional page
};
// Shortens an error text with its call stack so that it fits into an alert. The console shows the full text.
std::string ShortError(const std::string& text);

void StartEditor(const EditorOptions& options);
