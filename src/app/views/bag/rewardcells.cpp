#include "app/views/bag/rewardcells.h"

#include "app/controls/layoutlook.h"
#include "app/controls/readable.h"
#include "app/controls/rowplaces.h"
#include "app/views/base/animationutil.h"
#include "app/views/base/dropflight.h"
#include "engine/engine.h"
#include "engine/widget.h"

using engine::Node;
using engine::Vec2;

namespace {

constexpr size_t mostCells = 24;
constexpr double firstCell = 0.3, nextCell = 0.07;  // seconds until the first and each further cell appear

struct Rows {
    int length;
    float scale;
};

Rows RowsFor(int count, bool largeRows) {
    constexpr int oneRow = 12, shortRow = 6;
    if (largeRows) return {5, 0.8f};
    if (count > oneRow) return {shortRow, 0.5f};
    return {count, std::min(1.f, static_cast<float>(shortRow) / static_cast<float>(count))};
}

// Position of a cell relative to the centre of all cells. Later rows are above earlier ones.
Vec2 CellPosition(int index, const Rows& rows, int lines, float space) {
    const auto column = static_cast<float>(index % rows.length),
               line = static_cast<float>(index / rows.length);
    return {(column - static_cast<float>(rows.length - 1) / 2) * space,
            (line - static_cast<float>(lines - 1) / 2) * space};
}

script::Value FirstField(const script::Value& row, std::initializer_list<const char*> names) {
    for (const char* name : names)
        if (script::Value value = row[name]; !value.IsNil()) return value;
    return {};
}

Drop ReadReward(const script::Value& row) {  // `row` is a table or a record
    return {FirstField(row, {"droptype", "type"}).Int(), FirstField(row, {"dropparam", "param"}).Int(),
            FirstField(row, {"dropamount", "amount", "value"}).Number()};
}

}  // namespace

DropList ReadRewards(const script::Value& list) {
    if (const Drop single = ReadReward(list); single.type) return {single};
    DropList drops;
    for (const script::Entry& entry : list.AsTable().Entries()) drops.push_back(ReadReward(entry.value));
    std::erase_if(drops, [](const Drop& drop) { return drop.type == 0; });
    return drops;
}

float RewardCells::Show(Node& container, const Node& spaceMarker, const DropList& drops,
                        const Options& options) {
    int count = static_cast<int>(std::min(drops.size(), mostCells));
    if (count == 0) return 0;
    float space = OffsetBetween(container, spaceMarker).x;
    Rows rows = RowsFor(count, options.largeRows);
    const int lines = (count + rows.length - 1) / rows.length;
    if (rows.scale != 1) container.SetScale(rows.scale);  // otherwise keep the layout's scale
    Node& middle = FindOrAddCenterNode(container);
    for (int i = 0; i < count; ++i) {
        const Drop& drop = drops[static_cast<size_t>(i)];
        ViewPtr cell = AddDropCell(middle, options.layout);
        ShowDropCell(*cell, drop, options.look);
        const auto frame = std::dynamic_pointer_cast<engine::Widget>(FindQualityNode(*cell));
        if (options.onClick && frame)
            frame->OnClick([call = options.onClick, &node = *frame] { call(node.Self()); });
        cell->SetPosition(CellPosition(i, rows, lines, space));
        auto& name = cell->Part<engine::Text>("lbName");
        EnsureWrapWidth(name, space - textGap);
        KeepReadable(name);
        if (options.popsIn) PopIn(*cell, firstCell + nextCell * i);
        cells_.push_back({drop, cell});
    }
    return static_cast<float>(lines - 1) * space * rows.scale * container.Parent()->Scale();
}

void GrowBand(const Maybe<Node>& band, float more) {
    constexpr float ribbon = 38;  // height of the ribbon above the band
    const float most = engine::TheEngine().VisibleSize().height - 2 * ribbon;
    if (band) band->SetSize({band->GetSize().width, std::min(band->GetSize().height + more, most)});
}

void RewardCells::FlyRewardsToBars() const {
    for (const Cell& cell : cells_) FlyDrop(cell.drop, cell.node->ToWorld({}));
}
