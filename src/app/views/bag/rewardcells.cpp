#include "app/views/bag/rewardcells.h"

#include "app/views/base/animationutil.h"
#include "app/views/base/dropflight.h"
#include "engine/widget.h"

using engine::Node;
using engine::Vec2;

namespace {

constexpr size_t mostCells = 24;
constexpr double firstCell = 0.3, nextCell = 0.07;  // seconds

struct Rows {
    int length;
    float scale;
    bool isGrid = false;  // also with a single row
};

Rows Arrange(int count, bool largeRows) {
    if (largeRows) return {5, 0.8f, true};
    if (count <= 12) return {count, std::min(1.f, 6.f / static_cast<float>(count))};
    return {6, 0.5f};
}

// Later rows stand above earlier ones.
Vec2 PlaceOf(int index, int count, const Rows& rows, float space) {
    float x =
        -static_cast<float>(rows.length - 1) * space / 2 + static_cast<float>(index % rows.length) * space;
    return {x, count > rows.length || rows.isGrid
                   ? -space / 2 + static_cast<float>(index / rows.length) * space
                   : 0};
}

script::Value FirstOf(const script::Value& row, std::initializer_list<const char*> names) {
    for (const char* name : names) {
        script::Value value =
            row.type() == script::Type::Table ? row.AsTable()[name] : row.AsObject()->ScriptGet(name);
        if (!value.IsNil()) return value;
    }
    return {};
}

}  // namespace

DropList ReadRewards(const script::Value& list) {
    DropList drops;
    script::Table table = list.AsTable();
    if (!table) return drops;
    for (const script::Entry& entry : table.Entries())
        drops.emplace_back(FirstOf(entry.value, {"droptype", "type"}).Int(),
                           FirstOf(entry.value, {"dropparam", "param"}).Int(),
                           FirstOf(entry.value, {"dropamount", "amount", "value"}).Number());
    return drops;
}

float RewardCells::Show(Node& container, const Node& spaceMarker, const DropList& drops,
                        const Options& options) {
    int count = static_cast<int>(std::min(drops.size(), mostCells));
    if (count == 0) return 0;
    float space = spaceMarker.Position().x - container.Position().x;
    Rows rows = Arrange(count, options.largeRows);
    container.SetScale(rows.scale);
    int lines = (count + rows.length - 1) / rows.length;
    if (lines > 2)  // they grow upwards: keep them in the middle
        container.SetPosition(container.Position() -
                              Vec2{0, static_cast<float>(lines - 2) / 2 * space * rows.scale});
    for (int i = 0; i < count; ++i) {
        const Drop& drop = drops[static_cast<size_t>(i)];
        ViewPtr cell = AddDropCell(container);
        ShowDropCell(*cell, drop, options.look);
        if (options.onClick) {
            Node& frame = *cell->Bound("imgQuality");
            dynamic_cast<engine::Widget&>(frame).OnClick(
                [call = options.onClick, &frame] { call(frame.Self()); });
        }
        cell->SetPosition(PlaceOf(i, count, rows, space));
        PopIn(*cell, firstCell + nextCell * i);
        cells_.push_back({drop, cell});
    }
    return static_cast<float>(lines - 1) * space * rows.scale;
}

void RewardCells::FlyOut() const {
    for (const Cell& cell : cells_) FlyDrop(cell.drop, cell.node->ToWorld({}));
}
