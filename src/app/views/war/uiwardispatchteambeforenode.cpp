#include "app/views/war/teampicker.h"
#include "app/views/war/teamrow.h"
#include "config/warmap.h"
#include "record/army.h"
#include "rules/war/campaignmapmgr.h"

namespace {

// A team that can assassinate at a gate, unless it is too tired.
class UIWarDispatchTeambeForeNode final : public TeamRow, public PickedTeam {
    void onCreate(CallArgs args) override {
        TeamRow::onCreate(args);
        PrepareForList();
    }
    void onUpdate(const PtrTo<record::team>& team, bool chosen) override {
        ShowTeam(team);
        ShowTiredness(team, War().GetWarCityCofig().tired());
        ShowChosen(chosen);
    }
};

const ViewClass warDispatchTeambeForeNodeView{"war.uiwardispatchteambeforenode",
                                              {.layout = "ui/campaign_battle/campaign_expedition_node.csb"},
                                              Make<UIWarDispatchTeambeForeNode>};

}  // namespace
