#pragma once
#include "engine/node.h"

namespace engine {

// Shows its children only where its stencil (any node) draws something. The stencil is placed in this node's
// space but isn't its child. For a rectangle, a Panel with SetClipping is cheaper.
class ClippingNode : public Node {
  public:
    // null: nothing is clipped.
    explicit ClippingNode(NodePtr stencil = nullptr) : stencil_(std::move(stencil)) {}
    void Visit(Renderer& renderer) override;

  protected:
    NodePtr MakeEmptyCopy() const override { return New<ClippingNode>(); }
    void CopyFrom(const Node& other) override;

  private:
    NodePtr stencil_;
};

}  // namespace engine
