#include "app/controls/layoutlook.h"

#include <limits>

#include "app/controls/rowplaces.h"
#include "app/controls/tableviewutil.h"
#include "base/text.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/grid.h"
#include "engine/placement.h"
#include "engine/richtext.h"
#include "engine/scrollview.h"
#include "engine/standin.h"
#include "engine/text.h"

using engine::Node;
using engine::Size;

namespace {

bool HasOtherParts(const Node& node, const std::vector<Node*>& parts) {
    if (std::ranges::find(parts, &node) != parts.end()) return false;
    return !node.StoredName().empty() || std::ranges::any_of(node.Children(), [&](const auto& child) {
        return HasOtherParts(*child, parts);
    });
}

}  // namespace

static bool HasMark(const Node& node, std::string_view mark) {
    for (std::string& piece : base::Split(node.Property())) {
        std::erase(piece, ' ');
        if (piece == mark) return true;
    }
    return false;
}

bool UsesNewDesign(const Node& node) { return HasMark(node, "new"); }
bool IsOnSmallCard(const Node& part) {
    const Node* layout = &part;
    while (!layout->Attached<engine::LayoutOrigin>() && layout->Parent()) layout = layout->Parent();
    return HasMark(*layout, "small");
}
float ChooseCardScale(const Node& layout, float small, float artists) {
    return IsOnSmallCard(layout) ? small : artists;
}

Size ChooseCellSize(const Node& area, Size plain, Size newer) {
    return getCustomCellSize(area, UsesNewDesign(area) ? newer : plain);
}

Node& FindOrAddArea(const Maybe<Node>& own, Node& other, Size size) {
    if (own) {
        if (size.width > 0) EnsureSize(*own, size);  // otherwise, the area may stay a mere point
        return *own;
    }
    const auto area = engine::New<Node>();
    area->SetSize(size);
    other.AddChild(area);
    area->Place({.centerX = engine::Length{}, .centerY = engine::Length{}});
    return *area;
}

namespace {

// The free room for an area with a fixed position and anchor.
struct FreeRoom {
    engine::Vec2 place, anchor;
    Size size;

    // The length that the area may have without touching something that reaches from `from` to `to`.
    static float LengthBefore(float place, float anchor, float from, float to) {
        constexpr float endless = std::numeric_limits<float>::infinity();
        if (from >= place) return anchor < 1 ? (from - place) / (1 - anchor) : endless;
        if (to <= place) return anchor > 0 ? (place - to) / anchor : endless;
        return 0;
    }
    static float LengthWithin(float place, float anchor, float length) {
        return std::min(LengthBefore(place, anchor, -length, 0),
                        LengthBefore(place, anchor, length, 2 * length));
    }
    // Reduces the free height, so that the area ends before the other box. The width stays, because rows need
    // it. A box that would leave at most half of the height is ignored: it belongs to the area's own content,
    // like a note that says why a list is empty.
    void EndBefore(const engine::Rect& other) {
        constexpr float halfWay = 0.5f;
        const engine::Rect own{place.x - anchor.x * size.width, place.y - anchor.y * size.height, size.width,
                               size.height};
        const float height = LengthBefore(place.y, anchor.y, other.y, other.Top());
        if (own.Intersects(other) && height > size.height * halfWay) size.height = height;
    }
    void EndBeforeTexts(const Node& in, const Node& area, const Node& around) {
        for (const engine::NodePtr& child : in.Children()) {
            if (child.get() == &area || !child->IsVisible()) continue;
            const auto* widget = dynamic_cast<const engine::Widget*>(child.get());
            if (widget && (dynamic_cast<const engine::Button*>(widget) || !widget->ScriptText().empty())) {
                const Size other = child->GetSize();
                const engine::Vec2 from = around.ToLocal(child->ToWorld({})),
                                   to = around.ToLocal(child->ToWorld({other.width, other.height}));
                EndBefore({from.x, from.y, to.x - from.x, to.y - from.y});
            } else {
                EndBeforeTexts(*child, area, around);
            }
        }
    }
};

}  // namespace

static Size FreeSizeFor(const Node& area) {
    const Node* around = area.Parent();
    while (around && (around->GetSize().width <= 0 || around->GetSize().height <= 0))
        around = around->Parent();
    if (!around) return engine::TheEngine().VisibleSize();
    const Size whole = around->GetSize();
    FreeRoom room{PositionIn(*around, area), area.Anchor(), {}};
    room.size = {FreeRoom::LengthWithin(room.place.x, room.anchor.x, whole.width),
                 FreeRoom::LengthWithin(room.place.y, room.anchor.y, whole.height)};
    room.EndBeforeTexts(*around, area, *around);
    return room.size;
}

Size EnsureSize(Node& area, Size size) {
    if (area.GetSize().width <= 0 || area.GetSize().height <= 0)
        area.SetSize(size.width > 0 ? size : FreeSizeFor(area));
    return area.GetSize();
}

namespace {

// The width that is free for a text. A group that is hardly wider than a word is ignored, because it only
// holds texts together.
float FreeWidthFor(const Node& text) {
    constexpr float least = 150;
    const Node* column = nullptr;
    for (const Node* around = text.Parent(); around; around = around->Parent()) {
        const auto* scroll = dynamic_cast<const engine::ScrollView*>(around->Parent());
        const float whole = scroll ? scroll->GetSize().width : around->GetSize().width;
        if (dynamic_cast<const engine::Grid*>(around)) {
            column = around;  // only as wide as its texts, so it says nothing about the free width
            continue;
        }
        const auto* rule = column ? column->Attached<engine::Placement>() : nullptr;
        const float room = !column
                               ? FreeRoom::LengthWithin(PositionIn(*around, text).x, text.Anchor().x, whole)
                               : whole - (rule && rule->left ? rule->left->ResolveFor(whole) : 0);
        if (room >= least) return room;
    }
    return 0;
}

}  // namespace

void EnsureWrapWidth(Node& node, float width) {
    auto* text = dynamic_cast<engine::Text*>(&node);
    auto* rich = dynamic_cast<engine::RichText*>(&node);
    const float given = text   ? std::max(text->WrapWidth(), text->AreaWidth())
                        : rich ? rich->MaximumWidth()
                               : 1;
    if (given > 0) return;
    if (width <= 0) width = FreeWidthFor(node) / node.ScaleX();
    text ? text->SetWrapWidth(width) : rich->SetMaximumWidth(width);
}

void ShowWithBackground(const std::vector<Node*>& parts, bool shown) {
    for (Node* part : parts) {
        Node* plate = part;
        for (Node* above = part->Parent(); above; above = above->Parent()) {
            const bool isWhole = above->Attached<engine::LayoutOrigin>() || dynamic_cast<ViewBase*>(above);
            if (isWhole || HasOtherParts(*above, parts)) break;
            if (shown) plate->SetVisible(true);
            plate = above;
        }
        plate->SetVisible(shown);
    }
}

engine::Vec2 PositionForView(Size area, const Node& view, bool centres) {
    const auto* made = dynamic_cast<const ViewBase*>(&view);
    const Node* root = made ? made->getResourceNode() : nullptr;
    const Size size = view.GetSize();
    engine::Rect box = root   ? root->Box()
                       : made ? engine::Rect()
                              : engine::Rect{-view.Anchor().x * size.width, -view.Anchor().y * size.height,
                                             size.width, size.height};
    const bool isSized = box.width > 0;
    if (root && !isSized)
        for (const auto& child : root->Children())
            if (child->IsVisible()) box = box.width > 0 ? box.Union(child->Box()) : child->Box();
    const auto place = [&](float room, float from, float length) {
        if (length <= 0) return centres ? room / 2 : 0;
        const float before = -from / length, share = before > 0.75f ? 1 : before > 0.25f ? 0.5f : 0;
        return centres && isSized ? (room - length) / 2 + length * share : room * share;
    };
    return {place(area.width, box.x, box.width), place(area.height, box.y, box.height)};
}

void PutInto(Node& area, const engine::NodePtr& view) {
    area.AddChild(view);
    if (IsPlacedByParent(*view)) return;
    const engine::Vec2 share = PositionForView({1, 1}, *view);
    engine::Placement place;
    const auto keep = [](float at, auto& middle, auto& end) {
        if (at > 0) (at < 1 ? middle : end) = engine::Length{};
    };
    keep(share.x, place.centerX, place.right);
    keep(share.y, place.centerY, place.top);
    view->SetPosition(0, 0);
    view->Place(place);
}

Node& FindOrAddCenterNode(Node& area) {
    struct Middle {
        std::weak_ptr<Node> node;
    };
    if (area.GetSize().width <= 0 && area.GetSize().height <= 0) return area;
    if (dynamic_cast<engine::Grid*>(&area)) return area;  // a grid places its children itself
    auto& held = area.Attach<Middle>().node;
    engine::NodePtr middle = held.lock();
    if (!middle || middle->Parent() != &area) {
        held = middle = engine::New<Node>();
        middle->SetCascadeOpacity(true);
        area.AddChild(middle);
        middle->Place({.centerX = engine::Length{}, .centerY = engine::Length{}});
    }
    return *middle;
}

engine::NodePtr FindNearby(Node& node, const std::string& name) {
    for (Node* around = &node; around; around = around->Parent()) {
        if (const engine::NodePtr part = around->Find(name)) return part;
        if (dynamic_cast<ViewBase*>(around)) break;
    }
    return nullptr;
}

engine::Vec2 PositionIn(const Node& area, const Node& node) {
    const Node* around = node.Parent();
    return !around || around == &area ? node.Position() : area.ToLocal(around->ToWorld(node.Position()));
}

engine::Vec2 OffsetBetween(const Node& from, const Node& to) {
    return (from.Parent() ? PositionIn(*from.Parent(), to) : to.Position()) - from.Position();
}

void SetScreenBox(Node& node, const engine::Rect& box) {
    const engine::Affine shown = node.ToWorldTransform();  // the node may be scaled
    node.SetSize({box.width / std::abs(shown.a), box.height / std::abs(shown.d)});
    node.SetPosition(
        node.Parent()->ToLocal({box.x + node.Anchor().x * box.width, box.y + node.Anchor().y * box.height}));
}
