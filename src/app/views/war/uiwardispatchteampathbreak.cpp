#include "app/controls/askserver.h"
#include "app/controls/popup.h"
#include "app/views/war/barrierteams.h"
#include "app/views/war/teampicker.h"
#include "message/warmap.h"
#include "record/army.h"
#include "record/warmap.h"

namespace {

// Sends a team to break through a road barrier.
class UIWarDispatchTeamSelectOne final : public TeamPicker {
    void onCreate(CallArgs args) override {  // args: table row of the barrier
        const Barrier barrier(args[0]);
        Start("war.uiwardispatchteamnodepathbreak",
              [&](const record::team& team, const record::wararmy& army) {
                  return barrier.CanBeAttackedBy(team, army);
              });
        onTap = [this](int64_t team) {
            if (team == selTeamId) return;
            selTeamId = team;
            ShowTeams();
        };
        btDispatch->OnClick([this, road = barrier.road] {
            if (selTeamId)
                AskServer(
                    *this,
                    request::War_PathBreakClear{.playerId = PlayerId(), .teamId = selTeamId, .pathKey = road},
                    [this] { CloseSecondaryView(*this); });
        });
    }
};

const ViewClass warDispatchTeamSelectOneView{
    "war.uiwardispatchteampathbreak",
    {.layout = "ui/campaign_battle/campaign_expedition.csb", .popup = true},
    Make<UIWarDispatchTeamSelectOne>};

}  // namespace
