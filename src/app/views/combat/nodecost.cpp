#include "app/views/base/costwidgets.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/costmgr.h"

namespace {

// One price: icon and amount, red when the player can't pay.
class NodeCost final : public ViewBase {
    void onCreate(CallArgs args) override { SetCost(*getResourceNode(), Cost(args[0].AsTable())); }
};

const ViewClass nodeCostView{"combat.nodecost", {.layout = "ui/combat/node_cost.csb"}, Make<NodeCost>};

}  // namespace
