#include "app/controls/readable.h"

#include <cmath>

#include "app/controls/layoutlook.h"

using namespace engine;

namespace {

constexpr float readable = 16;

struct OwnFontSize {
    int size = 0;
};
struct OwnScale {
    std::optional<Vec2> scale;
};

}  // namespace

float ScaleOnScreen(const Node& node) {
    float scale = 1;
    for (const Node* at = &node; at; at = at->Parent())
        scale *= std::sqrt(std::abs(at->ScaleX() * at->ScaleY()));
    return scale;
}

void KeepReadable(Text& text) {
    int& own = text.Attach<OwnFontSize>().size;
    if (own == 0) own = text.FontSize();
    const float scale = std::max(0.1f, ScaleOnScreen(text));
    text.SetFontSize(std::max(own, static_cast<int>(std::ceil(readable / scale))));
}

void KeepReadable(Node& mark, float letters) {
    if (!IsOnSmallCard(mark)) return;
    auto& own = mark.Attach<OwnScale>().scale;
    if (!own) own = Vec2{mark.ScaleX(), mark.ScaleY()};
    mark.SetScale(own->x, own->y);
    const float grown = std::max(1.f, readable / letters / std::max(0.1f, ScaleOnScreen(mark)));
    mark.SetScale(own->x * grown, own->y * grown);
}
