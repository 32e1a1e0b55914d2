// Lists of rows, each shown by a small view that is made once and filled again for other rows.
#pragma once
#include <tuple>

#include "engine/tableview.h"
#include "packages/mvc/viewbase.h"

// What a row holds, as whoever reads it names it.
template <class Row>
decltype(auto) RowAs(const script::Value& row) {
    if constexpr (std::is_same_v<Row, script::Value>)
        return (row);
    else if constexpr (std::is_same_v<Row, script::Table>)
        return row.AsTable();
    else if constexpr (std::is_integral_v<Row>)
        return static_cast<Row>(row.Int());
    else if constexpr (requires { typename Row::element_type; })
        return row.As<typename Row::element_type>();
    else
        return row.Need<Row>();
}

// Fills a cell's view for a row. The function names the view's own class and what the row is, and leaves out
// what it doesn't need: [](GiftCell& cell, const Record& gift, int index) { ... }. The index counts from 0.
struct FillCell : std::function<void(engine::Node& view, const script::Value& row, int index)> {
    FillCell(std::nullptr_t = nullptr) {}
    template <class F>
    requires requires { &F::operator(); }
    FillCell(F fill) : function(Typed(std::move(fill), &F::operator())) {}

  private:
    template <class F, class Result, class... A>
    static function Typed(F fill, Result (F::*)(A...) const) {
        return [fill = std::move(fill)](engine::Node& view, const script::Value& row, int index) {
            using Arguments = std::tuple<A...>;
            auto& cell = dynamic_cast<std::tuple_element_t<0, Arguments>>(view);
            if constexpr (sizeof...(A) == 1) {
                fill(cell);
            } else {
                decltype(auto) data = RowAs<std::remove_cvref_t<std::tuple_element_t<1, Arguments>>>(row);
                if constexpr (sizeof...(A) == 2)
                    fill(cell, data);
                else
                    fill(cell, data, index);
            }
        };
    }
};

// Hears of a tap on a row: [this](const Record& gift, int number, GiftCell& cell) { ... }, without what it
// doesn't need. The number counts from 1.
struct RowTouched : std::function<void(const script::Value& row, int number, engine::Node& view)> {
    RowTouched(std::nullptr_t = nullptr) {}
    template <class F>
    requires requires { &F::operator(); }
    RowTouched(F touched) : function(Typed(std::move(touched), &F::operator())) {}

  private:
    template <class F, class Result, class... A>
    static function Typed(F touched, Result (F::*)(A...) const) {
        return [touched = std::move(touched)](const script::Value& row, int number, engine::Node& view) {
            using Arguments = std::tuple<A...>;
            if constexpr (sizeof...(A) == 0) {
                touched();
            } else {
                decltype(auto) data = RowAs<std::remove_cvref_t<std::tuple_element_t<0, Arguments>>>(row);
                if constexpr (sizeof...(A) == 1)
                    touched(data);
                else if constexpr (sizeof...(A) == 2)
                    touched(data, number);
                else
                    touched(data, number, dynamic_cast<std::tuple_element_t<2, Arguments>>(view));
            }
        };
    }
};

struct ListOptions {
    // The row's view: made by name, or by a function.
    std::string viewName = {};
    std::function<engine::NodePtr()> make = nullptr;
    // One size for all cells, or one for each row; without either a cell is as large as its filled view.
    engine::Size cellSize = {};
    std::function<engine::Size(const script::Value& row, int index)> sizeOf = nullptr;

    FillCell update = nullptr;
    RowTouched touched = nullptr;
    std::function<int(const script::Value& row)> kindOf =
        nullptr;  // cells come back for rows of the same kind
    std::optional<double> appearDelay = {};  // rows come in one after another, after this many seconds
    bool spread = false;                     // views are made over several frames
    bool horizontal = false, fromBottom = false;
    bool grid = false;                       // as many cells side by side as fit
};

using ListRows = std::vector<script::Value>;

// Rows that come in one after another, in seconds.
struct ListEntrance {
    static constexpr double spacing = 0.066, grow = 0.15, settle = 0.183, whole = grow + settle;
};

// What all lists of rows have in common.
class RowsView : public engine::TableView {
  public:
    const ListRows& Rows() const { return rows_; }
    engine::NodePtr ViewAt(int index) const;  // of a visible row

    // The rows as data texts see them: one table, which they may change or replace before they reload the list.
    script::Table RowTable();
    void SetRowTable(const script::Table& rows) { table_ = rows; }
    const script::Methods* ScriptMethods() const override;

  protected:
    explicit RowsView(engine::Size size, ListRows rows = {}) : TableView(size), rows_(std::move(rows)) {}
    void SetRows(ListRows rows);
    virtual void RowsChanged() = 0;
    void Touch(const engine::TableCell& cell, const RowTouched& touched) const;
    // For the row of that key: the free cell that has shown it, if there is one. A finger may rest on its button, and another's
    // picture would stand there until the right one is loaded.
    engine::CellPtr TakeCell(int kind, const script::Value& key);

    ListRows rows_;

  private:
    void ReloadTable();

    script::Table table_;
};

class ListView : public RowsView {
  public:
    explicit ListView(engine::Size size = {}, ListRows rows = {}) : RowsView(size, std::move(rows)) {}
    void Setup(ListOptions options);
    void UpdateData(ListRows rows);  // the list keeps its place; ScrollToStart for another subject
    void RefreshRow(int index);  // fills its view again, when it shows
    bool HearsTaps() const { return options_.touched != nullptr; }  // on its rows

  protected:
    void RowsChanged() override;
    void Resized() override;
    engine::NodePtr Blank() const override { return engine::New<ListView>(); }

  private:
    void FitColumns();  // of a grid: as many as there is room for
    bool HaveRowsMoved() const;  // by themselves: his finger is on its way to another one
    engine::Size SizeOf(int index);
    engine::CellPtr CellFor(int index);
    void Fill(engine::TableCell& cell, int index);
    void Frame(double elapsed);

    ListOptions options_;
    std::vector<engine::Size> measured_;
    engine::Size lastMeasured_;
    bool relayout_ = false;
    std::optional<double> appearing_;  // seconds since the first row came in, negative during the delay
    double appearEnd_ = 0;
    engine::NodePtr ticker_;  // the list's own per-frame work: scrolling uses the node's
};

// Makes views that stand in the middle of cells of this size.
std::function<engine::NodePtr()> InMiddleOf(engine::Size cell, std::function<engine::NodePtr()> make);

void FillArea(engine::Node& area,
              const std::shared_ptr<engine::TableView>& list);  // adds it, always as large as the area
// Puts a list into the node, as large as it.
std::shared_ptr<ListView> AddList(engine::Node& area, ListOptions options);
// The same with several cells side by side. Views stand in the middle of their cells.
std::shared_ptr<ListView> AddGrid(engine::Node& area, ListOptions options);

// A layout node whose custom text holds "cellW=120, cellH=96" names the size of its list's cells.
engine::Size getCustomCellSize(const engine::Node& node, engine::Size fallback);
