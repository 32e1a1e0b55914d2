// Fatigue and revival of teams.
#include "devserver/features/armylife.h"
#include "devserver/server.h"
#include "message/warmap.h"
#include "record/army.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/army/teamchanges.h"
#include "rules/army/tiredness.h"

namespace dev {
namespace {

const OnRequest rest{[](Lord& lord, const request::War_TeamTiredClear& request) {
    auto& team = lord.FindOrThrow<record::team>({.dataId = request.teamId});
    const int64_t used = std::min(request.amount, RestItemsFor(team));
    Require(used > 0, "疲劳值已经清空");
    Pay(lord, {{DROP_TYPE::Item, LogicGlobalDef.Int("War_TiredReduceItem"), static_cast<double>(used)}});
    team.Set({.tiredTime =
                  std::max(lord.Now(), team.tiredTime() - used * PointsPerRestItem() *
                                                              LogicGlobalDef.Int("War_TiredReduceTime"))});
}};

const OnRequest revive{[](Lord& lord, const request::War_ReviveTeam& request) {
    auto& army =
        lord.FindOrThrow<record::wararmy>({.teamId = request.teamId, .armyPlayerId = lord.playerId()});
    const int64_t left = army.deadTime() - lord.Now();
    Require(left > 0, "该部队没有阵亡");
    if (!CanReviveForFree()) {
        auto& joiner = lord.FindOrThrow<record::warjoiner>({.warPlayerId = lord.playerId()});
        PayGold(lord, Teams().GetReliveCost(left));
        if (!lord.IsToday(joiner.transArmyRefreshTime())) joiner.Set({.reviveArmyAmt = 0});
        joiner.Add({.reviveArmyAmt = 1});
        joiner.Set({.transArmyRefreshTime = lord.Now()});
    }
    ReviveArmy(lord, army);
}};

}  // namespace
}  // namespace dev
