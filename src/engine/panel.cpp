#include "engine/panel.h"

namespace engine {

void Panel::SetBackColor(Color color) { backColor_ = color; }

void Panel::Visit(Renderer& renderer) {
    if (!clips_ || !IsVisible()) return Image::Visit(renderer);
    Affine former = renderer.state.transform;
    renderer.state.transform = former * ToParentTransform();
    renderer.PushClip({0, 0, GetSize().width, GetSize().height});
    renderer.state.transform = former;
    Image::Visit(renderer);
    renderer.PopClip();
}

void Panel::Draw(Renderer& renderer) {
    if (backColor_.a)
        renderer.DrawQuad(nullptr, {0, 0, GetSize().width, GetSize().height}, {0, 0, 1, 1}, backColor_);
    Image::Draw(renderer);
}

void Panel::CopyFrom(const Node& other) {
    Image::CopyFrom(other);
    const auto& panel = static_cast<const Panel&>(other);
    backColor_ = panel.backColor_;
    clips_ = panel.clips_;
}

}  // namespace engine
