// The arena: a run of five fights against made-up lords.
#include "devserver/economy.h"
#include "devserver/features/combat.h"
#include "native/msgtag.h"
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
constexpr int64_t day = 86400;

// The first team of that level in the towers of the lands, from the first land on.
int64_t GuardsOfLevel(int64_t level) {
    for (int64_t land = 1;; ++land)
        for (const script::Entry& stage : Config("worldmap/brush", land).Entries())
            if (const script::Table row = stage.value.AsTable(); row.Int("level") >= level)
                return Config("worldmap/monster", row.Int("monsterId")).Int("team1");
}

void Forget(World& world) {
    for (Row* piece : world.All("arenaOpponentSnap")) world.Delete(*piece);
}

void FindOpponent(Lord& lord, Row& own) {
    World& world = lord;
    Forget(world);
    const int64_t level = world.Must("player").Int("level"), fight = own.Int("fightCount");
    const auto add = [&world](const script::Table& piece) {
        world.Add("arenaOpponentSnap", {{"value", Serialize.serialize(piece)}});
    };
    add(script::Table::New({{"arenaPlayerName", fight % 2 ? "" : "北境之狼"},
                            {"arenaPlayerLevel", level},
                            {"score", own.Int("score") + 60 * fight}}));
    const script::Table opponent = Battles().StoreTeamInfo(CombatTeams().GetTeamInfoByTmpl(GuardsOfLevel(level - 6 + 2 * fight)));
    for (int64_t team = 1; team <= 3; ++team) add(script::Table::New({{"teamList", script::Table::New({{team, opponent}})}}));
    own.Set("opponentTeamTag", "opponent" + std::to_string(fight));
}

void EndRun(World& world, Row& own) {
    Forget(world);
    own.Set("fightCount", 0);
    own.Set("fightResult", 0);
    own.Set("opponentTeamTag", "");
}

int64_t Group(const Row& own) { return std::max<int64_t>(1, own.Int("scoreGrpId")); }

DropList EndFight(Lord& lord, bool won) {
    Row& own = lord.Must("lsarenaplayer");
    const int64_t fight = own.Int("fightCount");
    const script::Table row = Arena().getRewardTmpl(own.Int("arenaTmplId"), Group(own), fight);
    own.Set("fightResult", !won);
    if (!won) return {};
    own.Add("score", row.Int("winScore"));
    own.Add("winTimes", 1);
    own.Set("fightCount", fight + 1);
    if (fight == lastFight)
        EndRun(lord, own);
    else
        FindOpponent(lord, own);
    return ReadDrops(row.Sub("winDropList"));
}

TeamInfoList Opponents(const Row& own) {
    TeamInfoList teams;
    const script::Table list = Arena().Opponent().Sub("teamList");
    for (int i = 1; list && i <= list.Length(); ++i)
        teams.push_back(ArenaOpponent(Battles().BuildTeamInfo(list.Sub(i)), own));
    return teams;
}

Fight BattleOf(const Row& own) {
    const script::Table bracket = Arena().getArenaTmpl(own.Int("arenaTmplId"));
    return {.source = static_cast<int>(battle::RULES::BO3) * 256 + static_cast<int>(LogicGlobalDef.Int("CombatSource_WarArena")),
            .map = static_cast<int>(bracket.Int("combatFieldId")),
            .seconds = bracket.Number("combatMaxTime"),
            .won = [](Lord& lord) { return EndFight(lord, true); },
            .lost = [](Lord& lord) { EndFight(lord, false); }};
}

const On begin{MSG_TAG::Arena_FightBegan, [](Lord& lord, const TqrNetMsg& request) {
                   Row& own = lord.Must("lsarenaplayer");
                   Need(own.Int("fightCount") == 0, "挑战已经开始");
                   Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::ChallengeNum, 1}});
                   own.Set("fightCount", 1);
                   own.Set("scoreGrpId", Arena().GetOwnerScoreGroupTmpl(own.Number("score")).Int("id"));
                   FindOpponent(lord, own);
                   lord.Reply(request, "");
               }};

const On fight{MSG_TAG::Arena_FightStart, [](Lord& lord, const TqrNetMsg& request) {
                   Row& own = lord.Must("lsarenaplayer");
                   Need(own.Int("fightCount") > 0, "挑战已经结束");
                   const TeamInfoList teams = LentTeams(lord, request);
                   CostList costs;
                   std::vector<int64_t> skills;
                   for (int count = request.ReadCount(); count > 0; --count) {
                       skills.push_back(request.ReadLLong());
                       costs.emplace_back(DROP_TYPE::Currency, CURRENCY_TYPE::Crystal,
                                          Arena().getFightBuffTmpl().Sub(skills.back()).Number("costvalue"));
                   }
                   for (const script::Table& team : teams) AddArenaSkills(team, own, skills);
                   const bool again = own.Int("fightResult") > 0,
                              renewed = lord.Now() >= own.Int("fightRestartRefreshTime");
                   const int64_t attempt = renewed ? 1 : own.Int("fightRestart") + 1;
                   if (again)
                       costs.emplace_back(DROP_TYPE::Currency, CURRENCY_TYPE::RMB,
                                          Arena().RestartCost(attempt).Number("costValue"));
                   Pay(lord, costs);
                   if (again) own.Set("fightRestart", attempt);
                   if (again && renewed) own.Set("fightRestartRefreshTime", lord.Now() + day);
                   const int64_t seed = StartLentFight(lord, BattleOf(own), teams, Opponents(own));
                   own.Set("fightResult", 0);
                   lord.Reply(request, "", seed);
               }};

const On giveUp{MSG_TAG::Arena_FightEnd, [](Lord& lord, const TqrNetMsg& request) {
                    Row& own = lord.Must("lsarenaplayer");
                    Need(own.Int("fightCount") > 0, "挑战已经结束");
                    if (own.Int("fightResult") > 0)
                        own.Add("score",
                                Arena()
                                    .getRewardTmpl(own.Int("arenaTmplId"), Group(own), own.Int("fightCount"))
                                    .Int("loseScore"));
                    EndRun(lord, own);
                    lord.Reply(request, "");
                }};

const On rank{MSG_TAG::Arena_Rank,
              [](Lord& lord, const TqrNetMsg& request) { lord.Reply(request, ""); }};

const OnLogin season{[](Lord& lord) {
    if (Row* own = lord.One("lsarenaplayer")) own->Set("refreshTime", lord.Now() + 3 * day);
}};

}  // namespace
}  // namespace dev
