// What special inits add to the nodes of a layout.
#pragma once
#include "app/controls/tableviewutil.h"

void InstallSpecialInits();

// Shows this number of stars in a node with "@autoStar" or "@autoStarCenter". They are copies of the layout's
// one star, a child whose name is "imgStar_" and the distance from star to star ("imgStar_20").
void SetStar(engine::Node& node, int64_t count);

class StarRow {
  public:
    void Bind(engine::Node& node, bool centered);
    bool IsBound() const { return first_; }
    void Show(int64_t count);

  private:
    engine::Node* first_ = nullptr;
    std::vector<engine::NodePtr> stars_;
    float spacing_ = 0, start_ = 0;
    bool centered_ = false;
};

// "@autoTableView": a vertical list as large as the node. The view sets these members before it sets the
// rows. Scripts in the data set fields of the same names, where autoCellViewName may be a function that
// creates a cell's view.
class AutoListView : public ListView {
  public:
    using ListView::ListView;
    std::string autoCellViewName;  // a layout file for the cells
    std::function<engine::NodePtr()> autoMake;
    std::function<void(engine::Node& cell, const script::Value& row, int index)> autoUpdateFunc;
    std::function<void(const script::Value& row, int number, engine::Node& cell)> autoTouchFunc;
};
