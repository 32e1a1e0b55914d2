#pragma once
#include <functional>
#include <optional>
#include <string>

// What players may type. A character of one byte counts one, any other two.
struct InputRule {
    bool symbols = false;   // anything but digits and Latin letters, blanks too
    bool nonAscii = true;
    std::optional<int> most = {}, least = {};
    std::function<std::string(int count)> more = nullptr;  // another refusal, or ""
};
inline const InputRule nameRule{.most = 12, .least = 4};  // of lords and alliances
// Why the text is refused, in the player's language; "" when it passes.
std::string CheckInput(const std::string& text, const InputRule& rule);
