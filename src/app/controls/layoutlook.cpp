#include "app/controls/layoutlook.h"

#include "app/controls/rowplaces.h"
#include "app/controls/tableviewutil.h"
#include "engine/engine.h"
#include "engine/placement.h"
#include "engine/standin.h"

using engine::Node;
using engine::Size;

namespace {

bool HoldsOthers(const Node& node, const std::vector<Node*>& parts) {
    if (std::ranges::find(parts, &node) != parts.end()) return false;
    return !node.StoredName().empty() || std::ranges::any_of(node.Children(), [&](const auto& child) {
        return HoldsOthers(*child, parts);
    });
}

}  // namespace

static bool HasMark(const Node& node, std::string_view mark) {
    std::istringstream pieces(node.Property());
    for (std::string piece; std::getline(pieces, piece, ',');) {
        std::erase(piece, ' ');
        if (piece == mark) return true;
    }
    return false;
}

bool IsNewLook(const Node& node) { return HasMark(node, "new"); }
float CardScale(const Node& layout, float small, float artists) {
    return HasMark(layout, "small") ? small : artists;
}

Size CellSize(const Node& area, Size plain, Size newer) {
    return getCustomCellSize(area, IsNewLook(area) ? newer : plain);
}

Node& AreaIn(const Maybe<Node>& own, Node& other, Size size) {
    if (own) {
        if (size.width > 0) GiveSize(*own, size);  // else it is a point
        return *own;
    }
    const auto area = engine::New<Node>();
    area->SetSize(size);
    other.AddChild(area);
    area->Place({.centerX = engine::Length{}, .centerY = engine::Length{}});
    return *area;
}

static Size RoomAround(const Node& area) {
    const Node* around = area.Parent();
    while (around && (around->GetSize().width <= 0 || around->GetSize().height <= 0))
        around = around->Parent();
    const Size whole = around ? around->GetSize() : engine::TheEngine().VisibleSize();
    const engine::Vec2 place =
        around ? PlaceIn(*around, area) : engine::Vec2{whole.width / 2, whole.height / 2};
    const auto reach = [](float place, float length, float anchor) {
        const float before = anchor > 0 ? place / anchor : length,
                    after = anchor < 1 ? (length - place) / (1 - anchor) : length;
        return std::max(0.f, std::min(before, after));
    };
    return {reach(place.x, whole.width, area.Anchor().x), reach(place.y, whole.height, area.Anchor().y)};
}

void GiveSize(Node& area, Size size) {
    if (area.GetSize().width > 0 && area.GetSize().height > 0) return;
    area.SetSize(size.width > 0 ? size : RoomAround(area));
}

void ShowWithPlate(const std::vector<Node*>& parts, bool shown) {
    for (Node* part : parts) {
        Node* plate = part;
        for (Node* above = part->Parent(); above; above = above->Parent()) {
            const bool isWhole = above->Attached<engine::LayoutOrigin>() || dynamic_cast<ViewBase*>(above);
            if (isWhole || HoldsOthers(*above, parts)) break;
            plate = above;
        }
        plate->SetVisible(shown);
    }
}

engine::Vec2 PlaceOfView(Size area, const Node& view, bool centres) {
    const auto* made = dynamic_cast<const ViewBase*>(&view);
    const Node* root = made ? made->getResourceNode() : nullptr;
    engine::Rect box = root ? root->Box() : engine::Rect();
    const bool isSized = box.width > 0;
    if (root && !isSized)
        for (const auto& child : root->Children())
            if (child->IsVisible()) box = box.width > 0 ? box.Union(child->Box()) : child->Box();
    const auto place = [&](float room, float from, float length) {
        if (from < -length / 4 || (centres && length <= 0)) return room / 2;
        return centres && isSized ? (room - length) / 2 : 0;
    };
    return {place(area.width, box.x, box.width), place(area.height, box.y, box.height)};
}

void PutInto(Node& area, const engine::NodePtr& view) {
    area.AddChild(view);
    if (IsPlacedByParent(*view)) return;
    const engine::Vec2 share = PlaceOfView({1, 1}, *view);
    engine::Placement middle;
    if (share.x > 0) middle.centerX = engine::Length{};
    if (share.y > 0) middle.centerY = engine::Length{};
    view->SetPosition(0, 0);
    view->Place(middle);
}

engine::Vec2 PlaceIn(const Node& area, const Node& node) {
    const Node* around = node.Parent();
    return !around || around == &area ? node.Position() : area.ToLocal(around->ToWorld(node.Position()));
}

engine::Vec2 StepBetween(const Node& from, const Node& to) {
    return (from.Parent() ? PlaceIn(*from.Parent(), to) : to.Position()) - from.Position();
}
