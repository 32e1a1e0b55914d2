// The editor build: the same program, started into the editor's pages in place of the login. It never
// connects to a server.
#pragma once
#include <string>

struct EditorOptions {
    std::string work;   // the folder that it works in; empty: the settings' own
    std::string pages;  // "all", or one more page by its tab
};
void StartEditor(const EditorOptions& options);
