#pragma once
#include "engine/scrollview.h"

namespace engine {

// A cell that shows now one row, now another.
class TableCell : public Node {
  public:
    int Index() const { return index_; }  // from 0; -1 while unused
    int Number() const { return index_ + 1; }
    void SetKind(int kind) { kind_ = kind; }  // free cells of a kind come back for rows of that kind
    const script::Methods* ScriptMethods() const override;

  private:
    friend class TableView;
    int index_ = -1, kind_ = 0;
};
using CellPtr = std::shared_ptr<TableCell>;

// A long list in which only the visible rows exist.
class TableView : public ScrollView {
  public:
    struct Source {
        std::function<int()> count;
        std::function<Size(int index)> size;
        std::function<CellPtr(TableView& table, int index)> cell;  // takes a free one or makes one, and fills it
        std::function<void(CellPtr cell)> touched;                 // a tap on a row
        // How long a row is, asked once it comes into view: then `size` may guess. For lists without columns.
        std::function<float(int index)> length = nullptr;
    };
    TableView() = default;
    explicit TableView(Size size) { SetSize(size); }
    void SetSource(Source source);
    void SetColumns(int columns);      // that many cells side by side, as high as the first of them
    void SetFillFromBottom(bool on);  // the first row is the lowest; rows that don't fill the list still stand at its top

    // Both keep the list's place, counted from the first row. Asked for while cells are being built, they wait a frame.
    void Reload();    // every visible cell is built again
    void Relayout();  // only sizes and places anew
    CellPtr TakeFreeCell(int kind = 0, const std::function<bool(const TableCell& cell)>& isWanted = nullptr);  // that one before others
    CellPtr CellAt(int index) const;  // null while the row isn't visible
    void UpdateCell(int index);
    void ScrollToCell(int index, bool animated = false);
    int VisibleCount() const { return static_cast<int>(used_.size()); }
    const script::Methods* ScriptMethods() const override;

  protected:
    void Moved() override { ShowVisible(); }
    void Resized() override;
    bool Tapped(Vec2 world) override;
    bool StartsBelow() const override { return fromBottom_; }
    virtual void Measured() {}  // before any cell is made; a list may choose its place
    std::pair<int, int> InView() const;  // the first row and the one after the last
    float StartOf(int index) const { return static_cast<float>(starts_[LineOf(index)]); }  // along the list
    NodePtr Blank() const override { return New<TableView>(); }
    bool CopiesContent() const override { return false; }  // a copied list asks for rows of its own

  private:
    bool IsVertical() const { return GetDirection() != Direction::Horizontal; }
    void Measure();
    Size Whole() const;
    bool Postpone(void (TableView::*work)());
    float Free() const;  // room that the rows leave at their end
    CellPtr MakeCell(int index);
    size_t LineOf(int index) const { return static_cast<size_t>(index / columns_); }
    void Place(TableCell& cell) const;
    bool MeasureInView(int low, int high);  // whether other rows may be in view now
    void ShowVisible();
    void Release(int index);

    Source source_;
    std::vector<double> starts_{0};  // where each line of cells begins along the list, and the end of the last
    int count_ = 0, columns_ = 1;
    std::map<int, CellPtr> used_;
    std::vector<CellPtr> free_;
    bool fromBottom_ = false, showing_ = false;
};

}  // namespace engine
