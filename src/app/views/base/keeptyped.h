#pragma once
#include <string>

#include "engine/editbox.h"

// What a player was typing when his connection ended stands there again when he comes back. `place` names the box among all.
void KeepTyped(engine::EditBox& box, const std::string& place);
// For a box whose keyboard stays: what the server has got leaves it, what he has typed since then doesn't.
void TakeSent(engine::EditBox& box, const std::string& sent);
