#include "app/views/base/costwidgets.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/costmgr.h"

namespace {

// A price with icon and amount, red if the player can't pay.
class NodeCost final : public ViewBase {
    void onCreate(CallArgs args) override { SetCost(*getResourceNode(), Cost(args[0].AsTable())); }
};

const ViewClass nodeCostView{"combat.nodecost", {.layout = "ui/combat/node_cost.csb"}, Make<NodeCost>};

}  // namespace
