#include "battle/log.h"

#include "base/log.h"
#include "script/value.h"

namespace battle {
namespace {

std::string ValueText(const script::Value& value) {
    return value.type() == script::Type::Text ? "\"" + value.RawText() + "\"" : value.Text();
}

void DumpLevel(std::string& text, const script::Table& table, size_t level,
               std::vector<script::Table>& seen) {
    constexpr size_t deepest = 3;
    const std::string indent(4 * level, ' ');
    seen.push_back(table);
    for (const script::Entry& entry : table.Entries()) {
        text += "\n" + indent + ValueText(entry.key) + " = ";
        const script::Table inner = entry.value.AsTable();
        if (!inner)
            text += ValueText(entry.value);
        else if (std::find(seen.begin(), seen.end(), inner) != seen.end())
            text += "*REF*";
        else if (level >= deepest)
            text += "*MAX NESTING*";
        else {
            text += "{";
            DumpLevel(text, inner, level + 1, seen);
            text += "\n" + indent + "}";
        }
    }
}

}  // namespace

void CombatLog::Append(const char* module, std::string_view format,
                       std::initializer_list<base::FormatArg> args) {
    std::string text = base::FormatList(format, args);
    if (editor) printInfo("fight log:[%s]%s", module, text);
    if (watch) watch(text);
    m_gatherInfo.push_back("[" + std::string(module) + "]" + text);
}

void CombatLog::Dump(const char* module, std::string_view label, const script::Table& table) {
    if (!gathers || debug < 2) return;
    std::string text = base::Format("dump from: %s\n- \"%s\" = {", module, label);
    std::vector<script::Table> seen;
    DumpLevel(text, table, 1, seen);
    m_gatherInfo.push_back(text + "\n}");
}

}  // namespace battle
