#include "engine/placement.h"

#include <set>

#include "engine/device.h"
#include "engine/engine.h"
#include "engine/grid.h"

namespace engine {
namespace {

struct Axis {
    float position, size;
};

// The position of the box's lower edge and its size along one axis. `scale` may mirror or enlarge the box.
std::optional<Axis> Find(const std::optional<Length>& low, const std::optional<Length>& high,
                         const std::optional<Length>& middle, const std::optional<Length>& length, float size,
                         float scale, float parent) {
    float shown = std::max(0.001f, std::abs(scale));
    if (length) size = length->ResolveFor(parent) / shown;
    if (low && high) size = (parent - low->ResolveFor(parent) - high->ResolveFor(parent)) / shown;
    float extent = size * shown;
    if (low) return Axis{low->ResolveFor(parent), size};
    if (high) return Axis{parent - high->ResolveFor(parent) - extent, size};
    if (middle) return Axis{parent / 2 + middle->ResolveFor(parent) - extent / 2, size};
    return std::nullopt;
}

}  // namespace

bool Placement::SpansWidth(Size parent) const {
    return left && right && left->ResolveFor(parent.width) <= 0 && right->ResolveFor(parent.width) <= 0;
}

void Placement::Apply(Node& node, const Node& around) const {
    base::Size size = node.GetSize(), parent = around.GetSize();
    std::optional<Length> left = this->left, right = this->right;
    auto* edges = around.Attached<SafeEdges>();
    const bool spansWidth = SpansWidth(parent);
    if (edges && !spansWidth)
        for (auto* edge : {&left, &right})
            if (*edge) (*edge)->units += edges->inset;
    const bool passesOn = edges && spansWidth && typeid(node) == typeid(Node) &&
                          std::exchange(node.Attach<SafeEdges>().inset, edges->inset) != edges->inset;
    if (width && !left && !right && !centerX) size.width = width->ResolveFor(parent.width);
    if (height && !top && !bottom && !centerY) size.height = height->ResolveFor(parent.height);
    auto x = Find(left, right, centerX, width, size.width, node.ScaleX(), parent.width);
    auto y = Find(bottom, top, centerY, height, size.height, node.ScaleY(), parent.height);
    if (x) size.width = x->size;
    if (y) size.height = y->size;
    node.SetSize(size);
    if (base::Size own = node.GetSize(); !(own == size)) {  // a text computes its height from its width
        if (x && own.width != size.width)
            x = Find(left, right, centerX, std::nullopt, own.width, node.ScaleX(), parent.width);
        if (y && own.height != size.height)
            y = Find(bottom, top, centerY, std::nullopt, own.height, node.ScaleY(), parent.height);
    }
    base::Vec2 position = node.Position(), anchor = node.Anchor();
    // A mirrored box extends from its anchor in the other direction.
    auto place = [](const Axis& axis, float scale, float anchor) {
        return axis.position + axis.size * std::abs(scale) * (scale < 0 ? 1 - anchor : anchor);
    };
    if (x) position.x = place(*x, node.ScaleX(), anchor.x);
    if (y) position.y = place(*y, node.ScaleY(), anchor.y);
    node.SetPosition(position);
    if (passesOn) node.ApplyPlacements();
}

namespace {

// Whether SafeEdges keeps the node clear of the cutout already. SafeEdges only moves direct children of the
// node to which it is attached, so the placement of the child that contains this node decides.
bool IsClearOfCutout(const Node& node) {
    const Node* part = &node;
    while (part->Parent() && !part->Parent()->Attached<SafeEdges>()) part = part->Parent();
    const auto* rule = part->Attached<Placement>();
    return part->Parent() && rule && !rule->SpansWidth(part->Parent()->GetSize()) &&
           (rule->left || rule->right);
}

void ShiftNode(Node& node, float way) {
    const Node& around = *node.Parent();
    way = around.ToLocal(around.ToWorld({}) + Vec2{way, 0}).x;
    const auto* placed = node.Attached<Placement>();
    if (!placed || !placed->PlacesX()) return node.SetPosition(node.Position() + Vec2{way, 0});
    Placement rule = *placed;
    if (rule.left) rule.left->units += way;
    if (rule.right) rule.right->units -= way;
    if (rule.centerX) rule.centerX->units += way;
    node.Place(rule);
}

}  // namespace

void MoveOutOfCutout(const std::vector<NodePtr>& parts, ScreenEdge edge) {
    const float cutout = TheDevice().cutout;
    if (cutout <= 0) return;
    std::set<const Node*> moved;
    for (const NodePtr& part : parts) {
        Node* node = part.get();
        while (node && dynamic_cast<Grid*>(node->Parent())) node = node->Parent();
        const Node* above = node;
        while (above && !moved.contains(above)) above = above->Parent();
        if (!node || above || IsClearOfCutout(*node)) continue;
        moved.insert(node);
        ShiftNode(*node, edge == ScreenEdge::Left ? cutout : -cutout);
    }
}

void GrowToScreen(Node& ground) {
    struct Growth {
        std::shared_ptr<void> screen;  // subscription to changes of its size
    };
    const auto grow = [&ground] {
        const Size screen = TheEngine().VisibleSize(), own = ground.GetSize();
        ground.SetScale(std::max({1.f, screen.width / own.width, screen.height / own.height}));
    };
    grow();
    ground.Attach<Growth>().screen = TheEngine().OnScreenChange(grow);
}

}  // namespace engine
