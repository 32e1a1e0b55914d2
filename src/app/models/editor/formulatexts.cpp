#include "app/models/editor/formulatexts.h"

#include <cctype>

#include "rules/tables/serialize.h"
#include "script/script.h"

namespace {

bool IsNamePart(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

bool HasWordAt(const std::string& text, size_t at, std::string_view word) {
    return text.compare(at, word.size(), word) == 0 && (at == 0 || !IsNamePart(text[at - 1])) &&
           (at + word.size() == text.size() || !IsNamePart(text[at + word.size()]));
}

// The position after the long bracket that opens at `at`, or `at` if none does.
size_t SkipLongBracket(const std::string& text, size_t at) {
    if (at >= text.size() || text[at] != '[') return at;
    const size_t second = text.find_first_not_of('=', at + 1);
    if (second == std::string::npos || text[second] != '[') return at;
    const std::string end = "]" + std::string(second - at - 1, '=') + "]";
    return std::min(text.find(end, second), text.size() - end.size()) + end.size();
}

// The position after the text or comment that begins at `at`, or `at` if none does.
size_t SkipTextOrComment(const std::string& text, size_t at) {
    if (text.compare(at, 2, "--") == 0) {
        const size_t behind = SkipLongBracket(text, at + 2);
        return behind > at + 2 ? behind : std::min(text.find('\n', at), text.size());
    }
    if (text[at] != '"' && text[at] != '\'') return SkipLongBracket(text, at);
    for (size_t end = at + 1; end < text.size(); ++end) {
        if (text[end] == '\\')
            ++end;
        else if (text[end] == text[at])
            return end + 1;
    }
    return text.size();
}

// The shortest text from `at` on that is a complete function; empty if there is none.
std::string FunctionTextAt(const std::string& text, size_t at) {
    for (size_t end = at; end < text.size(); end = std::max(end + 1, SkipTextOrComment(text, end))) {
        if (!HasWordAt(text, end, "end")) continue;
        const std::string function = text.substr(at, end + 3 - at);
        try {
            script::Compile("return " + function, "formula");
            return function;
        } catch (const script::Error&) {}
    }
    return {};
}

}  // namespace

std::string WithFormulasAsTexts(const std::string& table) {
    std::string out;
    for (size_t at = 0; at < table.size();) {
        if (const size_t behind = SkipTextOrComment(table, at); behind > at) {
            out += table.substr(at, behind - at);
            at = behind;
            continue;
        }
        const std::string function =
            HasWordAt(table, at, "function") ? FunctionTextAt(table, at) : std::string();
        out += function.empty() ? std::string(1, table[at]) : Serialize.serialize(function);
        at += std::max<size_t>(function.size(), 1);
    }
    return out;
}
