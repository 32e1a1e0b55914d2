#include "app/controls/hugelistutil.h"

#include "app/controls/app.h"
#include "app/controls/listening.h"

using namespace engine;

namespace {
constexpr float statusHeight = 60;
}

HugeList::HugeList(Size size, HugeListOptions options, ListRows rows, bool complete)
    : TableView(size), options_(std::move(options)), rows_(std::move(rows)), complete_(complete) {
    SetFillFromBottom(options_.fromBottom);
    SetSource({[this] { return static_cast<int>(rows_.size()) + 1; },
               [this](int index) { return Size{GetSize().width, HeightOf(index)}; },
               [this](TableView&, int index) { return CellFor(index); },
               [this](const CellPtr& cell) {
                   auto index = static_cast<size_t>(cell->Index());
                   NodePtr view = cell->ChildByName("cellView");
                   if (options_.touched && view && index < rows_.size())
                       options_.touched(rows_[index], cell->Index() + 1, *view);
               }});
}

void HugeList::Update(ListRows rows, bool complete) {
    rows_ = std::move(rows);
    complete_ = complete;
    pending_ = false;
    Layout(true);
}

void HugeList::LoadFailed() {
    constexpr double pause = 5;
    CallLater(SafeAckFunc(*this,
                          [this] {
                              pending_ = false;
                              if (CellAt(static_cast<int>(rows_.size()))) AskForMore();
                          }),
              pause);
}

// The rows that the player sees stay where they are.
void HugeList::Layout(bool refill) {
    Vec2 offset = Offset();
    float fromTop = offset.y - MinimumOffset().y;
    settling_ = true;
    if (refill)
        Reload();
    else
        Relayout();
    SetOffset({0, options_.fromBottom ? offset.y : MinimumOffset().y + fromTop});
    settling_ = false;
    if (CellAt(static_cast<int>(rows_.size()))) AskForMore();
}

// In the next frame: the owner may still be making the list, and answers may come at once.
void HugeList::AskForMore() {
    if (settling_ || complete_ || std::exchange(pending_, true) || !options_.loadMore) return;
    CallLater(SafeAckFunc(*this, [this] { options_.loadMore(); }));
}

std::string HugeList::KeyOf(const script::Value& row) const {
    return options_.keyOf ? options_.keyOf(row) : row.Text();
}

float HugeList::HeightOf(int index) {
    if (index >= static_cast<int>(rows_.size())) return options_.hideStatus ? 0.01f : statusHeight;
    const script::Value& row = rows_[static_cast<size_t>(index)];
    std::string key = KeyOf(row);
    auto known = cellHeight.find(key);
    std::optional<float> height = known == cellHeight.end() ? std::nullopt : std::optional(known->second);
    if (options_.heightOf) height = options_.heightOf(row, height);
    if (height) cellHeight[key] = *height;
    return height.value_or(options_.cellHeight);
}

CellPtr HugeList::CellFor(int index) {
    bool isRow = index < static_cast<int>(rows_.size());
    int kind = isRow && options_.kindOf ? options_.kindOf(rows_[static_cast<size_t>(index)]) : 0;
    CellPtr cell = TakeFreeCell(kind);
    if (!cell) cell = New<TableCell>();
    cell->SetKind(kind);
    for (auto [name, shown] : {std::pair("cellView", isRow), std::pair("statusView", !isRow)})
        if (NodePtr view = cell->ChildByName(name)) view->SetVisible(shown);
    if (isRow)
        FillRow(*cell, index);
    else
        FillStatus(*cell);
    return cell;
}

void HugeList::FillRow(TableCell& cell, int index) {
    const script::Value row = rows_[static_cast<size_t>(index)];
    NodePtr view = cell.ChildByName("cellView");
    if (!view) {
        view = options_.make ? options_.make() : NodePtr(AppStatic->createView(options_.viewName));
        view->SetName("cellView");
        cell.AddChild(view);
    }
    if (options_.update) options_.update(*view, row, index);
    auto [height, isNew] = cellHeight.try_emplace(KeyOf(row), 0.f);
    if (!isNew) return;
    height->second = view->WorldBox().height;
    if (height->second == options_.cellHeight || std::exchange(relayout_, true)) return;
    CallLater(SafeAckFunc(*this, [this] {
        relayout_ = false;
        Layout(false);
    }));
}

void HugeList::FillStatus(TableCell& cell) {
    NodePtr view = cell.ChildByName("statusView");
    if (!view) {
        view = AppStatic->createView("base.view.uihugeliststatus");
        view->SetName("statusView");
        cell.AddChild(view);
    }
    view->SetVisible(!options_.hideStatus || !complete_);
    dynamic_cast<HugeListStatus&>(*view).onUpdate(GetSize().width, statusHeight, complete_);
    AskForMore();
}
