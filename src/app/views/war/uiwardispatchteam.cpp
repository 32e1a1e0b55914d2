#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/popup.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/campaignmap/warnotices.h"
#include "app/models/guide/guideview.h"
#include "app/models/guide/wartutorialsteps.h"
#include "app/views/war/uiwardispatcharmy.h"
#include "message/warmap.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

namespace {

// Sends teams to a city of the war map, on foot or by teleport.
class UIWarDispatchTeam final : public UIWarDispatchArmy {
    void onCreate(CallArgs args) override {  // args: city, country that the teams fight for
        const int64_t city = args[0].Int(), country = args[1].Int();
        Start(city,
              {.dispatch = [this, city, country](const TeamIds& teams) { MoveTeams(teams, city, country); },
               .teleport = [this, city](const TeamIds& teams) { Teleport(teams, city); }});
        if (WarTutorial().IsCityLocked(city)) btDispatch->Attach<IgnoredByGuides>();
    }

    void MoveTeams(const TeamIds& teams, int64_t city, int64_t country) {
        if (WarTutorial().IsCityLocked(city)) {
            FloatMsg("请顺序占领引导城", false);
            if (const std::string next = TutorialSteps().DescribeNextCityToAttack(); !next.empty())
                FloatMsg(next);
            return;
        }
        request::War_MoveArmy march{.playerId = PlayerId(), .countryId = country, .orders = {}};
        for (int64_t team : teams) march.orders.push_back({.teamId = team, .cityId = city});
        AskServer(*this, march, [this] { CloseSecondaryView(*this); });
        if (!WarTutorial().isGuide) Campaign().Notices().OnWarMoveArmySent(teams);
    }

    void Teleport(const TeamIds& teams, int64_t city) {
        if (WarTutorial().IsCityLocked(city)) return;
        AskServer(*this, request::War_TransArmy{.playerId = PlayerId(), .cityId = city, .teamIds = teams},
                  [this] { CloseSecondaryView(*this); });
    }
};

const ViewClass warDispatchTeamView{"war.uiwardispatchteam",
                                    {.layout = "ui/campaign_battle/campaign_expedition.csb", .popup = true},
                                    Make<UIWarDispatchTeam>};

}  // namespace
