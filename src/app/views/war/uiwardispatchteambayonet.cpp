#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/popup.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/team/tiredness.h"
#include "app/views/war/teampicker.h"
#include "base/mismatch.h"
#include "message/battles.h"
#include "record/army.h"
#include "record/battles.h"
#include "record/warmap.h"
#include "rules/social/mailexparam.h"
#include "rules/war/campaignmapmgr.h"

namespace {

// Picks a single team for an assassination during the battle at a city's gate. The server runs the fight, and
// the player watches it.
class UIWarDispatchTeamBayonet final : public TeamPicker {
    int64_t cityId = 0, target = 0;

    void onCreate(CallArgs args) override {  // args: city, dataId of the gate's battle
        cityId = args[0].Int();
        target = args[1].Int();
        if (!War().City(cityId) || !War().Joiner() || !War().GetCityConfig(cityId))
            throw base::Mismatch("there is no war city %d", cityId);
        Start("war.uiwardispatchteambeforenode",
              [this](const auto&, const auto& army) { return army.cityId() == cityId; });
        onTap = [this](int64_t team) {
            selTeamId = team == selTeamId ? 0 : team;
            ShowTeams();
        };
        btDispatch->OnClick([this] { Assassinate(); });
    }

    void Assassinate() {
        const auto team = GetRecord<record::team>(selTeamId);
        const auto city = War().City(cityId);
        if (team && IsTooTired(*team)) return FloatMsg("所选部队疲劳度超上限，不能行动", false);
        if (OneRecord<record::warcitybattle>({.cityId = cityId}) || !city || city->durable() <= 0)
            return FloatMsg("已不在城门战，不能进行刺杀", false);
        if (!team) return;
        AskServer(*this,
                  request::War_Assasin{.playerId = PlayerId(), .teamId = selTeamId, .battleId = target},
                  [this](const reply::War_Assasin& fight) {
                      CloseSecondaryView(*this);
                      Watch(cityId, ReadPieces(fight.record));
                  });
    }

    // Shows the fight, then returns to the city's battle. The battle's records are also updated during the
    // fight, so that the battle's scene can continue.
    static void Watch(int64_t city, const script::Table& replay) {
        const auto goBack = [city](const FieldPtr&) {
            Campaign().EnterCityBattle(city);
            Campaign().WatchCityBattle(city, false);
        };
        if (replay && Combats().PlayCombatCamera(replay, goBack)) Campaign().WatchCityBattle(city, true);
    }
};

const ViewClass warDispatchTeamBayonetView{
    "war.uiwardispatchteambayonet",
    {.layout = "ui/campaign_battle/campaign_expedition.csb", .popup = true},
    Make<UIWarDispatchTeamBayonet>};

}  // namespace
