#include "app/controls/popup.h"
#include "app/views/war/uiwardispatcharmy.h"

namespace {

// Picks teams for the defence of the capital in the war's tutorial. The callback runs
// when the player has sent them, after the popup has closed.
class UIWarDispatchTeamGuide final : public UIWarDispatchArmy {
    void onCreate(CallArgs args) override {  // args: city, callback
        Start(args[0].Int(), {.controls = CLOSE | FILL_UP | DISPATCH,
                              .dispatch = [this, dispatched = args[1].AsFunction()](const TeamIds&) {
                                  const script::Function next = dispatched;
                                  CloseSecondaryView(*this);
                                  next();
                              }});
    }
};

const ViewClass warDispatchTeamGuideView{
    "war.uiwardispatchteamguide",
    {.layout = "ui/campaign_battle/campaign_expedition.csb", .popup = true},
    Make<UIWarDispatchTeamGuide>};

}  // namespace
