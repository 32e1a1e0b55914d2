#include "app/controls/measuredbox.h"

using namespace engine;

Rect BoxWithDescendants(const Node& node) {
    Size size = node.GetSize();
    Rect box{-node.Anchor().x * size.width, -node.Anchor().y * size.height, size.width, size.height};
    Vec2 origin{box.x, box.y};  // children are placed from the lower left corner
    for (const NodePtr& child : node.Children()) {
        Rect inner = BoxWithDescendants(*child);
        inner.x += child->Position().x + origin.x;
        inner.y += child->Position().y + origin.y;
        box = box.Union(inner);
    }
    return {box.x * node.ScaleX(), box.y * node.ScaleY(), box.width * node.ScaleX(),
            box.height * node.ScaleY()};
}

Size VisibleContentSize(const Node& node) {
    const Rect box = node.WorldBox();
    const Affine drawn = node.ToWorldTransform();
    return {box.width * std::abs(node.ScaleX() / drawn.a), box.height * std::abs(node.ScaleY() / drawn.d)};
}

Size LayoutSize(const Node& root) {
    if (root.GetSize().width > 0 && root.GetSize().height > 0) return root.GetSize();
    const Rect box = BoxWithDescendants(root);
    return {box.width, box.height};
}
