// What a text that begins with "Code:" does in place of being sent; filled in by the developer's tools.
#pragma once
#include <functional>
#include <string>

#include "engine/node.h"

constexpr const char* chatCommandPrefix = "Code:";
using ChatCommand = std::function<void(const std::string& text, engine::Node& page)>;
inline ChatCommand& TheChatCommand() {
    static ChatCommand command;
    return command;
}
