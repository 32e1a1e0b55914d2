// The log of a battle, for comparison with another run of the same battle.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "base/format.h"

namespace script {
class Table;
}

namespace battle {

class CombatLog {
  public:
    bool gathers = false;  // false: lines are discarded at almost no cost
    bool editor = false;   // also writes the lines that only the editor needs
    std::function<void(const std::string& text)> watch;  // if set, called with each line that is recorded
    int debug = 0;         // from 2 on, whole tables are logged
    std::vector<std::string> m_gatherInfo;

    // Appends "[module]" and the formatted text.
    template <class... T>
    void Write(const char* module, std::string_view format, const T&... args) {
        if (gathers) Append(module, format, {base::FormatArg(args)...});
    }

    // Adds one entry with the content of the table, up to three levels deep.
    void Dump(const char* module, std::string_view label, const script::Table& table);

  private:
    void Append(const char* module, std::string_view format, std::initializer_list<base::FormatArg> args);
};

}  // namespace battle
