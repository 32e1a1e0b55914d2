// Handler for chat texts that begin with "Code:". They are run instead of sent. Set by the developer tools.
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
