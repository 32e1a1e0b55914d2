#include "app/views/base/dropwidgets.h"
#include "app/views/combat/layoutsize.h"
#include "base/format.h"
#include "engine/action.h"
#include "engine/timeline.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/dropmanager.h"
#include "rules/tables/localization.h"

namespace {

// A reward of a battle. It appears after a delay, so that a row of rewards is revealed one by one.
class NodeResultDrop final : public ViewBase {
    Member<engine::Node> nodeIcon{*this, "nodeIcon"};
    Member<engine::Text> labelName{*this, "labelName"}, labelAmount{*this, "labelAmount"};

    void onCreate(CallArgs args) override {  // reward, delay in seconds
        const Drop drop(args[0].AsTable());
        const bool isCurrency = drop.type == DROP_TYPE::Currency;
        if (isCurrency) {
            SetDrop(drop, {.icon = &*nodeIcon});
            labelName->SetText(GetDesc("{1}", drop.amount));
        } else {
            SetDrop(drop, {.icon = &*nodeIcon, .amount = &*labelAmount, .name = &*labelName});
        }
        if (isCurrency) labelAmount->SetVisible(false);
        engine::Timeline& timeline = engine::Timeline::Of(*getResourceNode());
        getResourceNode()->SetVisible(false);
        Run(engine::Sequence({engine::Wait(args[1].Number()), engine::Call([this, &timeline] {
                                  getResourceNode()->SetVisible(true);
                                  timeline.Play("show");
                              })}));
        AdoptLayoutSize(*this);
    }
};

const ViewClass nodeResultDropView{
    "combat.noderesultdrop", {.layout = "ui/combat/node_result_drop.csb"}, Make<NodeResultDrop>};

}  // namespace
