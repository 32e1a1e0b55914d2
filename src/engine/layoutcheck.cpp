#include "engine/layoutcheck.h"

#include "base/format.h"
#include "engine/button.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/image.h"
#include "engine/text.h"

namespace engine {
namespace {

constexpr float tolerance = 3;  // glyphs hardly ever fill their line
constexpr float readable = 16;  // units on the screen
constexpr float growing = 5;    // what is smaller has only begun to come

struct ShownText {
    const Text* text;
    Rect box;
};

// The part of a text's box that holds letters.
Rect Letters(const Text& text) {
    const float width = text.GetSize().width, free = std::max(0.f, width - text.TextSize().width);
    const float before = text.GetAlign() == Text::Align::Left ? 0 : text.GetAlign() == Text::Align::Center ? free / 2 : free;
    Rect box = text.ToWorldTransform() * Rect{before, 0, width - free, text.GetSize().height};
    float height = box.height * 0.15f;
    return {box.x, box.y + height, box.width, box.height - 2 * height};
}

bool Leaves(const Rect& box, const Rect& frame) {
    return box.x < frame.x - tolerance || box.Right() > frame.Right() + tolerance ||
           box.y < frame.y - tolerance || box.Top() > frame.Top() + tolerance;
}

bool Overlap(const Rect& a, const Rect& b) {
    return std::min(a.Right(), b.Right()) - std::max(a.x, b.x) > tolerance &&
           std::min(a.Top(), b.Top()) - std::max(a.y, b.y) > tolerance;
}

// Whole grounds may go there.
bool IsCovered(const Rect& box) {
    const float covered = TheDevice().cutout, width = TheEngine().VisibleSize().width;
    const bool isShown = box.Right() > 0 && box.x < width;
    return covered > 0 && isShown && box.width < width / 2 &&
           (box.x < covered - tolerance || box.Right() > width - covered + tolerance);
}

std::string Named(const Text& text) {
    std::string words = text.GetText().substr(0, 60);
    return text.StoredName().empty() ? "\"" + words + "\"" : text.StoredName() + " \"" + words + "\"";
}

// `frame`: the nearest picture or cut around the node; null where there is none.
void Walk(const Node& node, const Node* frame, const Rect& visible, std::vector<ShownText>& texts,
          std::vector<std::string>& faults) {
    if (!node.IsVisible() || node.Opacity() == 0) return;
    if (auto* text = dynamic_cast<const Text*>(&node); text && !text->GetText().empty()) {
        Rect box = Letters(*text);
        if (!box.Intersects(visible)) return;  // scrolled away
        if (frame) {
            Rect around =
                frame->ToWorldTransform() * Rect{0, 0, frame->GetSize().width, frame->GetSize().height};
            // A caption that stands beside its picture does so on purpose.
            if (!frame->ClipsTouches() && Leaves(box, around) && around.Contains({box.x + box.width / 2, box.y + box.height / 2}))
                faults.push_back(Named(*text) + " leaves its panel");
        }
        Size screen = TheEngine().VisibleSize();
        if (!(frame && frame->ClipsTouches()) && Leaves(box, {0, 0, screen.width, screen.height}))
            faults.push_back(Named(*text) + " leaves the screen");
        if (IsCovered(box.Intersection(visible))) faults.push_back(Named(*text) + " lies under the cut-out");
        Affine shown = text->ToWorldTransform();
        float size = static_cast<float>(text->ShownFontSize()) *
                     std::sqrt(std::abs(shown.a * shown.d - shown.b * shown.c));
        if (size < readable - 0.1f && size > growing) faults.push_back(base::Format("%s is small: %.0f", Named(*text), size));
        texts.push_back({text, box});
    }
    auto* image = dynamic_cast<const Image*>(&node);
    if (dynamic_cast<const Button*>(&node)) {
        Rect own = node.ToWorldTransform() * Rect{0, 0, node.GetSize().width, node.GetSize().height};
        if (IsCovered(own.Intersection(visible))) faults.push_back(node.StoredName() + " lies under the cut-out");
        for (const ShownText& shown : texts)
            if (Overlap(own, shown.box) && Leaves(shown.box, own))
                faults.push_back(Named(*shown.text) + " goes under " + node.StoredName());
    }
    if ((image && image->GetPicture()) ||
        dynamic_cast<const ColorLayer*>(&node)) {  // hides what was drawn before
        Rect own = node.ToWorldTransform() * Rect{0, 0, node.GetSize().width, node.GetSize().height};
        std::erase_if(texts, [&](const ShownText& shown) { return !Leaves(shown.box, own); });
    }
    if (node.ClipsTouches() || (image && image->GetPicture())) frame = &node;
    Rect inside = visible;
    if (node.ClipsTouches())
        inside = node.ToWorldTransform() * Rect{0, 0, node.GetSize().width, node.GetSize().height};
    for (const NodePtr& child : node.Children()) Walk(*child, frame, inside, texts, faults);
}

}  // namespace

std::vector<std::string> LayoutFaults(const Node& root) {
    std::vector<ShownText> texts;
    std::vector<std::string> faults;
    Size screen = TheEngine().VisibleSize();
    Walk(root, nullptr, {0, 0, screen.width, screen.height}, texts, faults);
    for (size_t i = 0; i < texts.size(); ++i)
        for (size_t k = i + 1; k < texts.size(); ++k)
            if (Overlap(texts[i].box, texts[k].box))
                faults.push_back(Named(*texts[i].text) + " lies on " + Named(*texts[k].text));
    return faults;
}

}  // namespace engine
