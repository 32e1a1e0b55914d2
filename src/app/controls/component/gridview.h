// A list that scrolls down, with several cells side by side.
#pragma once
#include "app/controls/component/tableviewutil.h"

struct GridOptions {
    std::function<engine::NodePtr()> make;  // a cell's view; it stands in the middle of its cell
    engine::Size cellSize;
    std::function<void(engine::Node& view, const script::Value& entry, int index)> update;             // index from 0
    std::function<void(const script::Value& entry, int number, engine::Node& view)> touched = nullptr;  // number from 1
    bool spread = false;  // rows are made over several frames
};

class GridView : public ListView {
  public:
    explicit GridView(engine::Size size = {}) : ListView(size) {}
    void SetupGrid(GridOptions options);  // once the list has its size
    void ShowEntries(ListRows entries);   // the list keeps its place
    engine::NodePtr EntryView(int index) const;  // of a visible entry
    void RefreshEntry(int index);

  protected:
    engine::NodePtr Blank() const override { return engine::New<GridView>(); }

  private:
    void FillRow(engine::Node& row, int first);

    GridOptions grid_;
    ListRows entries_;
    int columns_ = 1;
};

// Puts a grid as large as the node into it. The node's custom text may name the cells' size.
std::shared_ptr<GridView> AddGrid(engine::Node& area, GridOptions options);
