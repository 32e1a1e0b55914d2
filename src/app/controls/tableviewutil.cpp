#include "app/controls/tableviewutil.h"

#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/measuredbox.h"
#include "base/log.h"
#include "base/text.h"
#include "engine/action.h"
#include "engine/placement.h"
#include "rules/records/record.h"

using namespace engine;

namespace {

constexpr int appearTag = 77002;
// Least height of a list in a window, so that a note fits when it is empty. "fit=300" overrides it.
constexpr float leastHeight = 150;

struct ShownRow {
    script::Value key;
};

// Attached to a row's view if the list sets its position.
struct AutoPlacement {
    Size room;
};

// Identifies a row. The key is the same if the row's value was created again.
script::Value KeyOfRow(const script::Value& row, int index) {
    if (row.IsNil()) return index;
    if (const auto record = row.As<Record>())  // another record may have the same number under another tag
        return record->tag() + " " + std::to_string(record->dataId());
    for (const char* id : {"dataId", "id", "tmplId", "playerId"})
        if (const script::Value key = row[id]; !key.IsNil()) return key;
    return row;
}

// Attached to a list's area that adapts to the height of the rows.
struct FittedArea {
    float most = 0, rows = 0;  // the area's height in the layout, and the height that its rows need
};

// Attached to the window around such an area: the vertical position of the window in its layout.
struct FittedWindow {
    std::optional<float> rest;
};

// If the layout marks a list's area with "fit", the area and the window around it are only as high as the
// rows need. When rows are removed, the upper edge stays in place: players who work through the rows find the
// next one under their finger.
void FitWindow(Node& area, float length) {
    const std::string& property = area.Property();
    const size_t mark = property.find("fit");
    if (mark == std::string::npos) return;
    const bool namesLeast = property.compare(mark, 4, "fit=") == 0;
    const float asked = namesLeast ? std::strtof(property.c_str() + mark + 4, nullptr) : leastHeight;
    Node* window = &area;
    while (window->Parent() && !dynamic_cast<ViewBase*>(window->Parent())) window = window->Parent();
    const Size size = area.GetSize(), whole = window->GetSize();
    auto& fitted = area.Attach<FittedArea>();
    if (fitted.most == 0) fitted.most = size.height;
    const bool hadRows = std::exchange(fitted.rows, length) > 0;
    const float height = std::clamp(length, std::min(asked, fitted.most), fitted.most),
                gone = size.height - height;
    if (gone == 0) return;
    auto& rest = window->Attach<FittedWindow>().rest;
    if (!rest) rest = window->Position().y;
    const float y = hadRows && gone > 0 ? window->Position().y + gone * (1 - window->Anchor().y) : *rest;
    window->SetSize({whole.width, whole.height - gone});
    window->SetPosition({window->Position().x, y});
    area.SetSize({size.width, height});  // has no effect if the area has followed the window
}

void FillView(Node& list, Node& view, const CellFiller& fill, const script::Value& row, int index) try {
    if (fill) list.Attach<KeepCurrent::LateParts>().Draw([&] { fill(view, row, index); });
} catch (const std::bad_cast&) {
    throw std::logic_error(base::Format("a list's cell is a %s (%s), but its function expects another class",
                                        base::DemangledName(typeid(view).name()), view.Name()));
}

int CellsThatFit(float cell, float room) { return cell > 0 ? std::max(1, static_cast<int>(room / cell)) : 1; }

void AnimateEntrance(Node& view, double delay) {
    view.SetCascadeOpacity(true);
    view.SetOpacity(0);
    view.StopAction(appearTag);
    view.Run(
        Sequence({Wait(std::max(0.0, delay)),
                  Parallel({FadeTo(ListEntrance::grow, 128), Eased(EffectScaleTo(ListEntrance::grow, 1.1f),
                                                                   Ease(Curve::Cubic, Direction::Out))}),
                  Parallel({FadeTo(ListEntrance::settle, 255), Eased(EffectScaleTo(ListEntrance::settle, 1),
                                                                     Ease(Curve::Sine, Direction::In))})}),
        appearTag);
}

}  // namespace

void RowsView::SetRows(ListRows rows) {
    rows_ = std::move(rows);
    table_ = nullptr;
}

NodePtr RowsView::ViewAt(int index) const {
    CellPtr cell = CellAt(index);
    return cell ? cell->ChildByName("cellView") : nullptr;
}

void RowsView::CallRowTapHandler(const TableCell& cell, const RowTapHandler& touched) const {
    const NodePtr view = cell.ChildByName("cellView");
    const auto index = static_cast<size_t>(cell.Index());
    if (touched && view && index < rows_.size()) touched(rows_[index], cell.Number(), *view);
}

CellPtr RowsView::ReuseOrCreateCell(int kind, const script::Value& key) {
    CellPtr cell = TakeFreeCell(kind, [&key](const TableCell& free) {
        const auto* shown = free.Attached<ShownRow>();
        return shown && shown->key == key;
    });
    if (!cell) cell = New<TableCell>();
    cell->SetKind(kind);
    cell->Attach<ShownRow>().key = key;
    return cell;
}

script::Table RowsView::RowTable() {
    if (!table_) table_ = script::Table::List(rows_);
    return table_;
}

void RowsView::ReloadTable() {
    if (table_) rows_ = script::Convert<ListRows>::From(table_);
    OnRowsChanged();
}

const script::Methods* RowsView::ScriptMethods() const {
    static const script::Methods methods{
        {{"cellDataAry", script::Variable<&RowsView::RowTable, &RowsView::SetRowTable>},
         {"reload", script::Method<&RowsView::ReloadTable>}},
        TableView::ScriptMethods()};
    return &methods;
}

void ListView::Setup(ListOptions options) {
    options_ = std::move(options);
    SetDirection(options_.horizontal ? Direction::Horizontal : Direction::Vertical);
    SetFillFromBottom(options_.fromBottom);
    FitColumns();
    if (options_.appearDelay) {
        appearing_ = -*options_.appearDelay;
        appearEnd_ = ListEntrance::spacing * static_cast<double>(rows_.size()) + ListEntrance::whole;
    }
    if (!ticker_) {
        ticker_ = New<Node>();
        AddChild(ticker_);
        ticker_->SetUpdate([this](double elapsed) { Frame(elapsed); });
    }
    SetSource({[this] { return static_cast<int>(rows_.size()); }, [this](int index) { return SizeOf(index); },
               [this](TableView&, int index) { return MakeRowCell(index); },
               [this](const CellPtr& cell) { CallRowTapHandler(*cell, options_.touched); }});
}

void ListView::FitColumns() {
    if (!options_.grid) return;
    const Size cell = options_.cellSize;
    SetColumns(options_.horizontal ? CellsThatFit(cell.height, GetSize().height)
                                   : CellsThatFit(cell.width, GetSize().width));
}

void ListView::Resized() {
    FitColumns();
    RowsView::Resized();
}

void ListView::UpdateData(ListRows rows) {
    SetRows(std::move(rows));
    OnRowsChanged();
}

bool ListView::HaveRowsMoved() const {
    const auto [first, end] = VisibleRows();
    for (int row = first; row < end && row < static_cast<int>(rows_.size()); ++row) {
        const CellPtr cell = CellAt(row);
        const script::Value key = KeyOfRow(rows_[static_cast<size_t>(row)], row);
        const bool isLasting = key.type() == script::Type::Text || key.type() == script::Type::Number;
        if (cell && isLasting && cell->Attach<ShownRow>().key != key) return true;
    }
    return false;
}

void ListView::OnRowsChanged() {
    if (HaveRowsMoved()) MarkAsJustShown();
    Attach<KeepCurrent::LateParts>().Draw([] {});  // rows that are created later count for this drawing, too
    measured_.clear();
    Reload();
    if (NodePtr empty = Parent() ? Parent()->ChildByName("empty") : nullptr) empty->SetVisible(rows_.empty());
    relayout_ = true;
    Frame(0);
}

void ListView::RefreshRow(int index) {
    if (NodePtr view = ViewAt(index))
        FillView(*this, *view, options_.update, rows_[static_cast<size_t>(index)], index);
}

// The size of a row's cell. If only the width or only the height is given, the other one is that of the list.
Size ListView::SizeOf(int index) {
    const Size cell =
        options_.sizeOf ? options_.sizeOf(rows_[static_cast<size_t>(index)], index) : options_.cellSize;
    if (cell.width > 0 || cell.height > 0)
        return {cell.width > 0 ? cell.width : GetSize().width,
                cell.height > 0 ? cell.height : GetSize().height};
    auto i = static_cast<size_t>(index);
    if (i < measured_.size() && measured_[i].height > 0) return measured_[i];
    return lastMeasured_.height > 0 ? lastMeasured_ : GetSize();
}

CellPtr ListView::MakeRowCell(int index) {
    const script::Value& row = rows_[static_cast<size_t>(index)];
    const CellPtr cell = ReuseOrCreateCell(options_.kindOf ? options_.kindOf(row) : 0, KeyOfRow(row, index));
    if (options_.spread && !cell->ChildByName("cellView")) {
        DelayCallQueue(cell->WeakCallback([this, weak = std::weak_ptr<TableCell>(cell)] {
            auto waiting = weak.lock();
            if (waiting && waiting->Index() >= 0) Fill(*waiting, waiting->Index());
        }));
    } else {
        Fill(*cell, index);
    }
    return cell;
}

void ListView::Fill(TableCell& cell, int index) {
    const bool isGiven = options_.sizeOf || options_.cellSize.width > 0 || options_.cellSize.height > 0;
    NodePtr view = cell.ChildByName("cellView");
    if (!view) {
        view = options_.make ? options_.make() : AppStatic->createView(options_.viewName);
        view->SetName("cellView");
        cell.AddChild(view);
        if (view->Position() == Vec2{}) view->Attach<AutoPlacement>();
    }
    if (index >= static_cast<int>(rows_.size())) return view->SetVisible(false);
    const auto place = [&view](Size room) {
        auto* placed = view->Attached<AutoPlacement>();
        if (placed && placed->room != room) view->SetPosition(PositionForView(placed->room = room, *view));
    };
    view->SetVisible(true);
    if (appearing_) {
        const script::Value& key = cell.Attach<ShownRow>().key;
        if (std::exchange(view->Attach<ShownRow>().key, key) != key)
            AnimateEntrance(*view, ListEntrance::spacing * index - *appearing_);
    } else {
        view->StopAction(appearTag);
        view->SetOpacity(255);
        view->SetEffectScale(1);
    }
    FillView(*this, *view, options_.update, rows_[static_cast<size_t>(index)], index);
    if (isGiven) return place(SizeOf(index));
    constexpr float nearly = 0.01f;  // tolerance for rounding errors after scaling
    const Size covered = VisibleContentSize(*view),
               size{std::floor(covered.width + nearly), std::floor(covered.height + nearly)};
    place(size);
    if (measured_.size() < rows_.size()) measured_.resize(rows_.size());
    if (measured_[static_cast<size_t>(index)] == size) return;
    measured_[static_cast<size_t>(index)] = size;
    relayout_ = relayout_ || !(size == lastMeasured_);
    lastMeasured_ = size;
}

void ListView::Frame(double elapsed) {
    if (std::exchange(relayout_, false)) {
        Relayout();
        float length = 0;
        const int columns = options_.grid ? CellsThatFit(options_.cellSize.width, GetSize().width) : 1;
        for (int i = 0; i < static_cast<int>(rows_.size()); i += columns) length += SizeOf(i).height;
        if (Node* area = Parent(); area && !options_.horizontal) FitWindow(*area, length);
    }
    if (!appearing_) return;
    *appearing_ += elapsed;
    if (*appearing_ <= appearEnd_) return;
    appearing_.reset();
    Reload();
}

std::function<NodePtr()> CenteredViewMaker(Size cell, std::function<NodePtr()> make) {
    return [make = std::move(make), cell] {
        NodePtr view = make();
        view->SetPosition(PositionForView(cell, *view, true));
        return view;
    };
}

void FillArea(Node& area, const std::shared_ptr<TableView>& list) {
    EnsureSize(area);
    area.AddChild(list);
    static_cast<Node&>(*list).Place(
        {.left = Length{}, .right = Length{}, .top = Length{}, .bottom = Length{}});
}

std::shared_ptr<ListView> AddList(Node& area, ListOptions options) {
    auto list = New<ListView>(EnsureSize(area));
    FillArea(area, list);
    options.cellSize = getCustomCellSize(area, options.cellSize);
    list->Setup(std::move(options));
    return list;
}

std::shared_ptr<ListView> AddGrid(Node& area, ListOptions options) {
    options.cellSize = getCustomCellSize(area, options.cellSize);
    options.grid = true;
    const Size room = EnsureSize(area), cell = options.cellSize;
    if (!options.make) options.make = [name = options.viewName] { return AppStatic->createView(name); };
    options.make = CenteredViewMaker({room.width / static_cast<float>(CellsThatFit(cell.width, room.width)),
                                      cell.height > 0 ? cell.height : room.height},
                                     std::move(options.make));
    return AddList(area, std::move(options));
}

Size getCustomCellSize(const Node& node, Size fallback) {
    for (const std::string& piece : base::Split(node.Property())) {
        const size_t equals = piece.find('=');
        if (equals == std::string::npos) continue;
        std::string key = piece.substr(0, equals);
        std::erase(key, ' ');
        float* side = key == "cellW" ? &fallback.width : key == "cellH" ? &fallback.height : nullptr;
        if (side) *side = static_cast<float>(script::Value(piece.substr(equals + 1)).Number(*side));
    }
    return fallback;
}
