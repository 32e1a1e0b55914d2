#include "app/controls/binding.h"

namespace {

// A score in a list of results.
class UIWarResultNode final : public ViewBase {
    Member<engine::Node> ndinfo{*this, "ndinfo"};
    Member<engine::Text> lbScore{*this, "lbScore"};

    void onCreate(CallArgs args) override {  // args: {score}
        ndinfo->SetVisible(!args[0].IsNil());
        SetLocalString(*lbScore, args[0]["score"]);
    }
};

const ViewClass warResultNodeView{
    "war.uiwarresultnode", {.layout = "ui/campaign_battle/campaign_result_node.csb"}, Make<UIWarResultNode>};

}  // namespace
