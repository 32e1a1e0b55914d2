#pragma once
#include "engine/node.h"

namespace engine {

// Shows its children only where its stencil, any node, is drawn. The stencil stands in this node's space and isn't its child.
// For a plain box a Panel with SetClipping is cheaper.
class ClippingNode : public Node {
  public:
    explicit ClippingNode(NodePtr stencil = nullptr) : stencil_(std::move(stencil)) {}  // none: everything shows
    void Visit(Renderer& renderer) override;

  protected:
    NodePtr Blank() const override { return New<ClippingNode>(); }
    void CopyFrom(const Node& other) override;

  private:
    NodePtr stencil_;
};

}  // namespace engine
