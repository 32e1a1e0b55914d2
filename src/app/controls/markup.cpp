#include "app/controls/markup.h"

#include "base/files.h"
#include "base/format.h"
#include "base/log.h"
#include "base/markup.h"
#include "base/utf8.h"
#include "engine/linebreak.h"
#include "script/script.h"

namespace {

// The "}" that closes the expression which begins at `start`.
size_t FindClosingBrace(const std::string& text, size_t start) {
    int depth = 1;
    for (size_t i = start; i < text.size(); ++i) {
        if (text[i] == '{') ++depth;
        if (text[i] == '}' && --depth == 0) return i;
    }
    throw script::Error("wrong desc format cant find ${ end } at " + text);
}

script::Value Calculate(std::string expression, const std::map<std::string, double>& parameters) {
    if (size_t label = expression.find('#'); label != std::string::npos) expression.erase(0, label + 1);
    std::string names;
    std::vector<script::Value> values;
    for (const auto& [name, value] : parameters) {
        names += (names.empty() ? "" : ",") + name;
        values.push_back(value);
    }
    std::string source = "return function(" + names + ") return " + expression + " end";
    static auto* compiled = new std::unordered_map<std::string, script::Function>;
    script::Function& function = (*compiled)[source];
    try {
        if (!function || script::Value(function).IsNil())
            function = script::Compile(source, "description")().AsFunction();
    } catch (const script::Error&) {
        throw script::Error("wrong desc format cant convert function " + source);
    }
    return function.Call({values.data(), values.size()});
}

}  // namespace

std::string CalculateDesc(const std::string& source, const std::map<std::string, double>& parameters) {
    std::string text = source;
    for (size_t open; (open = text.find("${")) != std::string::npos;) {
        size_t close = FindClosingBrace(text, open + 2);
        std::string value = Calculate(text.substr(open + 2, close - open - 2), parameters).Text();
        text.replace(open, close + 1 - open, value);
    }
    return text;
}

std::string ApplyDesc(const std::string& text, const std::map<std::string, double>& parameters) try {
    return CalculateDesc(text, parameters);
} catch (const script::Error& error) {
    printMismatch("%s", error.what());
    return text;
}

std::string CheckLongString(const std::string& text, int limit, const std::string& suffix) {
    auto characters = base::Utf8Decode(text);
    if (static_cast<int>(characters.size()) <= limit) return text;
    auto size = static_cast<size_t>(std::max(0, limit - static_cast<int>(base::Utf8Decode(suffix).size())));
    while (size && size < characters.size() && !engine::MaySplit(characters[size - 1], characters[size]))
        ++size;  // keeps a Thai vowel with its letter
    characters.resize(size);
    std::string cut;
    for (char32_t c : characters) base::Utf8Append(cut, c);
    return cut + suffix;
}

StringLength GetStringLen(const std::string& text) {
    StringLength length{0, 0};
    for (char32_t c : base::Utf8Decode(text)) {
        ++length.characters;
        length.width += c < 0x80 ? 1 : 2;
    }
    return length;
}

namespace {

// Replaces faces by pictures, with markup before and after each. Other words in brackets stay, because
// alliances are written in brackets, too.
std::string ReplaceFaces(const std::string& markup, std::string_view before, std::string_view after) {
    std::string parsed;
    size_t at = 0;
    for (size_t open; (open = markup.find('[', at)) != std::string::npos;) {
        size_t close = markup.find(']', open);
        if (close == std::string::npos) break;
        const std::string name = markup.substr(open + 1, close - open - 1),
                          picture = "icon/face/" + name + ".png";
        parsed += markup.substr(at, open - at);
        if (name.empty() || name.find_first_of("/\\.<>&\"'") != std::string::npos ||
            !base::TheFiles().Exists(picture)) {
            parsed += '[';
            at = open + 1;
            continue;
        }
        parsed += base::Format("%s<image src=\"res/%s\"/>%s", before, picture, after);
        at = close + 1;
    }
    return parsed + markup.substr(at);
}

}  // namespace

std::string ParseFace(const std::string& markup) { return ReplaceFaces(markup, "", ""); }

std::string PlayerTextToMarkup(const std::string& text) {
    return ReplaceFaces(base::EscapeMarkup(text), "<font color='#ffffff'>", "</font>");
}
