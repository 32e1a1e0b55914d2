#include "engine/clipping.h"

#include "engine/renderer.h"

namespace engine {

void ClippingNode::Visit(Renderer& renderer) {
    if (!IsVisible() || Children().empty()) return;
    if (!stencil_) return Node::Visit(renderer);
    renderer.PushStencil([&] {
        renderer.state.transform = renderer.state.transform * ToParentTransform();
        stencil_->Visit(renderer);
    });
    Node::Visit(renderer);
    renderer.PopStencil();
}

void ClippingNode::CopyFrom(const Node& other) {
    Node::CopyFrom(other);
    const auto& clipper = static_cast<const ClippingNode&>(other);
    stencil_ = clipper.stencil_ ? clipper.stencil_->Clone() : nullptr;
}

}  // namespace engine
