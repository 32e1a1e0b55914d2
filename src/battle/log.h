// The lines that a battle writes down, compared with those of another run of the same battle.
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
    bool gathers = false;  // else lines cost next to nothing
    bool editor = false;   // some lines are only for the editor
    std::function<void(const std::string& text)> watch;  // sees each line that is kept, if set
    int debug = 0;         // whole tables are written from level 2 on
    std::vector<std::string> m_gatherInfo;

    // Appends "[module]" and the formatted text.
    template <class... T>
    void Write(const char* module, std::string_view format, const T&... args) {
        if (gathers) Append(module, format, {base::FormatArg(args)...});
    }

    // One entry of several lines that shows the table, three levels deep.
    void Dump(const char* module, std::string_view label, const script::Table& table);

  private:
    void Append(const char* module, std::string_view format, std::initializer_list<base::FormatArg> args);
};

}  // namespace battle
