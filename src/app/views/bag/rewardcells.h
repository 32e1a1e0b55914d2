// Rewards in a popup: one cell each, in one row as long as they fit, around the container's origin.
#pragma once
#include "app/views/base/dropcell.h"

class RewardCells {
  public:
    struct Options {
        DropLook look = {};
        script::Function onClick = {};  // gets the cell's slot
        bool largeRows = false;         // rows of five, larger
        bool popsIn = true;             // one after another
        const char* layout = "ui/bag/bag_get_node.csb";
    };
    // The space between two cells is that from the container to the marker. Answers what further rows add to
    // the height of one.
    float Show(engine::Node& container, const engine::Node& spaceMarker, const DropList& drops,
               const Options& options);
    void FlyOut() const;  // every reward flies to its place on the bars

  private:
    struct Cell {
        Drop drop;
        engine::NodePtr node;
    };
    std::vector<Cell> cells_;
};

void GrowBand(const Maybe<engine::Node>& band, float more);  // ours, as far as the screen goes

// Rewards come as {type, param, amount}, as prices {type, param, value} or as "tempdrop" records.
DropList ReadRewards(const script::Value& list);
