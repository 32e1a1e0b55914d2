#include "engine/layoutcheck.h"

#include <algorithm>
#include <optional>

#include "base/format.h"
#include "engine/button.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/image.h"
#include "engine/text.h"

namespace engine {
namespace {

constexpr float tolerance = 3;  // units; glyphs hardly ever fill their line
constexpr float readable = 16;  // smallest font size, in units on the screen
constexpr float smallPlate = 60;  // width of a picture that holds a number or an icon
constexpr float growing = 5;    // smaller texts have only begun to grow in an animation

struct ShownText {
    const Text* text;
    Rect box;
};

// The part of a text's box that its letters fill.
Rect VisibleTextBox(const Text& text) {
    const float width = text.GetSize().width, free = std::max(0.f, width - text.TextSize().width);
    const float before = text.GetAlign() == Text::Align::Left     ? 0
                         : text.GetAlign() == Text::Align::Center ? free / 2
                                                                  : free;
    Rect box = text.ToWorldTransform() * Rect{before, 0, width - free, text.GetSize().height};
    float height = box.height * 0.15f;
    return {box.x, box.y + height, box.width, box.height - 2 * height};
}

bool ExtendsBeyond(const Rect& box, const Rect& frame) {
    return box.x < frame.x - tolerance || box.Right() > frame.Right() + tolerance ||
           box.y < frame.y - tolerance || box.Top() > frame.Top() + tolerance;
}

bool Overlap(const Rect& a, const Rect& b) {
    return std::min(a.Right(), b.Right()) - std::max(a.x, b.x) > tolerance &&
           std::min(a.Top(), b.Top()) - std::max(a.y, b.y) > tolerance;
}

// Whether the device's cutout covers a part of the box. Boxes from half the screen's width on are
// backgrounds, which may lie there.
bool IsUnderCutout(const Rect& box) {
    const float covered = TheDevice().cutout, width = TheEngine().VisibleSize().width;
    const bool isShown = box.Right() > 0 && box.x < width;
    return covered > 0 && isShown && box.width < width / 2 &&
           (box.x < covered - tolerance || box.Right() > width - covered + tolerance);
}

std::string DescribeText(const Text& text) {
    std::string words = text.GetText().substr(0, 60);
    return text.StoredName().empty() ? "\"" + words + "\"" : text.StoredName() + " \"" + words + "\"";
}

bool IsWordLetter(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

// Whether a word comes from code: "equipType_2", "romannum1" and "heroExp" are names of texts,
// "nil" is a missing value.
bool IsCodeWord(std::string_view word) {
    for (std::string_view said : {"nil", "null", "nan", "undefined"})
        if (word == said) return true;
    // A word that ends with more digits is a player's name with an amount.
    constexpr size_t shortest = 4, digits = 2;
    const auto isLower = [](char c) { return c >= 'a' && c <= 'z'; };
    const size_t lower = static_cast<size_t>(std::ranges::find_if_not(word, isLower) - word.begin());
    const std::string_view rest = word.substr(lower);
    if (lower >= shortest && !rest.empty() && rest.size() <= digits &&
        std::ranges::all_of(rest, [](char c) { return c >= '0' && c <= '9'; }))
        return true;
    return (lower > 1 && rest.size() > 1 && rest[0] >= 'A' && rest[0] <= 'Z') ||
           (word.size() >= shortest && word.find('_', 1) < word.size() - 1);
}

// The first part of a text that isn't meant for players: an unfilled placeholder, markup, a format, or a name
// from the code. Text written by players may contain such parts, too.
std::optional<std::string> FindCodeFragment(std::string_view text) {
    const auto wordAt = [text](size_t at) {
        return text.substr(
            at, static_cast<size_t>(std::find_if_not(text.begin() + static_cast<std::ptrdiff_t>(at),
                                                     text.end(), IsWordLetter) -
                                    text.begin()) -
                    at);
    };
    for (size_t at = 0; at < text.size(); ++at) {
        const char next = at + 1 < text.size() ? text[at + 1] : ' ';
        if (IsWordLetter(text[at])) {
            const std::string_view word = wordAt(at), rest = text.substr(at + word.size());
            const bool isAmount =
                rest.size() > 1 && rest[0] == ',' && std::isdigit(static_cast<unsigned char>(rest[1]));
            if (!isAmount && IsCodeWord(word)) return std::string(word);
            at += word.size() - 1;
        } else if (text[at] == '{') {
            const std::string_view place = wordAt(at + 1);
            if (text.substr(at + 1 + place.size()).starts_with('}')) return "{" + std::string(place) + "}";
        } else if (text[at] == '<') {
            const std::string_view name = wordAt(next == '/' ? at + 2 : at + 1);
            if (name == "font" || name == "image" || name == "br" || name == "lang")
                return "<" + std::string(name);
        } else if (text[at] == '%') {
            const size_t kind = text.find_first_not_of(".0123456789", at + 1);
            if (kind < text.size() && (text[kind] == 'd' || text[kind] == 's' || text[kind] == 'f') &&
                wordAt(kind).size() == 1)
                return std::string(text.substr(at, kind + 1 - at));
        }
    }
    return {};
}

void FindCodeFragments(const Node& node, std::vector<std::string>& faults) {
    if (!node.IsVisible() || node.Opacity() == 0) return;
    if (auto* text = dynamic_cast<const Text*>(&node))
        if (const auto unmeant = FindCodeFragment(text->GetText()))
            faults.push_back(DescribeText(*text) + " shows " + *unmeant);
    for (const NodePtr& child : node.Children()) FindCodeFragments(*child, faults);
}

// Adds the visible texts of a node and its descendants to `texts`, and what is wrong to `faults`. `frame` is
// the nearest picture or clipping node around the node, or null.
void CheckTexts(const Node& node, const Node* frame, const Rect& visible, std::vector<ShownText>& texts,
                std::vector<std::string>& faults) {
    if (!node.IsVisible() || node.Opacity() == 0) return;
    if (auto* text = dynamic_cast<const Text*>(&node); text && !text->GetText().empty()) {
        Rect box = VisibleTextBox(*text);
        if (!box.Intersects(visible)) return;  // scrolled out of view
        if (frame) {
            Rect around =
                frame->ToWorldTransform() * Rect{0, 0, frame->GetSize().width, frame->GetSize().height};
            // A caption next to its picture is there on purpose.
            if (!frame->ClipsTouches() && around.Contains({box.x + box.width / 2, box.y + box.height / 2})) {
                if (ExtendsBeyond(box, around))
                    faults.push_back(DescribeText(*text) + " leaves its panel");
                else if (around.width > smallPlate &&
                         (box.x < around.x + tolerance || box.Right() > around.Right() - tolerance))
                    faults.push_back(DescribeText(*text) + " touches the edge of its panel");
            }
        }
        Size screen = TheEngine().VisibleSize();
        if (!(frame && frame->ClipsTouches()) && ExtendsBeyond(box, {0, 0, screen.width, screen.height}))
            faults.push_back(DescribeText(*text) + " leaves the screen");
        if (IsUnderCutout(box.Intersection(visible)))
            faults.push_back(DescribeText(*text) + " lies under the cut-out");
        Affine shown = text->ToWorldTransform();
        float size = static_cast<float>(text->ShownFontSize()) *
                     std::sqrt(std::abs(shown.a * shown.d - shown.b * shown.c));
        if (size < readable - 0.1f && size > growing)
            faults.push_back(base::Format("%s is small: %.0f", DescribeText(*text), size));
        texts.push_back({text, box});
    }
    auto* image = dynamic_cast<const Image*>(&node);
    if (dynamic_cast<const Button*>(&node)) {
        Rect own = node.ToWorldTransform() * Rect{0, 0, node.GetSize().width, node.GetSize().height};
        if (IsUnderCutout(own.Intersection(visible)))
            faults.push_back(node.StoredName() + " lies under the cut-out");
        for (const ShownText& shown : texts)
            if (Overlap(own, shown.box) && ExtendsBeyond(shown.box, own))
                faults.push_back(DescribeText(*shown.text) + " goes under " + node.StoredName());
    }
    // Hides what was drawn before.
    if ((image && image->GetPicture()) || dynamic_cast<const ColorLayer*>(&node)) {
        Rect own = node.ToWorldTransform() * Rect{0, 0, node.GetSize().width, node.GetSize().height};
        std::erase_if(texts, [&](const ShownText& shown) { return !ExtendsBeyond(shown.box, own); });
    }
    if (node.ClipsTouches() || (image && image->GetPicture())) frame = &node;
    Rect inside = visible;
    if (node.ClipsTouches())
        inside = node.ToWorldTransform() * Rect{0, 0, node.GetSize().width, node.GetSize().height};
    for (const NodePtr& child : node.Children()) CheckTexts(*child, frame, inside, texts, faults);
}

}  // namespace

std::vector<std::string> TextFaults(const Node& root) {
    std::vector<std::string> faults;
    FindCodeFragments(root, faults);
    return faults;
}

std::vector<std::string> LayoutFaults(const Node& root) {
    std::vector<ShownText> texts;
    std::vector<std::string> faults = TextFaults(root);
    Size screen = TheEngine().VisibleSize();
    CheckTexts(root, nullptr, {0, 0, screen.width, screen.height}, texts, faults);
    for (size_t i = 0; i < texts.size(); ++i)
        for (size_t k = i + 1; k < texts.size(); ++k)
            if (Overlap(texts[i].box, texts[k].box))
                faults.push_back(DescribeText(*texts[i].text) + " lies on " + DescribeText(*texts[k].text));
    return faults;
}

}  // namespace engine
