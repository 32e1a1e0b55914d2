#include "devserver/features/combat.h"

#include <set>

#include "base/log.h"
#include "config/lands.h"
#include "devserver/economy.h"
#include "devserver/features/fights.h"
#include "devserver/markup.h"
#include "message/fights.h"
#include "message/player.h"
#include "message/teaminfo.h"
#include "native/tags/army.h"
#include "record/army.h"
#include "record/player.h"
#include "row/own.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/teamstate.h"
#include "rules/economy/currencytypes.h"
#include "rules/social/mailexparam.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

// Begins the fight. If an earlier one hasn't ended, the lord gives it up.
OpenFight& BeginFight(Lord& lord, Fight fight) {
    if (lord.fight && !lord.fight->IsSettled()) lord.fight->Settle(true, 0);
    if (fight.seconds <= 0) fight.seconds = LogicGlobalDef.Number("Combat_RoundTime");
    lord.fight = std::make_shared<OpenFight>(lord, fight);
    return *lord.fight;
}

TeamInfoList EnemyTeams(const Fight& fight, int64_t risenTo) {
    TeamInfoList enemies;
    for (int64_t id : fight.teams) {
        script::Table team = CombatTeams().GetTeamInfoByTmpl(id);
        if (!team) continue;
        if (risenTo > 0) Battles().ApplyPlayerLvMonster(team, id, risenTo);
        enemies.push_back(team);
    }
    return enemies;
}

using ReportedTeam = request::Combat_TeamInfo::Team;

std::vector<double> ValuesOf(const ReportedTeam& team) {
    std::vector<double> values;
    ForEachValue(team, [&values](auto value) { values.push_back(static_cast<double>(value)); });
    return values;
}

// Reports the first value of the client's team that differs from the server's.
void CompareTeam(const ReportedTeam& own, const ReportedTeam& theirs) {
    const std::vector<double> values = ValuesOf(own), reported = ValuesOf(theirs);
    const auto [value, other] = std::ranges::mismatch(values, reported);
    if (value != values.end())
        base::ReportError(base::Format("value %d of team %d is %f, but the client reported %f",
                                       value - values.begin() + 1, own.teamId, *value, *other),
                          base::Harm::None);
}

TeamInfoList FindChosenTeams(Lord& lord, const std::vector<ReportedTeam>& chosen) {
    TeamInfoList teams;
    std::set<int64_t> ids;
    Require(!chosen.empty(), "请选择部队");
    for (const ReportedTeam& reported : chosen) {
        const int64_t id = reported.teamId;
        const auto* team = lord.Find<record::team>(id);
        Require(team && ids.insert(id).second && IsIdle(*team), "队伍正在忙碌中");
        teams.push_back(CombatTeams().GetTeamInfoByData(id));
        Require(bool(teams.back()), "尚未配置士兵");
        CompareTeam(DescribeTeam(teams.back()), reported);
    }
    return teams;
}

Cost ActionPointCost(int64_t amount) {
    return {DROP_TYPE::Currency, CURRENCY_TYPE::ActionPt, static_cast<double>(amount)};
}

}  // namespace

Fight FightAgainstGuards(const script::Table& building, int64_t monsterId) {
    const config::guards row = CombatTeams().GetMonsterTemplate(monsterId);
    Fight fight{.map = static_cast<int>(row.fieldId(1)),
                .place = building.Text("name"),
                .action = building.Int("action"),
                .heroExp = row.heroExp(),
                .playerExp = row.playerExp()};
    // Only the abyss uses the last two.
    for (const char* team : {"team1", "team2", "team3", "team4", "team5"})
        if (row.Int(team) > 0) fight.teams.push_back(row.Int(team));
    return fight;
}

void StartFight(Lord& lord, const Fight& terms) {
    lord.realm().RunTransaction(lord, [&] {
        const OpenFight& fight = BeginFight(lord, terms);
        push::Combat_Start start{.source = terms.source,
                                 .protect = 0,
                                 .fieldId = terms.map,
                                 .seconds = fight.terms.seconds,
                                 .playerLevel = lord.FindOrThrow<record::player>().level(),
                                 .enemies = terms.teams,
                                 .seed = fight.seed,
                                 .costs = {}};
        if (terms.action > 0)
            start.costs.push_back(
                {.currency = CURRENCY_TYPE::ActionPt, .amount = static_cast<double>(terms.action)});
        lord.Send(start);
    });
}

void RequireOwnTeams(Lord& lord, const std::vector<int64_t>& ids) {
    for (const int64_t id : ids)
        Require(lord.Find<record::team>(id) && std::ranges::count(ids, id) == 1, "请选择部队");
}

TeamInfoList LendSoldiers(Lord& lord, const std::vector<int64_t>& teamIds) {
    RequireOwnTeams(lord, teamIds);
    TeamInfoList teams;
    for (const int64_t id : teamIds) {
        teams.push_back(CombatTeams().GetTeamInfoByData(id, true));
        Require(bool(teams.back()), "尚未配置士兵");
        FillAllStacks(teams.back());
    }
    Require(!teams.empty(), "请选择部队");
    return teams;
}

int64_t StartLentFight(Lord& lord, const Fight& terms, const TeamInfoList& own, const TeamInfoList& enemies) {
    Fight free = terms;
    free.heroExp = free.playerExp = 0;
    OpenFight& fight = BeginFight(lord, free);
    fight.SetArmies(own, enemies.empty() ? EnemyTeams(terms, 0) : enemies, true);
    return fight.seed;
}

namespace {

const OnRequest teams{[](Lord& lord, const request::Combat_TeamInfo& request) {
    OpenFight* fight = lord.fight.get();
    Require(fight && !fight->IsSettled() && !fight->HasBegun(), "战斗已经结束");
    const TeamInfoList own = FindChosenTeams(lord, request.teams);
    if (!fight->HasTeams()) Pay(lord, {ActionPointCost(fight->terms.action)});
    fight->SetArmies(own, EnemyTeams(fight->terms, lord.FindOrThrow<record::player>().level()), false);
}};

const OnMessage round{MSG_TAG::Combat_RoundStart, [](Lord& lord, const TqrNetMsg& request) {
    OpenFight* fight = lord.fight.get();
    if (!fight || fight->IsSettled() || !fight->CountFrontStacks()) return;
    fight->CompareRound(request.ReadLLong());
    request.ReadLLong();  // the team's index among the chosen ones, which the server knows
    std::vector<int> slots;
    for (size_t i = 0; i < fight->CountFrontStacks(); ++i) slots.push_back(request.ReadInt());
    fight->FightRound(slots);
}};

const OnRequest end{[](Lord& lord, const request::Combat_End& request) {
    const auto result = static_cast<battle::RESULT>(request.result);
    OpenFight* fight = lord.fight.get();
    const bool isOpen = fight && !fight->IsSettled(), isAgain = result == battle::RESULT::NONE;
    if (isAgain) return isOpen ? fight->Restart() : void();
    if (!fight) return SendNoFight(lord);
    if (isOpen) {
        const bool isGivenUp = result == battle::RESULT::GIVEUP;
        if (!isGivenUp) {
            fight->FightMissedRounds(request.teams);
            fight->CompareRound(request.checkValue);
            fight->CompareEnd(result, request.teams);
        }
        fight->Settle(isGivenUp, request.checkValue);
    }
    fight->SendEnd(request.checkValue);
}};

// Cancels the fight and refunds its price.
void CallOffFight(Lord& lord) {
    if (lord.fight->terms.action > 0 && lord.fight->HasTeams())
        Give(lord,
             {{DROP_TYPE::Currency, CURRENCY_TYPE::ActionPt, static_cast<double>(lord.fight->terms.action)}});
    lord.fight = nullptr;
}

// Settles or cancels an unfinished fight at the login, since the player no longer sees the battle's screen.
const OnLogin back{[](Lord& lord) {
    enum FightNotice : int64_t { Won = 8, Lost };  // rows of "config/floatmsg/"
    if (lord.fight && lord.fight->terms.action > 0 && lord.fight->HasTeams() && !lord.fight->HasBegun())
        CallOffFight(lord);
    if (lord.fight) lord.fight->SettleWithoutClient();
    auto* end = lord.FindOne<row::unseenend>();
    if (!end) return;
    const push::Base_PushFloatMsg news{
        .noticeId = end->won() ? Won : Lost,
        .texts = std::vector{MarkServerText(end->leader()), MarkServerText(end->place())}};
    lord.Delete(*end);
    // Later, since the client doesn't receive messages yet.
    lord.RunAfter(0, [&lord, news] { lord.Send(news); });
}};

const OnRequest replay{[](Lord&, const request::Combat_DebugCheckLog& request) {
    std::string record;
    for (const std::string& piece : request.pieces) record += piece;
    battle::FightSetup setup = Battles().ReadCamera(ReadMailExParam(record));
    setup.gathersLog = true;
    const FieldPtr field = Battles().NewField(setup);
    field->PrepareCombat();
    field->StartCombat(false);
    return reply::Combat_DebugCheckLog{.lines = field->GetLog()->m_gatherInfo};
}};

}  // namespace

void SettleFights(Realm& realm) {
    for (Lord* lord : realm.Lords()) {
        if (!lord->fight) continue;
        realm.RunTransaction(*lord, [lord] {
            lord->fight->SettleWithoutClient();
            if (!lord->fight->IsSettled()) CallOffFight(*lord);
        });
    }
}

}  // namespace dev
