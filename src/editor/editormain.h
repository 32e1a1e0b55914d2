// The editor build: the same program, started into the editor's pages in place of the login. It never
// connects to a server.
#pragma once
#include <string>

struct EditorOptions {
    std::string work;   // the folder that it works in; empty: the settings' own
    std::string pages;  // "all", or one more page by its tab
};
// An error's text with the functions that led to it, short enough for an alert. All of it is on the console.
std::string ShortError(const std::string& text);

void StartEditor(const EditorOptions& options);
