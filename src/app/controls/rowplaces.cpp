#include "app/controls/rowplaces.h"

#include "app/controls/measuredbox.h"
#include "engine/grid.h"
#include "engine/placement.h"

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

RowNodes Shown(const RowNodes& nodes) {
    RowNodes shown;
    for (Node* node : nodes)
        if (node->IsVisible() && node->Parent() && !IsPlacedByParent(*node)) shown.push_back(node);
    return shown;
}

}  // namespace

bool IsPlacedByParent(const Node& node) { return dynamic_cast<engine::Grid*>(node.Parent()) != nullptr; }

void CenterWithParent(const RowNodes& nodes) {
    const RowNodes shown = Shown(nodes);
    if (shown.empty()) return;
    float total = 0;
    for (const Node* node : shown) total += MeasuredBox(*node).width;
    float x = shown.back()->Parent()->GetSize().width / 2 - total / 2;
    for (Node* node : shown) {
        const Rect box = MeasuredBox(*node);
        node->SetPosition(x - box.x, node->Position().y);
        x += box.width;
    }
}

void CenterShown(const RowNodes& nodes, float middle, std::optional<float> apart) {
    if (!apart && nodes.size() > 1) apart = PlaceInLayout(*nodes[1]).x - PlaceInLayout(*nodes[0]).x;
    const RowNodes shown = Shown(nodes);
    float x = middle - apart.value_or(0) * static_cast<float>(shown.size() - 1) / 2;
    for (Node* node : shown) {
        node->SetPosition(x, node->Position().y);
        x += apart.value_or(0);
    }
}

void CloseUp(const RowNodes& nodes) {
    std::vector<Vec2> places;
    for (Node* node : nodes) places.push_back(PlaceInLayout(*node));
    size_t next = 0;
    for (Node* node : Shown(nodes)) node->SetPosition(places[next++]);
}

namespace {

// As large as the column in it, so that the scroll area around it knows how long it is.
class FittedColumn : public engine::Grid {
    void ChildChanged() override {
        Grid::ChildChanged();
        if (Parent() && Parent()->GetSize() != GetSize()) Parent()->SetSize(GetSize());
    }
};

}  // namespace

Node& ColumnIn(Node& holder) {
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

TextStack::TextStack(RowNodes texts) : texts_(std::move(texts)) {
    if (texts_.size() < 2) return;
    struct LayoutGap {
        std::optional<float> top, gap;
    };
    auto& layout = texts_[0]->Attach<LayoutGap>();
    if (!layout.gap) {
        const Rect first = MeasuredBox(*texts_[0]), second = MeasuredBox(*texts_[1]);
        layout.top = texts_[0]->Position().y + first.Top();
        layout.gap = texts_[0]->Position().y + first.y - texts_[1]->Position().y - second.Top();
    }
    top_ = *layout.top, gap_ = *layout.gap;
}

void TextStack::Place() const {
    if (texts_.size() < 2) return;
    float top = top_;
    for (Node* text : Shown(texts_)) {
        const Rect box = MeasuredBox(*text);
        text->SetPosition(text->Position().x, top - box.Top());
        top -= box.height + gap_;
    }
}
