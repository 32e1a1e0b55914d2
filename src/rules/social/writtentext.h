// Texts that players write: chat messages, letters, and descriptions of alliances.
#pragma once
#include <string>

// True for texts of the server. They contain `lang` or `rep` elements, which the server removes from texts
// that players type.
bool IsServerText(const std::string& text);

// Returns texts of players unchanged; they contain no markup. Texts of the server, including those of
// computer-controlled lords, are returned in the reader's language.
std::string TranslateServerText(const std::string& text);
