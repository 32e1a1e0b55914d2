#include "app/controls/hugelistutil.h"

#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/measuredbox.h"
#include "script/askey.h"

using namespace engine;

namespace {

constexpr float statusHeight = 60, hiddenHeight = 0.01f;
struct PlacedByList {};  // attached to a row's view if the list sets its position

}  // namespace

HugeList::HugeList(Size size, HugeListOptions options, ListRows rows, bool complete)
    : RowsView(size, std::move(rows)), options_(std::move(options)), complete_(complete) {
    SetFillFromBottom(options_.fromBottom);
    SetSource(
        {[this] { return static_cast<int>(rows_.size()) + 1; },
         [this](int index) { return Size{GetSize().width, HeightOf(index)}; },
         [this](TableView&, int index) { return MakeRowCell(index); },
         [this](const CellPtr& cell) { CallRowTapHandler(*cell, options_.touched); },
         options_.guess ? [this](int index) { return ExactHeightOf(index); } : std::function<float(int)>()});
}

void HugeList::Update(ListRows rows, bool complete) {
    scrollAnchor_ = FindScrollAnchor();
    SetRows(std::move(rows));
    complete_ = complete;
    pending_ = false;
    Layout(true);
}

void HugeList::OnLoadFailed() {
    constexpr double pause = 5;
    CallLater(WeakCallback([this] {
                  pending_ = false;
                  if (CellAt(static_cast<int>(rows_.size()))) LoadMoreRows();
              }),
              pause);
}

HugeList::ScrollAnchor HugeList::FindScrollAnchor() const {
    const float offset = GrowsUpwards() ? Offset().y : Offset().y - MinimumOffset().y;
    const int index = VisibleRows().first;
    if (!GrowsUpwards() || offset > -1 || index >= static_cast<int>(rows_.size())) return {offset};
    return {offset, index, KeyOf(rows_[static_cast<size_t>(index)]).Text(), StartOf(index)};
}

// The row's new index, as close to the old one as possible; -1 when it is gone.
int HugeList::IndexOf(const ScrollAnchor& row) const {
    const auto is = [&](int index) {
        return index >= 0 && index < static_cast<int>(rows_.size()) &&
               KeyOf(rows_[static_cast<size_t>(index)]).Text() == row.key;
    };
    for (int away = 0; row.index >= 0 && away <= static_cast<int>(rows_.size()); ++away)
        for (const int index : {row.index + away, row.index - away})
            if (is(index)) return index;
    return -1;
}

void HugeList::OnRowsMeasured() {
    const auto reading = std::exchange(scrollAnchor_, std::nullopt);
    if (!reading) return;
    const int index = IndexOf(*reading);
    const float moved = index < 0 ? 0 : StartOf(index) - reading->start;
    ResizeInPlace(InnerSize(),
                  {0, GrowsUpwards() ? reading->offset - moved : MinimumOffset().y + reading->offset});
}

void HugeList::Layout(bool refill) {
    if (!scrollAnchor_) scrollAnchor_ = FindScrollAnchor();
    settling_ = true;
    if (refill)
        Reload();
    else
        Relayout();
    settling_ = false;
    if (CellAt(static_cast<int>(rows_.size()))) LoadMoreRows();
}

// Calls `loadMore` in the next frame. Otherwise, a reply that comes at once would arrive while the owner is
// still creating the list.
void HugeList::LoadMoreRows() {
    if (settling_ || complete_ || std::exchange(pending_, true) || !options_.loadMore) return;
    CallLater(WeakCallback([this] { options_.loadMore(); }));
}

script::Value HugeList::KeyOf(const script::Value& row) const {
    return options_.keyOf ? options_.keyOf(row) : row.Text();
}

const script::Methods* HugeList::ScriptMethods() const {
    static const script::Methods methods{{{"cellHeight", script::Variable<&HugeList::cellHeight>}},
                                         RowsView::ScriptMethods()};
    return &methods;
}

const script::Methods* HugeListStatus::ScriptMethods() const {
    static const script::Methods methods{{{"onUpdate", script::Method<&HugeListStatus::onUpdate>}},
                                         ViewBase::ScriptMethods()};
    return &methods;
}

float HugeList::HeightOf(int index) {
    if (index >= static_cast<int>(rows_.size())) return options_.hideStatus ? hiddenHeight : statusHeight;
    const script::Value& row = rows_[static_cast<size_t>(index)];
    if (options_.guess) return options_.guess(row);
    const script::Value key = KeyOf(row);
    const auto known = script::Convert<std::optional<float>>::From(cellHeight[AsKey(key)]);
    if (!options_.heightOf) return known.value_or(options_.cellHeight);
    const auto height = options_.heightOf(row, known);
    if (height && height != known) cellHeight.Set(AsKey(key), *height);
    return height.value_or(options_.cellHeight);
}

float HugeList::ExactHeightOf(int index) const {
    if (index >= static_cast<int>(rows_.size())) return options_.hideStatus ? hiddenHeight : statusHeight;
    return options_.heightOf(rows_[static_cast<size_t>(index)], {}).value_or(options_.cellHeight);
}

CellPtr HugeList::MakeRowCell(int index) {
    bool isRow = index < static_cast<int>(rows_.size());
    const script::Value row = isRow ? rows_[static_cast<size_t>(index)] : script::Value();
    const CellPtr cell = ReuseOrCreateCell(isRow && options_.kindOf ? options_.kindOf(row) : 0,
                                           isRow ? KeyOf(row) : script::Value());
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
        if (view->Position() == Vec2{}) view->Attach<PlacedByList>();
    }
    if (options_.update) Attach<KeepCurrent::LateParts>().Draw([&] { options_.update(*view, row, index); });
    if (view->Attached<PlacedByList>()) {
        const float height = options_.heightOf ? ExactHeightOf(index) : VisibleContentSize(*view).height;
        view->SetPosition(PositionForView({GetSize().width, height}, *view));
    }
    if (options_.guess) return;
    const script::Value key = KeyOf(row);
    if (cellHeight.Has(AsKey(key))) return;
    const float height = VisibleContentSize(*view).height;
    cellHeight.Set(AsKey(key), height);
    if (height == options_.cellHeight || std::exchange(relayout_, true)) return;
    CallLater(WeakCallback([this] {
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
    LoadMoreRows();
}
