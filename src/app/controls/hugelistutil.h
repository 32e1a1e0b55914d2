// Lists that grow page by page from the server: chat, mails, invitations. An additional last row says whether
// there is more. When it comes into view, `loadMore` is called once, and the owner calls Update with the new
// rows.
#pragma once
#include "app/controls/tableviewutil.h"

struct HugeListOptions {
    std::string viewName = {};  // name of a row's view, unless `make` creates the view
    std::function<engine::NodePtr()> make = nullptr;
    // The estimated height of rows whose view hasn't been filled yet. Afterwards the view's height is used,
    // and remembered by the row's key. `heightOf` can return another height; it gets the remembered one.
    float cellHeight = 100;
    std::function<std::optional<float>(const script::Value& row, std::optional<float> known)> heightOf =
        nullptr;
    // For thousands of rows: `heightOf` is only called for rows that come into view, and `guess` estimates
    // the others.
    std::function<float(const script::Value& row)> guess = nullptr;
    std::function<script::Value(const script::Value& row)> keyOf = nullptr;  // a number or a text
    // A row's kind, counted from 1. Cells are only reused for rows of the same kind.
    std::function<int(const script::Value& row)> kindOf = nullptr;

    CellFiller update = nullptr;
    RowTapHandler touched = nullptr;
    std::function<void()> loadMore = nullptr;
    bool hideStatus = false;  // the last row takes no room
    bool fromBottom = false;
};

// The view of the last row, "base.view.uihugeliststatus". It says that more rows are coming, or that this was
// all.
class HugeListStatus : public ViewBase {
  public:
    virtual void onUpdate(float width, float height, bool complete) = 0;
    const script::Methods* ScriptMethods() const override;
};

class HugeList : public RowsView {
  public:
    HugeList(engine::Size size, HugeListOptions options, ListRows rows = {}, bool complete = false);
    // Replaces the rows and keeps the scroll position. In a list that grows upwards, players who have
    // scrolled away from its start keep seeing the same row.
    void Update(ListRows rows, bool complete);
    void OnLoadFailed();  // `loadMore` is called again a little later

    // Heights by key. If a row changes its height, write the new one here and call Relayout.
    script::Table cellHeight = script::Table::New();
    const script::Methods* ScriptMethods() const override;

  protected:
    void OnRowsChanged() override { Layout(true); }
    void OnRowsMeasured() override;

  private:
    void Layout(bool refill);
    void LoadMoreRows();
    script::Value KeyOf(const script::Value& row) const;  // a number or a text
    float HeightOf(int index);
    float ExactHeightOf(int index) const;  // exact height of a row that comes into view
    engine::CellPtr MakeRowCell(int index);
    void FillRow(engine::TableCell& cell, int index);
    void FillStatus(engine::TableCell& cell);

    HugeListOptions options_;
    struct ScrollAnchor {
        float offset;  // how far the list is scrolled from its beginning
        int index = -1;  // the row that must stay where it is; -1: none
        std::string key = {};
        float start = 0;
    };
    ScrollAnchor FindScrollAnchor() const;
    int IndexOf(const ScrollAnchor& row) const;

    std::optional<ScrollAnchor> scrollAnchor_;  // set until the rows have their new places
    bool complete_ = false, pending_ = false, settling_ = false, relayout_ = false;
};
