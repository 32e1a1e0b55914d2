#include "base/format.h"
#include "script/script.h"

namespace script {
namespace {

void CompileLevel(Table table, const std::string& name, int depth) {
    if (depth > 64) throw Error(base::Format("%s is nested too deeply", name));
    for (const Entry& entry : table.Entries()) {
        const Key key = entry.key.type() == Type::Text ? Key(entry.key.RawText()) : Key(entry.key.Number());
        if (entry.value.type() == Type::Table)
            CompileLevel(entry.value.AsTable(), name, depth + 1);
        else if (entry.value.RawText().starts_with("function"))
            table.Set(key, Evaluate(entry.value.RawText(), name + ":" + entry.key.Text()));
    }
}

}  // namespace

void CompileFormulas(const Table& table, const std::string& name) { CompileLevel(table, name, 0); }

}  // namespace script
