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
    // For thousands of rows: heightOf is asked for those that come into view, and this one guesses until then.
    std::function<float(const script::Value& row)> guess = nullptr;
    std::function<script::Value(const script::Value& row)> keyOf = nullptr;  // a number or a text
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
    const script::Methods* ScriptMethods() const override;
};

class HugeList : public RowsView {
  public:
    HugeList(engine::Size size, HugeListOptions options, ListRows rows = {}, bool complete = false);
    // The place stays; in a list that grows upwards whoever has left its beginning goes on reading the same row.
    void Update(ListRows rows, bool complete);
    void LoadFailed();  // it is asked again a little later

    // Heights by key: a row that changes its height writes the new one and calls Relayout.
    script::Table cellHeight = script::Table::New();
    const script::Methods* ScriptMethods() const override;

  protected:
    void RowsChanged() override { Layout(true); }
    void Measured() override;

  private:
    void Layout(bool refill);
    void AskForMore();
    script::Value KeyOf(const script::Value& row) const;  // a number or a text
    float HeightOf(int index);
    float LengthOf(int index) const;  // of a row that comes into view
    engine::CellPtr CellFor(int index);
    void FillRow(engine::TableCell& cell, int index);
    void FillStatus(engine::TableCell& cell);

    HugeListOptions options_;
    struct Reading {
        float offset;  // from the beginning
        int index = -1;  // of the row that shall stay where it is; -1: none
        std::string key = {};
        float start = 0;
    };
    Reading WhatIsRead() const;
    int IndexOf(const Reading& row) const;

    std::optional<Reading> reading_;  // until the rows have their new places
    bool complete_ = false, pending_ = false, settling_ = false, relayout_ = false;
};
