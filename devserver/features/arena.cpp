// A run in the arena: five fights against copies of other lords' teams.
#include "devserver/features/arena.h"
#include "config/arena.h"
#include "devserver/server.h"

#include "devserver/features/fights.h"
#include "message/modes.h"
#include "row/modes.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatteammgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/config.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tables/serialize.h"
#include "rules/war/arenamgr.h"
#include "rules/war/arenateams.h"

namespace dev {
namespace {

constexpr int lastFight = 5;

void EndRun(Lord& lord, row::lsarenaplayer& own) {
    ForgetOpponent(lord);
    own.Set({.fightCount = 0, .fightResult = 0, .opponentTeamTag = ""});
    GiveWeekBuff(own);  // the run may have begun in an earlier week
}

DropList EndFight(Lord& lord, bool won) {
    auto& own = lord.FindOrThrow<row::lsarenaplayer>();
    const int64_t fight = own.fightCount();
    const config::arenafight row = Arena().getRewardTmpl(own.arenaTmplId(), ScoreGroupOfRun(own), fight);
    own.Set({.fightResult = !won});
    if (!won) return {};
    own.Add({.score = row.winScore(), .winTimes = 1});
    RewardNewScoreGroup(lord);
    own.Set({.fightCount = fight + 1});
    if (fight == lastFight)
        EndRun(lord, own);
    else
        FindOpponent(lord);
    return ReadDrops(row.winDropList());
}

TeamInfoList OpponentTeams(const row::lsarenaplayer& own) {
    TeamInfoList teams;
    const script::Table list = Arena().Opponent().Sub("teamList");
    for (int i = 1; list && i <= list.Length(); ++i)
        teams.push_back(BuildArenaOpponent(Battles().BuildTeamInfo(list.Sub(i)), own));
    return teams;
}

Fight ArenaFightTerms(const row::lsarenaplayer& own) {
    const config::arena bracket = Arena().getArenaTmpl(own.arenaTmplId());
    return {.source = static_cast<int>(battle::RULES::BO3) * 256 +
                      static_cast<int>(LogicGlobalDef.Int("CombatSource_WarArena")),
            .map = static_cast<int>(bracket.combatFieldId()),
            .place = "竞技场",
            .seconds = bracket.combatMaxTime(),
            .won = [](Lord& lord) { return EndFight(lord, true); },
            .lost = [](Lord& lord) { EndFight(lord, false); }};
}

const OnRequest begin{[](Lord& lord, const request::Arena_FightBegan&) {
    row::lsarenaplayer& own = ArenaRow(lord);
    Require(own.fightCount() == 0, "挑战已经开始");
    Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::ChallengeNum, 1}});
    own.Set({.fightCount = 1, .scoreGrpId = Arena().GetOwnerScoreGroupTmpl(own.score()).id()});
    FindOpponent(lord);
}};

const OnRequest arenaFight{[](Lord& lord, const request::Arena_FightStart& request) {
    auto& own = lord.FindOrThrow<row::lsarenaplayer>();
    Require(own.fightCount() > 0, "挑战已经结束");
    const TeamInfoList teams = LendSoldiers(lord, request.teamIds);
    Require(std::ssize(teams) >= Arena().getArenaTmpl(own.arenaTmplId()).combatTeamAmt(), "请选择部队");
    CostList costs;
    for (const int64_t buff : request.buffs)
        costs.emplace_back(DROP_TYPE::Currency, CURRENCY_TYPE::Crystal,
                           Arena().getFightBuffTmpl().Sub(buff).costvalue());
    for (const script::Table& team : teams) AddArenaSkills(team, own, request.buffs);
    const bool again = own.fightResult() > 0, renewed = lord.Now() >= own.fightRestartRefreshTime();
    const int64_t attempt = renewed ? 1 : own.fightRestart() + 1;
    if (again)
        costs.emplace_back(DROP_TYPE::Currency, CURRENCY_TYPE::RMB, Arena().RestartCost(attempt).costValue());
    Pay(lord, costs);
    if (again) own.Set({.fightRestart = attempt});
    if (again && renewed) own.Set({.fightRestartRefreshTime = lord.DayOf(lord.Now()) + secondsPerDay});
    const int64_t seed = StartLentFight(lord, ArenaFightTerms(own), teams, OpponentTeams(own));
    own.Set({.fightResult = 0});
    return reply::Arena_FightStart{.seed = seed};
}};

const OnRequest arenaEnd{[](Lord& lord, const request::Arena_FightEnd&) {
    auto& own = lord.FindOrThrow<row::lsarenaplayer>();
    Require(own.fightCount() > 0, "挑战已经结束");
    if (OpenFight* fight = lord.fight.get();
        fight && !fight->IsSettled() && fight->terms.source == ArenaFightTerms(own).source)
        // A fight that a lost connection has interrupted: if it stayed, it would end as
        // a defeat in the next run.
        lord.fight = nullptr;
    if (own.fightResult() > 0)
        own.Add({.score = Arena()
                              .getRewardTmpl(own.arenaTmplId(), ScoreGroupOfRun(own), own.fightCount())
                              .loseScore()});
    EndRun(lord, own);
}};

}  // namespace
}  // namespace dev
