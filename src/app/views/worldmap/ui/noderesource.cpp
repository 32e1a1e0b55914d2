#include "app/controls/binding.h"
#include "app/views/base/dropwidgets.h"
#include "rules/city/citymgr.h"
#include "rules/economy/dropmanager.h"

using namespace engine;

namespace {

// A reward. Currencies include the city's bonus.
class NodeResource final : public ViewBase {
    Member<Node> nodeIcon{*this, "nodeIcon"};
    Member<Text> labelAmount{*this, "labelAmount"};

    void onCreate(CallArgs args) override {  // args: reward, whether to show the amount
        const Drop drop(args[0].AsTable());
        if (!args[1].IsTrue()) return SetDrop(drop, {.icon = &*nodeIcon, .name = &*labelAmount});
        if (GetRootDropType(drop.type) != DROP_TYPE::Currency)
            return SetDrop(drop, {.icon = &*nodeIcon, .amount = &*labelAmount});
        SetDrop(drop, {.icon = &*nodeIcon});
        const double bonus = std::floor(drop.amount * City().GetCurrencyIncrease(drop.param) / 1000);
        SetLocalString(*labelAmount, drop.amount,
                       bonus > 0 ? "+" + std::to_string(static_cast<int64_t>(bonus)) : "");
    }
};

const ViewClass nodeResourceView{
    "worldmap.ui.noderesource", {.layout = "ui/worldmap/node_resource.csb"}, Make<NodeResource>};

}  // namespace
