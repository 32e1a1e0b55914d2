#include "engine/tableview.h"

#include "base/log.h"
#include "engine/engine.h"
#include "script/points.h"

namespace engine {

void TableView::SetSource(Source source) {
    source_ = std::move(source);
    Reload();
}

void TableView::MeasureRows() {
    count_ = source_.count ? source_.count() : 0;
    starts_.assign(1, 0);
    starts_.reserve(static_cast<size_t>(count_ / columns_) + 2);
    for (int i = 0; i < count_; i += columns_) {
        Size size;  // stays empty if the row's size can't be determined; the other rows are still shown
        base::RunGuarded("list row", [&] { size = source_.size(i); });
        starts_.push_back(starts_.back() + std::max(0.f, IsVertical() ? size.height : size.width));
    }
    SetInnerSize(ContentSize());
}

Size TableView::ContentSize() const {
    const auto length = static_cast<float>(starts_.back());
    return IsVertical() ? Size{GetSize().width, length} : Size{length, GetSize().height};
}

bool TableView::PostponeWhileShowing(void (TableView::*work)()) {
    if (showing_) TheEngine().scheduler.Once(0, WeakCallback([this, work] { (this->*work)(); }));
    return showing_;
}

void TableView::SetColumns(int columns) {
    if (columns == columns_) return;
    columns_ = std::max(1, columns);
    Relayout();
}

void TableView::SetFillFromBottom(bool on) {
    if (on == fromBottom_) return;
    fromBottom_ = on;
    Relayout();
    ScrollToStart();
}

void TableView::Reload() {
    if (PostponeWhileShowing(&TableView::Reload)) return;
    while (!used_.empty()) ReleaseCell(used_.begin()->first);
    Relayout();
}

void TableView::Relayout() {
    if (PostponeWhileShowing(&TableView::Relayout)) return;
    showing_ = true;  // no cells may be built while the sizes change
    base::RunGuarded("list", [this] {
        MeasureRows();
        OnRowsMeasured();
    });
    showing_ = false;
    while (!used_.empty() && used_.rbegin()->first >= count_) ReleaseCell(used_.rbegin()->first);
    for (auto& [index, cell] : used_) PlaceCell(*cell);
    ShowVisible();
}

float TableView::UnfilledLength() const {
    return std::max(0.f,
                    (IsVertical() ? GetSize().height : GetSize().width) - static_cast<float>(starts_.back()));
}

void TableView::Resized() {
    ScrollView::Resized();
    if (source_.count) Relayout();
}

CellPtr TableView::TakeFreeCell(int kind, const std::function<bool(const TableCell& cell)>& isWanted) {
    auto suits = [kind](const CellPtr& cell) { return cell->kind_ == kind; };
    auto found = free_.rend();
    if (isWanted)
        found = std::find_if(free_.rbegin(), free_.rend(),
                             [&](const CellPtr& cell) { return suits(cell) && isWanted(*cell); });
    if (found == free_.rend()) found = std::find_if(free_.rbegin(), free_.rend(), suits);
    if (found == free_.rend()) return nullptr;
    CellPtr cell = *found;
    free_.erase(std::next(found).base());
    return cell;
}

CellPtr TableView::CellAt(int index) const {
    auto found = used_.find(index);
    return found == used_.end() ? nullptr : found->second;
}

void TableView::PlaceCell(TableCell& cell) const {
    size_t line = LineOf(cell.index_);
    const auto start = static_cast<float>(starts_[line]),
               length = static_cast<float>(starts_[line + 1] - starts_[line]);
    float width = (IsVertical() ? GetSize().width : GetSize().height) / static_cast<float>(columns_);
    float side = width * static_cast<float>(cell.index_ % columns_);
    cell.SetAnchor({0, 0});
    if (IsVertical()) {
        cell.SetSize({width, length});
        cell.SetPosition(side, fromBottom_ ? start + UnfilledLength() : InnerSize().height - start - length);
    } else {
        cell.SetSize({length, width});
        cell.SetPosition(start, GetSize().height - width - side);
    }
}

void TableView::ReleaseCell(int index) {
    auto found = used_.find(index);
    if (found == used_.end()) return;
    CellPtr cell = found->second;
    used_.erase(found);
    cell->index_ = -1;
    cell->SetVisible(false);  // stays in the tree, so that its actions and handlers aren't cleaned up
    free_.push_back(cell);
}

std::pair<int, int> TableView::VisibleRows() const {
    Vec2 offset = Offset();
    float view = IsVertical() ? GetSize().height : GetSize().width;
    float from = !IsVertical() ? -offset.x
                 : fromBottom_ ? -offset.y - UnfilledLength()
                               : InnerSize().height + offset.y - view;
    auto first = std::upper_bound(starts_.begin(), starts_.end(), from) - starts_.begin() - 1;
    auto last = std::lower_bound(starts_.begin(), starts_.end(), from + view) - starts_.begin();
    return {std::max(0, static_cast<int>(first)) * columns_,
            std::min(count_, static_cast<int>(last) * columns_)};
}

// Replaces estimated lengths by exact ones. Meanwhile, one row keeps its place on the screen: a row that was
// in view before, else the end of the list, else the first of these rows.
bool TableView::MeasureRowsInView(int low, int high) {
    constexpr double same = 0.01;
    const auto from = static_cast<size_t>(low);
    std::vector<double> longer;  // how much longer each row is than estimated
    for (int row = low; row < high; ++row) {
        const auto line = static_cast<size_t>(row);
        longer.push_back(std::max(0.f, source_.length(row)) - (starts_[line + 1] - starts_[line]));
    }
    if (std::ranges::all_of(longer, [](double length) { return std::abs(length) < same; })) return false;
    const auto shown = used_.lower_bound(low);
    const bool isShown = shown != used_.end() && shown->first < high;
    const auto kept = static_cast<size_t>(isShown ? shown->first : high == count_ ? high : low);
    const auto placeOf = [&](Size inner) {
        const auto start = static_cast<float>(starts_[kept]);
        return !IsVertical() ? Vec2{start, 0}
                             : Vec2{0, fromBottom_ ? start + UnfilledLength() : inner.height - start};
    };
    const Vec2 seen = Offset() + placeOf(InnerSize());
    double all = 0;
    for (size_t line = from; line + 1 < starts_.size(); ++line) {
        if (line - from < longer.size()) all += longer[line - from];
        starts_[line + 1] += all;
    }
    const Size whole = ContentSize();
    ResizeInPlace(whole, seen - placeOf({0, std::max(whole.height, GetSize().height)}));
    for (auto& [index, cell] : used_) PlaceCell(*cell);
    return true;
}

void TableView::ShowVisible() {
    if (showing_ || starts_.size() < 2 || !source_.cell) return;
    showing_ = true;
    auto [low, high] = VisibleRows();
    if (source_.length)
        base::RunGuarded("list row", [&] {
            while (MeasureRowsInView(low, high)) std::tie(low, high) = VisibleRows();
        });
    std::vector<int> gone;
    for (auto& [index, cell] : used_)
        if (index < low || index >= high) gone.push_back(index);
    for (int index : gone) ReleaseCell(index);
    for (int index = low; index < high; ++index)
        if (!used_.contains(index)) UpdateCell(index);
    showing_ = false;
}

CellPtr TableView::MakeCell(int index) {
    CellPtr cell;
    bool former = std::exchange(showing_, true);
    base::RunGuarded("list row", [&] { cell = source_.cell(*this, index); });
    showing_ = former;
    return cell ? cell : New<TableCell>();  // an empty row, rather than the same error in every frame
}

void TableView::UpdateCell(int index) {
    if (index < 0 || index >= count_) return;
    ReleaseCell(index);
    CellPtr cell = MakeCell(index);
    cell->index_ = index;
    cell->SetVisible(true);
    if (!cell->Parent()) {
        cell->SetCascadeOpacity(true);
        Content().AddChild(cell);
    }
    cell->SetZ(index);  // keeps the cells in the order of their rows, for code that walks the tree
    used_[index] = cell;
    PlaceCell(*cell);
}

void TableView::ScrollToCell(int index, bool animated) {
    if (index < 0 || index >= count_) return;
    const float start = StartOf(index);
    if (IsVertical())
        SetOffset({0, fromBottom_ ? -start : GetSize().height - InnerSize().height + start}, animated);
    else
        SetOffset({-start, 0}, animated);
}

const script::Methods* TableCell::ScriptMethods() const {
    static const script::Methods methods{{{"dataIdx", script::Field<&TableCell::Number>}},
                                         Node::ScriptMethods()};
    return &methods;
}

// setDirection takes "vertical" or "horizontal", setFillOrder "topDown" or "bottomUp".
const script::Methods* TableView::ScriptMethods() const {
    using script::Args;
    using script::Method;
    using script::Object;
    static constexpr auto table = [](Object& object) -> TableView& {
        return dynamic_cast<TableView&>(object);
    };
    static constexpr auto is = [](const script::Value& word, std::string_view yes, std::string_view no) {
        if (word.RawText() != yes && word.RawText() != no)
            throw script::Error("a list asks for \"" + std::string(yes) + "\" or \"" + std::string(no) +
                                "\", not " + word.Text());
        return word.RawText() == yes;
    };
    static const script::Methods methods{
        {{"setDirection",
          [](Object& o, Args a) {
              table(o).SetDirection(is(a[0], "horizontal", "vertical") ? Direction::Horizontal
                                                                       : Direction::Vertical);
              table(o).Reload();
              table(o).ScrollToStart();
          }},
         {"setFillOrder",
          [](Object& o, Args a) { table(o).SetFillFromBottom(is(a[0], "bottomUp", "topDown")); }},
         {"setDelegate", [](Object&, Args) {}},  // does nothing: a list handles its own touches
         {"reload", Method<&TableView::Reload>},
         {"relayout", Method<&TableView::Relayout>},
         {"cellAtIndex", Method<&TableView::CellAt>},
         {"scrollToCell", Method<&TableView::ScrollToCell>},
         {"getContentOffset", [](Object& o, Args) { return script::PointTable(table(o).Offset()); }},
         {"setContentOffset",
          [](Object& o, Args a) { table(o).SetOffset(script::ReadPoint(a[0].AsTable()), a[1].IsTrue()); }}},
        ScrollView::ScriptMethods()};
    return &methods;
}

bool TableView::HandleContentTap(Vec2 world) {
    if (!source_.touched) return false;
    for (auto& [index, cell] : used_)
        if (cell->ContainsPoint(world)) {
            CellPtr touched = cell;
            source_.touched(touched);
            return true;
        }
    return false;
}

}  // namespace engine
