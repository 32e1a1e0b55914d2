#include "engine/canvas.h"

#include "engine/engine.h"
#include "engine/rendertexture.h"

namespace engine {
namespace {

constexpr float sharpness = 2;       // texture pixels per screen pixel, in each direction
constexpr float largestSide = 4096;  // texture size that every device can draw into

}  // namespace

Canvas::Canvas() : shown_(New<Image>()) {
    SetAnchor({0, 0});
    shown_->SetAnchor({0, 0});
}
Canvas::~Canvas() = default;

// The bounding box of the visible children, in this node's space.
Rect Canvas::ChildrenBox() const {
    Rect all;
    for (const NodePtr& child : Children()) {
        Rect box = child->IsVisible() ? child->WorldBox() : Rect();
        if (box.width > 0 && box.height > 0) all = all.width > 0 ? all.Union(box) : box;
    }
    return ToWorldTransform().Inverse() * all;
}

void Canvas::Visit(Renderer& renderer) {
    Rect box = ChildrenBox();
    if (!IsVisible() || box.width <= 0 || box.height <= 0) return;
    Size space{std::ceil(box.width + 1), std::ceil(box.height + 1)};
    if (!texture_ || space.width > texture_->Space().width || space.height > texture_->Space().height) {
        if (texture_)
            space = {std::max(space.width, texture_->Space().width),
                     std::max(space.height, texture_->Space().height)};
        float density = sharpness * TheEngine().ScreenPixels().width / TheEngine().VisibleSize().width;
        texture_ = std::make_unique<RenderTexture>(
            space, std::min(density, largestSide / std::max(space.width, space.height)));
        shown_->SetPicture(texture_->GetPicture());
    }
    texture_->Draw([&](Renderer& inner) {
        inner.state.transform = Affine{1, 0, 0, 1, -box.x, -box.y};
        for (const NodePtr& child : Children()) child->Visit(inner);
    });
    renderer.Resume();

    Renderer::State former = renderer.state;
    renderer.state.transform = former.transform * ToParentTransform();
    shown_->SetPosition(box.x, box.y);
    shown_->SetOpacity(Opacity());
    shown_->SetTint(Tint());
    shown_->SetProgram(GetProgram());
    shown_->Visit(renderer);
    renderer.state = former;
}

}  // namespace engine
