#pragma once
#include <functional>
#include <optional>
#include <string>

// Rules for text that players type. An ASCII character counts as one, any other character as two.
struct InputRule {
    bool symbols = false;   // allows spaces and ASCII characters other than digits and letters
    bool nonAscii = true;
    std::optional<int> most = {}, least = {};
    std::function<std::string(int count)> more = nullptr;  // additional check; returns an error text or ""
};
inline const InputRule nameRule{.most = 12, .least = 4};  // for names of lords and alliances
// Returns the reason for a refusal in the player's language, or "" if the text is allowed.
std::string CheckInput(const std::string& text, const InputRule& rule);
