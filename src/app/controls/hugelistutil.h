// Lists that grow page by page from the server: chat, mails, invitations. Behind the last row stands one that says whether
// more is coming; when it comes into view, the owner is asked once to load, and answers with Update.
#pragma once
#include "app/controls/tableviewutil.h"

struct HugeListOptions {
    std::string viewName = {};  // of a row's view, made by name or by a function
    std::function<engine::NodePtr()> make = nullptr;
    // A row's height is that of its filled view, remembered by the row's key. Until then it is this guess, or what the
    // function says, which also sees the remembered one.
    float cellHeight = 100;
    std::function<std::optional<float>(const script::Value& row, std::optional<float> known)> heightOf =
        nullptr;
    std::function<std::string(const script::Value& row)> keyOf = nullptr;
    std::function<int(const script::Value& row)> kindOf =
        nullptr;  // from 1: cells come back for rows of the same kind

    FillCell update = nullptr;
    RowTouched touched = nullptr;
    std::function<void()> loadMore = nullptr;
    bool hideStatus = false;  // the last row takes no room
    bool fromBottom = false;
};

// The last row, "base.view.uihugeliststatus": more is coming, or this was all.
class HugeListStatus : public ViewBase {
  public:
    virtual void onUpdate(float width, float height, bool complete) = 0;
};

class HugeList : public engine::TableView {
  public:
    HugeList(engine::Size size, HugeListOptions options, ListRows rows = {}, bool complete = false);
    void Update(ListRows rows, bool complete);  // the place stays
    void LoadFailed();  // it is asked again a little later
    const ListRows& Rows() const { return rows_; }

    // Heights by key: a row that changes its height writes the new one and calls Relayout.
    std::map<std::string, float> cellHeight;

  private:
    void Layout(bool refill);
    void AskForMore();
    std::string KeyOf(const script::Value& row) const;
    float HeightOf(int index);
    engine::CellPtr CellFor(int index);
    void FillRow(engine::TableCell& cell, int index);
    void FillStatus(engine::TableCell& cell);

    HugeListOptions options_;
    ListRows rows_;
    bool complete_ = false, pending_ = false, settling_ = false, relayout_ = false;
};
