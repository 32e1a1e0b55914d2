#include "config/arena.h"
#include "config/lands.h"
#include "devserver/features/arena.h"
#include "devserver/features/mail.h"
#include "devserver/markup.h"
#include "message/modes.h"
#include "record/army.h"
#include "record/player.h"
#include "row/modes.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/clock/servertime.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tables/serialize.h"
#include "rules/war/arenamgr.h"

namespace dev {
namespace {

constexpr int64_t week = 7 * secondsPerDay, firstScore = 1000;

int64_t BracketOf(Lord& lord) {
    int64_t bracket = 1;
    while (const config::arena next = Arena().getArenaTmpl(bracket + 1)) {
        if (next.playerLv() > lord.FindOrThrow<record::player>().level()) break;
        ++bracket;
    }
    return bracket;
}

// Begins a new week for the lord. In the middle of a run, the lord keeps their bracket and buff, since they
// may be choosing teams for the next fight.
void BeginWeek(Lord& lord, row::lsarenaplayer& own) {
    own.Set({.refreshTime = Arena().NextPayday(), .weekGroup = 0});
    if (own.fightCount()) return;
    own.Set({.arenaTmplId = BracketOf(lord)});
    GiveWeekBuff(own);
}

std::vector<Lord*> RankedLords(Realm& realm, int64_t bracket) {
    std::vector<Lord*> lords = realm.Lords();
    std::erase_if(lords, [bracket](Lord* lord) {
        const auto* own = lord->FindOne<row::lsarenaplayer>();
        return !own || own->arenaTmplId() != bracket || own->winTimes() == 0;
    });
    std::ranges::stable_sort(lords, std::greater(),
                             [](Lord* lord) { return lord->FindOrThrow<row::lsarenaplayer>().score(); });
    return lords;
}

// ---- the ranking

const OnRequest ranking{[](Lord& lord, const request::Arena_Rank&) {
    const auto most = static_cast<size_t>(LogicGlobalDef.Int("Arena_ScoreRankAmount"));
    std::vector<Lord*> lords = RankedLords(lord.realm(), ArenaRow(lord).arenaTmplId());
    lords.resize(std::min(most, lords.size()));
    int64_t place = 0;
    for (Lord* other : lords) {
        const auto& player = other->FindOrThrow<record::player>();
        const auto& theirs = other->FindOrThrow<row::lsarenaplayer>();
        Fields row = record::arenaplayerrank::Fields{.dataId = scoreRanking + ++place,
                                                     .arenaPlayerId = other->playerId(),
                                                     .arenaPlayerName = player.name(),
                                                     .arenaPlayerLevel = player.level(),
                                                     .score = theirs.score(),
                                                     .winTimes = theirs.winTimes()};
        ScopedRecordSource scope(*other);
        for (const auto* team : other->All<record::team>()) {
            const auto* hero = other->Find<record::hero>(team->heroId());
            const script::Table info = hero ? CombatTeams().GetTeamInfoByData(team->id()) : nullptr;
            const std::string slot = std::to_string(team->pos());
            if (!info || team->pos() > 4) continue;
            row.push_back({"heroTmplId" + slot, hero->tmplId()});
            row.push_back({"heroStar" + slot, hero->star()});
            row.push_back({"heroLevel" + slot, hero->level()});
            row.push_back(
                {"fightPower" + slot, static_cast<int64_t>(Soldiers().GetTeamInfoFightPower(info))});
        }
        lord.SendToClient(record::arenaplayerrank::recordTag, row);
    }
}};

// ---- the end of the week

config::arenaplace RankReward(int64_t bracket, int64_t place) {
    const ConfigTable<config::arenaplace> bands = Arena().getArenaRankRewwardTmpl(bracket);
    config::arenaplace reward;
    for (int i = 1; place <= LogicGlobalDef.Int("Arena_ScoreRankAmount") && i <= bands.Length(); ++i)
        if (bands.Sub(i).rank() <= place) reward = bands.Sub(i);
    return reward;
}

// Pays the lords who fought in the week for their place and their score group.
void RewardBracket(Realm& realm, int64_t bracket) {
    int64_t place = 0;
    for (Lord* lord : RankedLords(realm, bracket)) {
        const auto& own = lord->FindOrThrow<row::lsarenaplayer>();
        ++place;
        if (!own.weekGroup()) continue;
        if (const config::arenaplace reward = RankReward(bracket, place))
            Send(*lord, {.name = "竞技场排名奖励",
                         .text = Markup("您本周在竞技场排在第{rank}名，这是您的奖励。",
                                        {{"rank", std::to_string(place)}}),
                         .gifts = ReadDrops(reward.dropList())});
        const int64_t group = Arena().GetOwnerScoreGroupTmpl(own.score()).id();
        if (const config::medalreward reward = Arena().getGroupRewardTmpl(bracket, group))
            Send(*lord, {.name = "竞技场段位奖励",
                         .text = "这是您本周竞技场段位的奖励。",
                         .gifts = ReadDrops(reward.endDropList())});
    }
}

const DailyTimer midnight{0, 0, [](Realm& realm) {
    constexpr int monday = 2;
    const std::vector<Lord*> lords = realm.Lords();
    if (lords.empty()) return;
    ScopedRecordSource any(*lords.front());
    if (ServerDate().weekday != monday) return;
    for (int64_t bracket = 1; Arena().getArenaTmpl(bracket); ++bracket) RewardBracket(realm, bracket);
    for (Lord* lord : lords)
        if (auto* own = lord->FindOne<row::lsarenaplayer>()) BeginWeek(*lord, *own);
}};

const OnLogin enter{[](Lord& lord) { ArenaRow(lord); }};

// ---- opponents

// Returns a team of guards of at least that level for an invented opponent: the first one in
// the towers of the lands.
int64_t GuardsOfLevel(int64_t level) {
    for (int64_t land = 1;; ++land)
        for (const config::towerstage& stage : ConfigList<config::towerstage>(land).Rows())
            if (stage.level() >= level) return Config<config::guards>(stage.monsterId()).team1();
}

// The lord's teams in their present state, with the soldiers that they have.
TeamInfoList FirstTeamsOf(Lord& lord, int64_t most) {
    ScopedRecordSource scope(lord);
    auto teams = lord.All<record::team>();
    std::ranges::stable_sort(teams, {}, [](const record::team* team) { return team->pos(); });
    TeamInfoList infos;
    for (const auto* team : teams)
        if (const script::Table info = CombatTeams().GetTeamInfoByData(team->id());
            info && std::ssize(infos) < most)
            infos.push_back(Battles().TeamInfoForSaving(info));
    return infos;
}

struct Opponent {
    int64_t id = 0, level = 0, score = 0;  // id 0: an invented opponent
    std::string name;
    TeamInfoList teams;
};

Opponent FindNearOpponent(Lord& lord, const row::lsarenaplayer& own) {
    const std::string met = "," + own.opponentTeamTag() + ",";
    const int64_t level = lord.FindOrThrow<record::player>().level(), score = own.score(),
                  most = Arena().getArenaTmpl(own.arenaTmplId()).combatTeamAmt();
    std::map<std::tuple<int64_t, int64_t, int64_t>, Lord*> others;
    for (Lord* other : lord.realm().Lords()) {
        if (other == &lord || BracketOf(*other) != BracketOf(lord) ||
            met.find("," + std::to_string(other->playerId()) + ",") != std::string::npos)
            continue;
        const auto* theirs = other->FindOne<row::lsarenaplayer>();
        const int64_t far = std::abs((theirs ? theirs->score() : firstScore) - score);
        others[{far, std::abs(other->FindOrThrow<record::player>().level() - level), other->playerId()}] =
            other;
    }
    for (const auto& [distance, other] : others)
        if (TeamInfoList teams = FirstTeamsOf(*other, most); !teams.empty()) {
            const auto* theirs = other->FindOne<row::lsarenaplayer>();
            const auto& player = other->FindOrThrow<record::player>();
            return {other->playerId(), player.level(), theirs ? theirs->score() : firstScore, player.name(),
                    teams};
        }
    constexpr int64_t teams = 3, weaker = 6, step = 2;
    const int64_t guards = GuardsOfLevel(level - weaker + step * own.fightCount());
    return {0, level, score, "",
            TeamInfoList(teams, Battles().TeamInfoForSaving(CombatTeams().GetTeamInfoByTmpl(guards)))};
}

}  // namespace

row::lsarenaplayer& ArenaRow(Lord& lord) {
    if (auto* own = lord.FindOne<row::lsarenaplayer>(); own && own->refreshTime()) return *own;
    auto& own = FindOrAdd<row::lsarenaplayer>(lord);
    if (!own.score()) own.Set({.score = firstScore});
    ScopedRecordSource scope(lord);
    BeginWeek(lord, own);
    return own;
}

void GiveWeekBuff(row::lsarenaplayer& own) {
    const auto boons = Config<config::arenaweekbuff>();
    const auto boon = boons.Sub((own.refreshTime() - week) / week % std::max(1, boons.Length()) + 1);
    own.Set({.arenaBuffId = boon.skillId(), .arenaBuffLv = boon.skillLv()});
}

void RewardNewScoreGroup(Lord& lord) {
    row::lsarenaplayer& own = ArenaRow(lord);
    const int64_t group = Arena().GetOwnerScoreGroupTmpl(own.score()).id(),
                  highest = std::max(own.weekGroup(), own.scoreGrpId());
    own.Set({.weekGroup = std::max(group, highest)});
    if (group <= highest) return;
    if (const config::medalreward reward = Arena().getGroupRewardTmpl(own.arenaTmplId(), group))
        Send(lord, {.name = "竞技场晋级奖励",
                    .text = "恭喜您晋级，这是您的奖励。",
                    .gifts = ReadDrops(reward.enterDropList())});
}

void ForgetOpponent(Lord& lord) { lord.DeleteAll<record::arenaOpponentSnap>(); }

void FindOpponent(Lord& lord) {
    row::lsarenaplayer& own = ArenaRow(lord);
    const Opponent opponent = FindNearOpponent(lord, own);
    ForgetOpponent(lord);
    const auto add = [&lord](const script::Table& piece) {
        lord.Add<record::arenaOpponentSnap>({.value = Serialize.serialize(piece)});
    };
    add(script::Table::New({{"arenaPlayerName", opponent.name},
                            {"arenaPlayerLevel", opponent.level},
                            {"score", opponent.score}}));
    for (size_t team = 0; team < opponent.teams.size(); ++team)
        add(script::Table::New(
            {{"teamList", script::Table::New({{static_cast<int64_t>(team) + 1, opponent.teams[team]}})}}));
    const std::string met = own.opponentTeamTag();  // ids of all opponents in this run
    own.Set({.opponentTeamTag = (met.empty() ? "" : met + ",") + std::to_string(opponent.id)});
}

}  // namespace dev
