#include "engine/placement.h"

#include "engine/node.h"

namespace engine {
namespace {

struct Axis {
    float position, size;
};

// The box's lower edge and size along one direction; scale may mirror or grow it.
std::optional<Axis> Find(const std::optional<Length>& low, const std::optional<Length>& high, const std::optional<Length>& middle,
                         const std::optional<Length>& length, float size, float scale, float parent) {
    float shown = std::max(0.001f, std::abs(scale));
    if (length) size = length->Of(parent) / shown;
    if (low && high) size = (parent - low->Of(parent) - high->Of(parent)) / shown;
    float extent = size * shown;
    if (low) return Axis{low->Of(parent), size};
    if (high) return Axis{parent - high->Of(parent) - extent, size};
    if (middle) return Axis{parent / 2 + middle->Of(parent) - extent / 2, size};
    return std::nullopt;
}

}  // namespace

void Placement::Apply(Node& node, const Node& around) const {
    base::Size size = node.GetSize(), parent = around.GetSize();
    std::optional<Length> left = this->left, right = this->right;
    auto* edges = around.Attached<SafeEdges>();
    bool isGround = left && right && left->Of(parent.width) <= 0 && right->Of(parent.width) <= 0;
    if (edges && !isGround)
        for (auto* edge : {&left, &right})
            if (*edge) (*edge)->units += edges->inset;
    const bool passesOn =
        edges && isGround && typeid(node) == typeid(Node) && std::exchange(node.Attach<SafeEdges>().inset, edges->inset) != edges->inset;
    if (width && !left && !right && !centerX) size.width = width->Of(parent.width);
    if (height && !top && !bottom && !centerY) size.height = height->Of(parent.height);
    auto x = Find(left, right, centerX, width, size.width, node.ScaleX(), parent.width);
    auto y = Find(bottom, top, centerY, height, size.height, node.ScaleY(), parent.height);
    if (x) size.width = x->size;
    if (y) size.height = y->size;
    node.SetSize(size);
    if (base::Size own = node.GetSize(); !(own == size)) {  // a text finds its height when its width is given
        if (x && own.width != size.width) x = Find(left, right, centerX, std::nullopt, own.width, node.ScaleX(), parent.width);
        if (y && own.height != size.height) y = Find(bottom, top, centerY, std::nullopt, own.height, node.ScaleY(), parent.height);
    }
    base::Vec2 position = node.Position(), anchor = node.Anchor();
    // A mirrored box grows from its anchor the other way.
    auto place = [](const Axis& axis, float scale, float anchor) {
        return axis.position + axis.size * std::abs(scale) * (scale < 0 ? 1 - anchor : anchor);
    };
    if (x) position.x = place(*x, node.ScaleX(), anchor.x);
    if (y) position.y = place(*y, node.ScaleY(), anchor.y);
    node.SetPosition(position);
    if (passesOn) node.Arrange();
}

}  // namespace engine
