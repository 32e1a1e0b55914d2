#include "battle/log.h"

#include "base/log.h"

namespace battle {

void CombatLog::Append(const char* module, std::string_view format, std::initializer_list<base::FormatArg> args) {
    std::string text = base::FormatList(format, args);
    if (editor) printInfo("fight log:[%s]%s", module, text);
    m_gatherInfo.push_back("[" + std::string(module) + "]" + text);
}

}  // namespace battle
