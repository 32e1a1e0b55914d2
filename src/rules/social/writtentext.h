// Texts that players write: chat messages, letters, and descriptions of alliances.
#pragma once
#include <cstdint>
#include <string>

namespace TalkType {  // chats that a message can be sent to
enum : int64_t { World = 1, Region, Country };
}

// True for texts of the server. They contain `lang` or `rep` elements, which the server removes from texts
// that players type.
bool IsServerText(const std::string& text);

// Returns texts of players unchanged; they contain no markup. Texts of the server, including those of
// computer-controlled lords, are returned in the reader's language.
std::string TranslateServerText(const std::string& text);
