// Some account web servers have two areas. The player chooses once, before the first login; every request
// names the area.
#pragma once
#include <functional>
#include <optional>
#include <string>

class AccountArea {
  public:
    // False when the player must choose first: then `chosen` runs after he did.
    bool Apply(const std::string& channel, std::function<void()> chosen);
    // Of this run: 0 or 1.
    std::optional<int> gameSvrGrp;
    static std::optional<int> Saved();
    static void Save(int area);  // the next run applies it
};
