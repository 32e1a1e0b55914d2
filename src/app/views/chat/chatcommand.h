// Chat texts that begin with "Code:" are commands: they are passed to this handler, which the developer tools
// set, instead of being sent.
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
