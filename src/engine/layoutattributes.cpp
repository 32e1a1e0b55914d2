#include "engine/layoutattributes.h"

#include "base/log.h"
#include "engine/layout.h"
#include "engine/palette.h"

namespace engine {

namespace {

// The attributes that place a node, for each direction. If an element that includes a file has one of these
// attributes, all those of the file's root for the same direction are ignored.
constexpr std::array<std::array<std::string_view, 4>, 2> places{
    {{"x", "left", "right", "cx"}, {"y", "top", "bottom", "cy"}}};

std::optional<Length> ReadLength(const char* text) {
    char* end = nullptr;
    const float number = std::strtof(text, &end);
    if (end == text) return std::nullopt;
    if (*end == '\0') return Length{number, 0};
    if (*end != '%') return std::nullopt;
    Length length{0, number / 100};
    if (*++end == '\0') return length;
    char* last = nullptr;
    length.units = std::strtof(end, &last);
    return last == end || *last ? std::nullopt : std::optional(length);
}

}  // namespace

LayoutAttributes::LayoutAttributes(const LayoutFile& file, pugi::xml_node node, LayoutAttributes* user)
    : file_(file), node_(node), user_(user), isRoot_(node == file.Root()) {}

std::string LayoutAttributes::MessageWithLine(const std::string& cause) const {
    return base::Format("%s:%d: <%s>: %s", file_.name, file_.LineOf(node_), node_.name(), cause);
}
void LayoutAttributes::Fail(const std::string& cause) const {
    throw std::runtime_error(MessageWithLine(cause));
}
void LayoutAttributes::Warn(const std::string& cause) const { printFlaw("%s", MessageWithLine(cause)); }

void LayoutAttributes::CheckAllUsed(const LayoutFile* shared) const {
    for (pugi::xml_attribute attribute : node_.attributes())
        if (std::ranges::find(used_, attribute) == used_.end() &&
            !(shared && shared->parameters.contains(attribute.name())))
            Warn(base::Format("there is no attribute %s here", attribute.name()));
}

bool LayoutAttributes::IsPlacedByUser(std::string_view name) const {
    for (const auto& direction : places)
        if (std::find(direction.begin(), direction.end(), name) != direction.end())
            return std::any_of(direction.begin(), direction.end(), [this](std::string_view other) {
                return user_->node_.attribute(other.data()) ||
                       (user_->isRoot_ && user_->user_ && user_->IsPlacedByUser(other));
            });
    return false;
}

std::optional<std::string> LayoutAttributes::Find(const char* name) {
    const pugi::xml_attribute attribute = node_.attribute(name);
    if (attribute) used_.push_back(attribute);
    const bool isFileOfUser = user_ && user_->Kind() == "Use" && std::string_view(name) == "file";
    if (isRoot_ && user_ && !isFileOfUser) {
        if (auto given = user_->Find(name)) return given;
        if (IsPlacedByUser(name)) return std::nullopt;
    }
    return attribute ? std::optional(FillPlaceholders(attribute.value())) : std::nullopt;
}

std::string LayoutAttributes::FillPlaceholders(std::string text) {
    size_t open = text.find('{');
    if (open == std::string::npos) return text;
    std::string out;
    size_t at = 0;
    for (; open != std::string::npos; open = text.find('{', at)) {
        size_t end = open + 1;
        while (end < text.size() && std::isalnum(static_cast<unsigned char>(text[end]))) ++end;
        size_t close = end < text.size() && text[end] == ':' ? text.find('}', end) : end;
        bool isName =
            std::isalpha(static_cast<unsigned char>(text[open + 1])) && (open == 0 || text[open - 1] != '$');
        out.append(text, at, open - at);
        at = open + 1;
        if (isName && close < text.size() && text[close] == '}') {  // "{1}" belongs to the text itself
            std::string name = text.substr(open + 1, end - open - 1);
            std::string otherwise = close > end ? text.substr(end + 1, close - end - 1) : std::string();
            out += user_ ? user_->Text(name.c_str(), otherwise) : otherwise;
            at = close + 1;
        } else {
            out += '{';
        }
    }
    return out.append(text, at);
}

std::string LayoutAttributes::Content() {
    if (isRoot_ && user_)
        if (std::string given = user_->Content(); !given.empty()) return given;
    return FillPlaceholders(node_.text().get());
}

std::string LayoutAttributes::TranslatedText(const char* name) {
    std::string text = Text(name);
    const auto& hook = TheLayoutHooks().text;
    return hook && !text.empty() ? hook(text) : text;
}
std::string LayoutAttributes::TranslatedContent() {
    if (Find("text")) return TranslatedText("text");
    std::string text = Content();
    const auto& hook = TheLayoutHooks().text;
    return hook && !text.empty() ? hook(text) : text;
}

int LayoutAttributes::ChoiceIndex(const char* name, std::initializer_list<const char*> words) {
    auto text = Find(name);
    if (!text) return 0;
    auto found = std::find(words.begin(), words.end(), *text);
    if (found != words.end()) return static_cast<int>(found - words.begin());
    std::string all;
    for (const char* word : words) all += (all.empty() ? "" : ", ") + std::string(word);
    Warn(base::Format("%s must be one of %s", name, all));
    return 0;
}

std::vector<float> LayoutAttributes::Numbers(const char* name) {
    std::vector<float> numbers;
    std::string text = Text(name);
    const char* at = text.c_str();
    while (*at) {
        char* end = nullptr;
        numbers.push_back(std::strtof(at, &end));
        if (end == at || !std::isfinite(numbers.back())) {
            Warn(base::Format("%s=\"%s\" isn't a number", name, text));
            return {};
        }
        at = end;
        while (*at == ' ' || *at == ',') ++at;
    }
    return numbers;
}

float LayoutAttributes::Number(const char* name, float fallback) {
    auto numbers = Numbers(name);
    if (numbers.size() > 1) Warn(base::Format("%s takes one number", name));
    return numbers.empty() ? fallback : numbers[0];
}

bool LayoutAttributes::Flag(const char* name, bool fallback) {
    auto text = Find(name);
    if (!text) return fallback;
    if (*text == "true" || *text == "false") return *text == "true";
    Warn(base::Format("%s must be true or false", name));
    return fallback;
}

std::optional<Length> LayoutAttributes::FindLength(const char* name) {
    auto text = Find(name);
    if (!text) return std::nullopt;
    if (const auto length = ReadLength(text->c_str())) return length;
    Warn(base::Format("%s=\"%s\" isn't a length", name, *text));
    return std::nullopt;
}

std::optional<Color> LayoutAttributes::FindColor(const char* name) {
    auto text = Find(name);
    if (!text || text->empty()) return std::nullopt;
    if (auto color = ReadColor(*text)) return color;
    Warn(base::Format("%s=\"%s\" isn't a colour: write #rrggbb, #rrggbbaa or a name of the palette", name,
                      *text));
    return std::nullopt;
}

std::optional<Slice> LayoutAttributes::FindSlice(const char* name) {
    auto n = Numbers(name);
    if (n.empty()) return std::nullopt;
    Slice slice;
    if (n.size() == 1) {
        slice = Slice(n[0]);
    } else if (n.size() == 2) {
        slice = Slice(n[0], n[1]);
    } else if (n.size() == 4) {
        slice.left = n[0];
        slice.right = n[1];
        slice.top = n[2];
        slice.bottom = n[3];
    } else {
        Warn(base::Format("%s takes one, two or four numbers", name));
        return std::nullopt;
    }
    return slice;
}

}  // namespace engine
