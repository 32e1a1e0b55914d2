// Texts that a lord has written: lines of the chat, letters, words of an alliance.
#pragma once
#include <string>

// The server's own texts carry `lang` or `rep` elements. It leaves none in what players type.
bool IsServersText(const std::string& text);

// What a player typed stands as he typed it, in no markup. Texts of the server, also of lords whom it plays, are read by each
// player in his own language.
std::string WrittenText(const std::string& text);
