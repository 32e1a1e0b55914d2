// Rewards in a popup: one cell each, centred on the container's origin, in a single row if they fit.
#pragma once
#include "app/views/base/dropcell.h"

class RewardCells {
  public:
    struct Options {
        DropLook look = {};
        script::Function onClick = {};  // gets the tapped cell's quality frame
        bool largeRows = false;  // larger cells in rows of five
        bool popsIn = true;  // cells appear one after another
        const char* layout = "ui/bag/bag_get_node.csb";
    };
    // The distance from the container to `spaceMarker` sets the distance between cells. Returns the height
    // that is needed in addition to that of a single row.
    float Show(engine::Node& container, const engine::Node& spaceMarker, const DropList& drops,
               const Options& options);
    void FlyRewardsToBars() const;  // rewards fly to their icons in the currency bars

  private:
    struct Cell {
        Drop drop;
        engine::NodePtr node;
    };
    std::vector<Cell> cells_;
};

// Makes the coloured band behind the rewards taller by `more`, at most as tall as the screen. Does nothing if
// the layout has no band.
void GrowBand(const Maybe<engine::Node>& band, float more);

// Reads a list of rewards. Each is {type, param, amount}, a price {type, param, value} or a "tempdrop"
// record.
DropList ReadRewards(const script::Value& list);
