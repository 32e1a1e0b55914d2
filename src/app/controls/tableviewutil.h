// Lists of rows. Each row is shown by a small view, which is created once and filled again for other rows.
#pragma once
#include <tuple>

#include "engine/tableview.h"
#include "packages/mvc/viewbase.h"

// Converts the value of a row to the type that a caller names.
template <class Row>
decltype(auto) RowAs(const script::Value& row) {
    if constexpr (std::is_same_v<Row, script::Value>)
        return (row);
    else if constexpr (std::is_base_of_v<script::Table, Row>)
        return Row(row.AsTable());
    else if constexpr (std::is_integral_v<Row>)
        return static_cast<Row>(row.Int());
    else if constexpr (requires { typename Row::element_type; })
        return row.As<typename Row::element_type>();
    else
        return row.GetOrThrow<Row>();
}

// Fills a cell's view for a row: [](GiftCell& cell, const Record& gift, int index) { ... }. The parameters
// have the view's own class and the type of the row. The index counts from 0. Parameters that the function
// doesn't need may be omitted.
struct CellFiller : std::function<void(engine::Node& view, const script::Value& row, int index)> {
    CellFiller(std::nullptr_t = nullptr) {}
    template <class F>
    requires requires { &F::operator(); }
    CellFiller(F fill) : function(AdaptArguments(std::move(fill), &F::operator())) {}

  private:
    template <class F, class Result, class... A>
    static function AdaptArguments(F fill, Result (F::*)(A...) const) {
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

// Called for a tap on a row: [this](const Record& gift, int number, GiftCell& cell) { ... }. Parameters that
// it doesn't need may be omitted. The number counts from 1.
struct RowTapHandler : std::function<void(const script::Value& row, int number, engine::Node& view)> {
    RowTapHandler(std::nullptr_t = nullptr) {}
    template <class F>
    requires requires { &F::operator(); }
    RowTapHandler(F touched) : function(AdaptArguments(std::move(touched), &F::operator())) {}

  private:
    template <class F, class Result, class... A>
    static function AdaptArguments(F touched, Result (F::*)(A...) const) {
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
    // The name of a row's view, or a function that creates the view.
    std::string viewName = {};
    std::function<engine::NodePtr()> make = nullptr;
    // One size for all cells, or one for each row. Without either, a cell is as large as its filled view.
    engine::Size cellSize = {};
    std::function<engine::Size(const script::Value& row, int index)> sizeOf = nullptr;

    CellFiller update = nullptr;
    RowTapHandler touched = nullptr;
    std::function<int(const script::Value& row)> kindOf = nullptr;  // cells are only reused within a kind
    std::optional<double> appearDelay = {};  // rows appear one after another, after this many seconds
    bool spread = false;  // views are created over several frames
    bool horizontal = false, fromBottom = false;
    bool grid = false;  // as many cells side by side as fit
};

using ListRows = std::vector<script::Value>;

// Times for rows that appear one after another, in seconds.
struct ListEntrance {
    static constexpr double spacing = 0.066, grow = 0.15, settle = 0.183, whole = grow + settle;
};

// Base class of all lists of rows.
class RowsView : public engine::TableView {
  public:
    const ListRows& Rows() const { return rows_; }
    engine::NodePtr ViewAt(int index) const;  // null if the row isn't visible

    // The rows as scripts in the data see them: one table, which they may change or replace before they
    // reload the list.
    script::Table RowTable();
    void SetRowTable(const script::Table& rows) { table_ = rows; }
    const script::Methods* ScriptMethods() const override;

  protected:
    explicit RowsView(engine::Size size, ListRows rows = {}) : TableView(size), rows_(std::move(rows)) {}
    void SetRows(ListRows rows);
    virtual void OnRowsChanged() = 0;
    void CallRowTapHandler(const engine::TableCell& cell, const RowTapHandler& touched) const;
    // A free cell for the row with this key, if possible the one that has shown it. A finger may rest on that
    // cell's button, and another cell would show a wrong picture until the right one is loaded.
    engine::CellPtr ReuseOrCreateCell(int kind, const script::Value& key);

    ListRows rows_;

  private:
    void ReloadTable();

    script::Table table_;
};

class ListView : public RowsView {
  public:
    explicit ListView(engine::Size size = {}, ListRows rows = {}) : RowsView(size, std::move(rows)) {}
    void Setup(ListOptions options);
    void UpdateData(ListRows rows);  // keeps the scroll position; for other content, call ScrollToStart
    void RefreshRow(int index);  // fills its view again if it is visible
    bool HandlesTaps() const { return options_.touched != nullptr; }  // whether taps on rows have a handler

  protected:
    void OnRowsChanged() override;
    void Resized() override;
    engine::NodePtr MakeEmptyCopy() const override { return engine::New<ListView>(); }

  private:
    void FitColumns();  // gives a grid as many columns as there is room for
    // Whether a visible cell is about to show another row, which the player's finger might hit by mistake.
    bool HaveRowsMoved() const;
    engine::Size SizeOf(int index);
    engine::CellPtr MakeRowCell(int index);
    void Fill(engine::TableCell& cell, int index);
    void Frame(double elapsed);

    ListOptions options_;
    std::vector<engine::Size> measured_;
    engine::Size lastMeasured_;
    bool relayout_ = false;
    std::optional<double> appearing_;  // seconds since the first row has appeared, negative during the delay
    double appearEnd_ = 0;
    engine::NodePtr ticker_;  // runs the list's per-frame update, because scrolling uses the list node's own
};

// Returns a function that creates views, each centred in a cell of this size.
std::function<engine::NodePtr()> CenteredViewMaker(engine::Size cell, std::function<engine::NodePtr()> make);

// Adds a list to the area, and keeps it as large as the area.
void FillArea(engine::Node& area, const std::shared_ptr<engine::TableView>& list);
// Adds a list to the node, as large as the node.
std::shared_ptr<ListView> AddList(engine::Node& area, ListOptions options);
// Adds a list with several cells side by side. Views are centred in their cells.
std::shared_ptr<ListView> AddGrid(engine::Node& area, ListOptions options);

// The size of a list's cells from the layout property of its node ("cellW=120, cellH=96"), or the fallback.
engine::Size getCustomCellSize(const engine::Node& node, engine::Size fallback);
