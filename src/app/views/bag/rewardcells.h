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
    void FlyOut() const;  // rewards fly to their icons in the currency bars

  private:
    struct Cell {
        Drop drop;
        engine::NodePtr node;
    };
    std::vector<Cell> cells_;
};

// Makes the band, if the layout has one, higher by `more`, up to the height of the screen.
void GrowBand(const Maybe<engine::Node>& band, float more);

// Rewards come as {type, param, amount}, as prices {type, param, value} or as "tempdrop" records.
DropList ReadRewards(const script::Value& list);
