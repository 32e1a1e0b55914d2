#pragma once
#include <string>

#include "engine/editbox.h"

// What a player was typing when his connection ended stands there again when he comes back. `place` names the box among all.
void KeepTyped(engine::EditBox& box, const std::string& place);
// The server has got it: it leaves the box. What he has typed since then stays.
void TakeSent(engine::EditBox& box, const std::string& sent);
