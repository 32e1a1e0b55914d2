#include "app/controls/rowplaces.h"

#include <algorithm>

#include "app/controls/layoutlook.h"
#include "app/controls/measuredbox.h"
#include "engine/grid.h"
#include "engine/placement.h"
#include "engine/richtext.h"
#include "engine/scrollview.h"
#include "engine/text.h"

using engine::Node;
using engine::Rect;
using engine::Vec2;

namespace {

struct LayoutPlace {
    std::optional<Vec2> place;
};

Vec2 PlaceInLayout(Node& node) {
    auto& place = node.Attach<LayoutPlace>().place;
    if (!place) place = node.Position();
    return *place;
}

RowNodes MovableNodes(const RowNodes& nodes) {
    RowNodes shown;
    for (Node* node : nodes)
        if (node->IsVisible() && node->Parent() && !IsPlacedByParent(*node)) shown.push_back(node);
    return shown;
}

}  // namespace

bool IsPlacedByParent(const Node& node) { return dynamic_cast<engine::Grid*>(node.Parent()) != nullptr; }

namespace {

bool IsWithin(const Node& node, const Node& around) {
    const Node* above = node.Parent();
    while (above && above != &around) above = above->Parent();
    return above != nullptr;
}

// The innermost node that contains all of these nodes.
Node* CommonAncestor(const RowNodes& nodes) {
    Node* around = nodes.front()->Parent();
    while (around && !std::ranges::all_of(nodes, [&](const Node* node) { return IsWithin(*node, *around); }))
        around = around->Parent();
    return around;
}

// The nodes to place side by side. A node that has a holder of its own is replaced by this holder, unless the
// holder is only a point or as wide as `around`.
RowNodes ReplaceByHolders(const RowNodes& nodes, const Node& around) {
    const float whole = around.GetSize().width;
    const auto isPlace = [&](const Node& holder) {
        const float width = holder.GetSize().width;
        return &holder != &around && !(whole > 0 && width >= whole) &&
               (width > 0 || holder.Children().size() > 1);
    };
    RowNodes row;
    for (Node* node : nodes) {
        Node* place = node;
        while (isPlace(*place->Parent())) place = place->Parent();
        if (std::ranges::find(row, place) == row.end()) row.push_back(place);
    }
    return row;
}

}  // namespace

void CenterWithParent(const RowNodes& nodes) {
    RowNodes shown = MovableNodes(nodes);
    const Node* around = shown.empty() ? nullptr : CommonAncestor(shown);
    if (around) shown = MovableNodes(ReplaceByHolders(shown, *around));
    if (!around || shown.empty()) return;
    float total = 0;
    for (const Node* node : shown) total += BoxWithDescendants(*node).width;
    float x = around->GetSize().width / 2 - total / 2;
    for (Node* node : shown) {
        const Rect box = BoxWithDescendants(*node);
        const Node& own = *node->Parent();
        const float place = &own == around ? x : own.ToLocal(around->ToWorld({x, 0})).x;
        node->SetPosition(place - box.x, node->Position().y);
        x += box.width;
    }
}

void CenterVisibleNodes(const RowNodes& nodes, std::optional<float> middle, std::optional<float> apart) {
    if (!apart && nodes.size() > 1) apart = PlaceInLayout(*nodes[1]).x - PlaceInLayout(*nodes[0]).x;
    const RowNodes shown = MovableNodes(nodes);
    if (shown.empty()) return;
    const Node* around = middle ? nullptr : CommonAncestor(nodes);
    float x = middle.value_or(around ? around->GetSize().width / 2 : 0) -
              apart.value_or(0) * static_cast<float>(shown.size() - 1) / 2;
    for (Node* node : shown) {
        const bool isDeeper = around && node->Parent() != around;
        const Rect box = node->Box();
        const float place = isDeeper ? node->Parent()->ToLocal(around->ToWorld({x, 0})).x : x;
        node->SetPosition(node->Position() + Vec2{place - box.x - box.width / 2, 0});
        x += apart.value_or(0);
    }
}

void MoveToFirstPlaces(const RowNodes& nodes) {
    std::vector<Vec2> places;
    for (Node* node : nodes) places.push_back(PlaceInLayout(*node));
    size_t next = 0;
    for (Node* node : MovableNodes(nodes)) node->SetPosition(places[next++]);
}

namespace {

Rect TextBoxIn(const Node& around, const Node& node) {
    Rect own{0, 0, node.GetSize().width, node.GetSize().height};
    if (const auto* text = dynamic_cast<const engine::Text*>(&node)) {
        constexpr float shareBefore[] = {0, 0.5f, 1};  // share of the free room before the text, by alignment
        const float free = std::max(0.f, own.width - text->TextSize().width);
        own.x = free * shareBefore[static_cast<size_t>(text->GetAlign())];
        own.width -= free;
    }
    const Vec2 from = around.ToLocal(node.ToWorld({own.x, own.y})),
               to = around.ToLocal(node.ToWorld({own.Right(), own.Top()}));
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}

// The box of a node or, if it is only a point, of its content.
Rect VisibleBox(const Node& node) {
    if (node.GetSize().width > 0) return node.Box();
    const Rect box = BoxWithDescendants(node);
    return {node.Position().x + box.x, node.Position().y + box.y, box.width, box.height};
}

}  // namespace

void PlaceAfter(Node& tail, const Node& first, float gap) {
    if (!tail.Parent() || IsPlacedByParent(tail)) return;
    const float end = TextBoxIn(*tail.Parent(), first).Right();
    tail.SetPosition(tail.Position() + Vec2{end + gap - VisibleBox(tail).x, 0});
}

void MoveUpIfHidden(Node& next, const Node& first) {
    if (!next.Parent() || IsPlacedByParent(next)) return;
    next.SetPosition(PlaceInLayout(next).x, next.Position().y);
    if (!first.IsVisible())
        next.SetPosition(next.Position() + Vec2{TextBoxIn(*next.Parent(), first).x - VisibleBox(next).x, 0});
}

void AvoidOverlap(Node& next, const Node& text) {
    struct Moved {
        float from, to;
    };
    constexpr float gap = 8;
    if (!next.Parent() || IsPlacedByParent(next)) return;
    auto& moved = next.Attach<std::optional<Moved>>();
    if (moved && next.Position().x == moved->to) next.SetPosition(moved->from, next.Position().y);
    moved.reset();
    const Rect letters = TextBoxIn(*next.Parent(), text), box = VisibleBox(next);
    const auto* textMoved = text.Attached<std::optional<Moved>>();
    const float begin = letters.x - (textMoved && *textMoved ? (*textMoved)->to - (*textMoved)->from : 0);
    const bool isOnItsLine = std::abs(letters.y + letters.height / 2 - box.y - box.height / 2) <
                             std::max(letters.height, box.height) / 2;
    if (!text.IsVisible() || !isOnItsLine || box.x < begin || box.x > letters.Right() - 1) return;
    const float from = next.Position().x, to = from + letters.Right() + gap - box.x;
    moved = Moved{from, to};
    next.SetPosition(to, next.Position().y);
}

TextTail::TextTail(Node& text, Node& tail) : text_(text), tail_(tail) {
    struct LayoutGap {
        std::optional<float> gap;
    };
    auto& gap = tail.Attach<LayoutGap>().gap;
    if (!gap) gap = tail.Box().x - text.Box().Right();
    gap_ = *gap;
}

void TextTail::Place() const {
    if (text_.Parent() != tail_.Parent() || IsPlacedByParent(tail_)) return;
    tail_.SetPosition(tail_.Position() + Vec2{text_.Box().Right() + gap_ - tail_.Box().x, 0});
}

namespace {

// A column that gives its parent its own size, so that the scroll area around it knows the length.
class FittedColumn : public engine::Grid {
    void ChildChanged() override {
        Grid::ChildChanged();
        if (Parent() && Parent()->GetSize() != GetSize()) Parent()->SetSize(GetSize());
    }
};

}  // namespace

Node& FindOrAddColumn(Node& holder) {
    if (dynamic_cast<engine::Grid*>(&holder)) return holder;
    for (const engine::NodePtr& child : holder.Children())
        if (auto* made = dynamic_cast<FittedColumn*>(child.get())) return *made;
    const auto column = engine::New<FittedColumn>();
    column->SetColumns(1);
    holder.AddChild(column);
    column->Place({.centerX = engine::Length{}, .centerY = engine::Length{}});
    holder.Place({.top = engine::Length{}, .centerX = engine::Length{}});
    return *column;
}

void StackButtons(const RowNodes& buttons, float apart) {
    if (buttons.empty() || !buttons[0]->Parent() || IsPlacedByParent(*buttons[0])) return;
    Node& column = *buttons[0]->Parent();
    engine::Size size = column.GetSize();
    const float fromTop = size.height - buttons[0]->Position().y;
    RowNodes shown;
    for (Node* button : buttons) {
        if (button->Parent() != &column) continue;
        if (button->IsVisible())
            shown.push_back(button);
        else
            size.height -= apart;
    }
    auto* scroll = dynamic_cast<engine::ScrollView*>(column.Parent());
    scroll ? scroll->SetInnerSize(size) : column.SetSize(size);
    float y = column.GetSize().height - fromTop;
    for (Node* button : shown) {
        button->SetPosition(button->Position().x, y);
        y -= apart;
    }
}

namespace {

void StackInScroll(const RowNodes& lines, float gap, float fromTop) {
    Node* content = lines.front()->Parent();
    auto* scroll = content ? dynamic_cast<engine::ScrollView*>(content->Parent()) : nullptr;
    if (!scroll || &scroll->Content() != content) return;
    const auto column = engine::New<engine::Grid>();
    column->SetColumns(1);
    column->SetGap({0, gap});
    engine::Slice padding;
    padding.top = fromTop;
    column->SetPadding(padding);
    column->SetAlign({0, 0.5f});
    const float left = lines.front()->Box().x;
    for (Node* line : lines) {
        if (line->Parent() != content) continue;
        line->Place({});
        EnsureWrapWidth(*line);
        line->Reparent(*column, 0);
    }
    content->AddChild(column);
    column->Place({.left = engine::Length{left}, .top = engine::Length{}});
}

}  // namespace

std::vector<RowNodes> StackTexts(Node& layout, float gap) {
    auto* scroll = dynamic_cast<engine::ScrollView*>(&layout);
    std::vector<RowNodes> all;
    RowNodes texts;
    for (const engine::NodePtr& child : scroll ? scroll->Content().Children() : layout.Children()) {
        const bool isText =
            dynamic_cast<engine::Text*>(child.get()) || dynamic_cast<engine::RichText*>(child.get());
        if (isText && scroll) texts.push_back(child.get());
        if (!isText) std::ranges::move(StackTexts(*child, gap), std::back_inserter(all));
    }
    if (texts.empty()) return all;
    StackInScroll(texts, gap, gap);
    all.push_back(std::move(texts));
    return all;
}

TextStack::TextStack(RowNodes texts) : texts_(std::move(texts)) {
    for (Node* text : texts_) EnsureWrapWidth(*text);
    if (texts_.size() < 2) return;
    struct LayoutGap {
        std::optional<float> top, gap;
    };
    auto& layout = texts_[0]->Attach<LayoutGap>();
    if (!layout.gap) {
        const Rect first = BoxWithDescendants(*texts_[0]), second = BoxWithDescendants(*texts_[1]);
        layout.top = texts_[0]->Position().y + first.Top();
        layout.gap = texts_[0]->Position().y + first.y - texts_[1]->Position().y - second.Top();
    }
    top_ = *layout.top, gap_ = *layout.gap;
    StackInScroll(texts_, std::max(0.f, gap_), 0);
}

void TextStack::Place() const {
    if (texts_.size() < 2) return;
    float top = top_;
    for (Node* text : MovableNodes(texts_)) {
        const Rect box = BoxWithDescendants(*text);
        text->SetPosition(text->Position().x, top - box.Top());
        top -= box.height + gap_;
    }
}

namespace {

class SectionColumn : public engine::Grid {
  public:
    void ReplaceSections(Node& cell, const RowNodes& sections) {
        const Rect first = sections.front()->Box();
        const float whole = cell.GetSize().height;
        float lowest = first.y;
        for (const engine::NodePtr& child : cell.Children()) {
            if (std::ranges::find(sections, child.get()) != sections.end()) continue;
            const Rect box = child->Box();
            constexpr float nearlyAll = 0.9f;
            if (box.height > whole * nearlyAll)
                grounds_.push_back(child);
            else
                lowest = std::min(lowest, box.y);
        }
        least_ = whole - lowest + edge;
        fromTop_ = whole - first.Top();
        cell.AddChild(Self());
        Place({.left = engine::Length{first.x}, .top = engine::Length{fromTop_}});
    }

  private:
    static constexpr float edge = 14;
    float least_ = 0, fromTop_ = 0;
    std::vector<std::weak_ptr<Node>> grounds_;  // backgrounds, which are as high as the cell

    void ChildChanged() override {
        Grid::ChildChanged();
        Node* cell = Parent();
        if (!cell) return;
        const float more = std::max(least_, fromTop_ + GetSize().height + edge) - cell->GetSize().height;
        if (more == 0) return;
        for (const auto& held : grounds_)
            if (const engine::NodePtr ground = held.lock())
                ground->SetSize(
                    {ground->GetSize().width, ground->GetSize().height + more / ground->ScaleY()});
        // Moves the cell's other nodes, so that they keep their distance from its upper edge.
        for (const engine::NodePtr& child : cell->Children()) {
            const auto* rule = child->Attached<engine::Placement>();
            const bool isPlaced = rule && (rule->top || rule->bottom || rule->centerY);
            const bool isGround = std::ranges::any_of(
                grounds_, [&child](const auto& ground) { return ground.lock() == child; });
            if (!isPlaced)
                child->SetPosition(child->Position() + Vec2{0, isGround ? child->Anchor().y * more : more});
        }
        cell->SetSize({cell->GetSize().width, cell->GetSize().height + more});
    }
};

}  // namespace

void StackInCell(const RowNodes& sections, float gap) {
    Node* cell = sections.front()->Parent();
    if (!cell || IsPlacedByParent(*sections.front())) return;
    const auto column = engine::New<SectionColumn>();
    column->SetColumns(1);
    column->SetGap({0, gap});
    column->SetAlign({0, 0.5f});
    column->ReplaceSections(*cell, sections);
    for (Node* section : sections)
        if (section->Parent() == cell) {
            section->Place({});
            section->Reparent(*column, 0);
        }
}
