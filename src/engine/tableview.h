#pragma once
#include "engine/scrollview.h"

namespace engine {

// A cell of a list, which is reused for other rows.
class TableCell : public Node {
  public:
    int Index() const { return index_; }  // from 0; -1 while unused
    int Number() const { return index_ + 1; }
    void SetKind(int kind) { kind_ = kind; }  // free cells are only reused for rows of the same kind
    const script::Methods* ScriptMethods() const override;

  private:
    friend class TableView;
    int index_ = -1, kind_ = 0;
};
using CellPtr = std::shared_ptr<TableCell>;

// A long list in which only the visible rows have cells.
class TableView : public ScrollView {
  public:
    struct Source {
        std::function<int()> count;
        std::function<Size(int index)> size;
        // Returns a cell with the row's content: a free one or a new one.
        std::function<CellPtr(TableView& table, int index)> cell;
        std::function<void(CellPtr cell)> touched;                 // called for a tap on a row
        // Returns the exact length of a row once the row comes into view. `size` may then return an estimate.
        // Only for lists with one column.
        std::function<float(int index)> length = nullptr;
    };
    TableView() = default;
    explicit TableView(Size size) { SetSize(size); }
    void SetSource(Source source);
    void SetColumns(int columns);  // number of cells side by side; each line is as high as its first cell
    // The first row is the lowest; rows that don't fill the list are still at its top.
    void SetFillFromBottom(bool on);

    // Both functions keep the list's scroll position, measured from the first row. When called while cells
    // are being built, they run in the next frame.
    void Reload();  // every visible cell is built again
    void Relayout();  // updates only sizes and places
    // Returns a cell that no row uses, or null. Prefers cells for which `isWanted` returns true.
    CellPtr TakeFreeCell(int kind = 0, const std::function<bool(const TableCell& cell)>& isWanted = nullptr);
    CellPtr CellAt(int index) const;  // null while the row isn't visible
    void UpdateCell(int index);
    void ScrollToCell(int index, bool animated = false);
    int VisibleCount() const { return static_cast<int>(used_.size()); }
    const script::Methods* ScriptMethods() const override;

  protected:
    void Moved() override { ShowVisible(); }
    void Resized() override;
    bool HandleContentTap(Vec2 world) override;
    bool GrowsUpwards() const override { return fromBottom_; }
    // Called before any cell is made; a list may set its scroll position here.
    virtual void OnRowsMeasured() {}
    std::pair<int, int> VisibleRows() const;  // the visible rows: the first, and the one after the last
    // Distance from the start of the list.
    float StartOf(int index) const { return static_cast<float>(starts_[LineOf(index)]); }
    NodePtr MakeEmptyCopy() const override { return New<TableView>(); }
    // A copied list gets its rows from a source of its own.
    bool CopiesContent() const override { return false; }

  private:
    bool IsVertical() const { return GetDirection() != Direction::Horizontal; }
    void MeasureRows();
    Size ContentSize() const;
    bool PostponeWhileShowing(void (TableView::*work)());
    float UnfilledLength() const;
    CellPtr MakeCell(int index);
    size_t LineOf(int index) const { return static_cast<size_t>(index / columns_); }
    void PlaceCell(TableCell& cell) const;
    bool MeasureRowsInView(int low, int high);  // returns whether other rows may be in view now
    void ShowVisible();
    void ReleaseCell(int index);

    Source source_;
    // Where each line of cells begins along the list, and the end of the last.
    std::vector<double> starts_{0};
    int count_ = 0, columns_ = 1;
    std::map<int, CellPtr> used_;
    std::vector<CellPtr> free_;
    bool fromBottom_ = false, showing_ = false;
};

}  // namespace engine
