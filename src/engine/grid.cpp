#include "engine/grid.h"

#include "engine/placement.h"

namespace engine {
namespace {

// A child that is stretched to the grid's size doesn't count towards that size, or both would grow forever.
struct GridCell {
    explicit GridCell(const Node& node) : box(node.Box()) {
        const auto* place = node.Attached<Placement>();
        if (!place) return;
        isStretched[0] = place->left && place->right, isStretched[1] = place->top && place->bottom;
        if (isStretched[0]) box.width = 0;
        if (isStretched[1]) box.height = 0;
    }
    Rect box;
    bool isStretched[2] = {};
};

}  // namespace

void Grid::ChildChanged() {
    if (placing_) return;
    std::vector<Node*> shown;
    for (const NodePtr& child : Children())
        if (child->IsVisible()) shown.push_back(child.get());
    if (shown.empty()) return SetSize({});
    placing_ = true;
    size_t columns = columns_ > 0 ? static_cast<size_t>(columns_) : shown.size();
    std::vector<float> widths(std::min(columns, shown.size())),
        heights((shown.size() + columns - 1) / columns);
    for (size_t i = 0; i < shown.size(); ++i) {
        const Rect box = GridCell(*shown[i]).box;
        widths[i % columns] = std::max(widths[i % columns], box.width);
        heights[i / columns] = std::max(heights[i / columns], box.height);
    }
    Size all{padding_.left + padding_.right - gap_.x, padding_.top + padding_.bottom - gap_.y};
    for (float width : widths) all.width += width + gap_.x;
    for (float height : heights) all.height += height + gap_.y;
    float x = padding_.left, top = all.height - padding_.top;
    for (size_t i = 0; i < shown.size(); ++i) {
        float width = widths[i % columns], height = heights[i / columns];
        const GridCell cell(*shown[i]);
        const Rect& box = cell.box;
        const Vec2 place{x + (width - box.width) * align_.x, top - height + (height - box.height) * align_.y};
        shown[i]->SetPosition(shown[i]->Position() + Vec2{cell.isStretched[0] ? 0 : place.x - box.x,
                                                          cell.isStretched[1] ? 0 : place.y - box.y});
        x += width + gap_.x;
        if ((i + 1) % columns == 0) {
            x = padding_.left;
            top -= height + gap_.y;
        }
    }
    SetSize(all);
    placing_ = false;
}

void Grid::CopyFrom(const Node& other) {
    const auto& grid = static_cast<const Grid&>(other);
    columns_ = grid.columns_;
    gap_ = grid.gap_;
    padding_ = grid.padding_;
    align_ = grid.align_;
    Panel::CopyFrom(other);
}

}  // namespace engine
