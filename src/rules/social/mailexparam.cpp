#include "rules/social/mailexparam.h"

#include "base/log.h"
#include "script/script.h"

namespace {

void Merge(script::Table& into, const script::Table& from) {
    for (const script::Entry& entry : from.Entries()) {
        const script::Key key = entry.key.type() == script::Type::Number ? script::Key(entry.key.Number())
                                                                         : script::Key(entry.key.RawText());
        script::Table old = into.Sub(key);
        const script::Table added = entry.value.AsTable();
        if (old && added)
            Merge(old, added);
        else
            into.Set(key, entry.value);
    }
}

}  // namespace

script::Table ReadMailExParam(const std::string& text, script::Table base) {
    script::Table read;
    try {
        if (!text.empty()) read = script::ReadLiteral(text).AsTable();
    } catch (const script::Error& error) {
        printInfo("mail parameters can't be read: %s", error.what());
    }
    if (!read) return base;
    if (!base) return read;
    Merge(base, read);
    return base;
}
