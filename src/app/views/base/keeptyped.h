#pragma once
#include <string>

#include "engine/editbox.h"

// Restores the text that the player was typing when the connection was lost, after the next login. `place` is
// a unique name for the input box.
void KeepTextOnReconnect(engine::EditBox& box, const std::string& place);
// For input boxes that keep their keyboard open: removes the text that
// was sent, and keeps what was typed after it.
void RemoveSentText(engine::EditBox& box, const std::string& sent);
