#include "rules/social/mailexparam.h"

#include "base/log.h"
#include "script/deepcopy.h"
#include "script/script.h"

script::Table ReadMailExParam(const std::string& text, script::Table base) {
    script::Table read;
    try {
        if (!text.empty()) read = script::ReadLiteral(text).AsTable();
    } catch (const script::Error& error) {
        printInfo("mail parameters can't be read: %s", error.what());
    }
    if (!read) return base;
    if (!base) return read;
    script::Merge(base, read);
    return base;
}

script::Table ReadPieces(const std::vector<std::string>& pieces) {
    script::Table merged;
    for (const std::string& piece : pieces) merged = ReadMailExParam(piece, merged);
    return merged;
}
