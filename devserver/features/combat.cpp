#include "devserver/features/combat.h"

#include <set>
#include <span>

#include "base/log.h"
#include "devserver/economy.h"
#include "devserver/features/fights.h"
#include "devserver/markup.h"
#include "native/tags/army.h"
#include "native/tags/session.h"
#include "record/army.h"
#include "record/player.h"
#include "row/own.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/teamstate.h"
#include "rules/economy/currencytypes.h"
#include "rules/hero/heroattributes.h"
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

void CompareAttributes(const script::Table& own, std::span<const char* const> names, const TqrNetMsg& request,
                       const std::string& of) {
    for (const char* name : names)
        if (const double theirs = request.ReadNumber(); theirs != own.Number(name))
            base::ReportError(
                base::Format("%s: %s is %f, but the client reported %f", of, name, own.Number(name), theirs),
                base::Harm::None);
}

TeamInfoList ReadChosenTeams(Lord& lord, const TqrNetMsg& request) {
    TeamInfoList teams;
    std::set<int64_t> ids;
    int count = request.ReadCount();
    Require(count > 0, "请选择部队");
    for (; count > 0; --count) {
        const int64_t id = request.ReadLLong();
        const auto* team = lord.Find<record::team>(id);
        Require(team && ids.insert(id).second && IsIdle(*team), "队伍正在忙碌中");
        const script::Table info = CombatTeams().GetTeamInfoByData(id);
        Require(bool(info), "尚未配置士兵");
        CompareAttributes(info.Sub("heroInfo").Sub("attributes"), heroAttributes, request,
                          base::Format("the hero of team %d", id));
        const script::Table soldiers = info.Sub("soldiers");
        const int stacks = request.ReadCount();
        if (stacks != soldiers.Length())
            base::ReportError(base::Format("team %d has %d stacks, but the client reported %d", id,
                                           soldiers.Length(), stacks),
                              base::Harm::None);
        for (int i = 1; i <= stacks; ++i)
            CompareAttributes(soldiers.Sub(i).Sub("info").Sub("attributes"), soldierAttributes, request,
                              base::Format("stack %d of team %d", i, id));
        teams.push_back(info);
    }
    return teams;
}

Cost ActionPointCost(int64_t amount) {
    return {DROP_TYPE::Currency, CURRENCY_TYPE::ActionPt, static_cast<double>(amount)};
}

}  // namespace

Fight FightAgainstGuards(const script::Table& building, int64_t monsterId) {
    const script::Table row = CombatTeams().GetMonsterTemplate(monsterId);
    Fight fight{.map = static_cast<int>(row.Int("fieldId", 1)),
                .place = building.Text("name"),
                .action = building.Int("action"),
                .heroExp = row.Int("heroExp"),
                .playerExp = row.Int("playerExp")};
    // Only the abyss uses the last two.
    for (const char* team : {"team1", "team2", "team3", "team4", "team5"})
        if (row.Int(team) > 0) fight.teams.push_back(row.Int(team));
    return fight;
}

void StartFight(Lord& lord, const Fight& terms) {
    lord.realm().RunTransaction(lord, [&] {
        const OpenFight& fight = BeginFight(lord, terms);
        TqrNetMsg push(MSG_TAG::Combat_Start);
        push.Write(terms.source)
            .Write(0)
            .Write(terms.map)
            .Write(fight.terms.seconds)
            .Write(lord.FindOrThrow<record::player>().level());
        push.Write(static_cast<int64_t>(terms.teams.size()));
        for (int64_t team : terms.teams) push.Write(team);
        push.Write(fight.seed).Write(terms.action > 0 ? 1 : 0);
        if (terms.action > 0) push.Write(CURRENCY_TYPE::ActionPt).Write(terms.action);
        lord.Send(push);
    });
}

void RequireOwnTeams(Lord& lord, const std::vector<int64_t>& ids) {
    for (const int64_t id : ids)
        Require(lord.Find<record::team>(id) && std::ranges::count(ids, id) == 1, "请选择部队");
}

std::vector<int64_t> ReadTeamIds(Lord& lord, const TqrNetMsg& request) {
    const auto ids = ReadValue<std::vector<int64_t>>(request, "teams");
    RequireOwnTeams(lord, ids);
    return ids;
}

TeamInfoList ReadLentTeams(Lord& lord, const TqrNetMsg& request) {
    TeamInfoList teams;
    for (int64_t id : ReadTeamIds(lord, request)) {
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

const OnMessage teams{MSG_TAG::Combat_TeamInfo, [](Lord& lord, const TqrNetMsg& request) {
    OpenFight* fight = lord.fight.get();
    Require(fight && !fight->IsSettled() && !fight->HasBegun(), "战斗已经结束");
    const TeamInfoList own = ReadChosenTeams(lord, request);
    if (!fight->HasTeams()) Pay(lord, {ActionPointCost(fight->terms.action)});
    fight->SetArmies(own, EnemyTeams(fight->terms, lord.FindOrThrow<record::player>().level()), false);
    lord.Reply(request, "");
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

const OnMessage end{MSG_TAG::Combat_End, [](Lord& lord, const TqrNetMsg& request) {
    const int64_t checkValue = request.ReadLLong();
    const auto result = static_cast<battle::RESULT>(request.ReadInt());
    OpenFight* fight = lord.fight.get();
    const bool isOpen = fight && !fight->IsSettled(), isAgain = result == battle::RESULT::NONE;
    if (isAgain) return isOpen ? fight->Restart() : void();
    if (!fight) return SendNoFight(lord);
    if (isOpen) {
        const bool isGivenUp = result == battle::RESULT::GIVEUP;
        if (!isGivenUp) {
            const std::vector<ReportedTeam> teams = ReadLosses(request);
            fight->FightMissedRounds(teams);
            fight->CompareRound(checkValue);
            fight->CompareEnd(result, teams);
        }
        fight->Settle(isGivenUp, checkValue);
    }
    fight->SendEnd(checkValue);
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
    TqrNetMsg news(MSG_TAG::Base_PushFloatMsg);
    news.Write(end->won() ? Won : Lost)
        .Write(2)
        .Write(MarkServerText(end->leader()))
        .Write(MarkServerText(end->place()));
    lord.Delete(*end);
    // Later, since the client doesn't receive messages yet.
    lord.RunAfter(0, [&lord, news] { lord.Send(news); });
}};

// Returns the log of a recorded battle's first round.
const OnMessage replay{MSG_TAG::Combat_DebugCheckLog, [](Lord& lord, const TqrNetMsg& request) {
    std::string record;
    for (int pieces = request.ReadCount(); pieces > 0; --pieces) record += request.ReadString();
    const FieldPtr field = Battles().BuildFieldFromCamera(ReadMailExParam(record));
    field->ResetLog(true);
    field->m_bAnimate = false;
    field->PrepareCombat();
    field->StartCombat(false);
    const std::vector<std::string>& lines = field->GetLog()->m_gatherInfo;
    TqrNetMsg reply(request.Tag());
    reply.Write(static_cast<int64_t>(lines.size()));
    for (const std::string& line : lines) reply.Write(line);
    lord.Send(reply);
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
