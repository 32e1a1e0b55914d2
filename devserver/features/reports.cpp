#include "devserver/features/reports.h"
#include "config/warmap.h"
#include "devserver/server.h"
#include "message/mail.h"

#include "devserver/economy.h"
#include "devserver/features/mail.h"
#include "devserver/markup.h"
#include "record/mail.h"
#include "record/season.h"
#include "row/battles.h"
#include "row/own.h"
#include "rules/army/losses.h"
#include "rules/social/battlereport.h"
#include "rules/tables/serialize.h"
#include "rules/war/campaignmapmgr.h"

namespace dev {

script::Table BattleRecord(Realm& realm, int64_t source, const TeamInfoList& attackers,
                           const TeamInfoList& defenders, int64_t board, int64_t seconds) {
    const auto stored = [](const TeamInfoList& teams) {
        script::Table list = script::Table::New();
        for (const script::Table& team : teams) list.Append(Battles().TeamInfoForSaving(team));
        return list;
    };
    return script::Table::New({{"source", source},
                               {"fieldId", board},
                               {"maxTime", seconds},
                               {"protect", 0},
                               {"seed", 1 + realm.RandomBelow(INT32_MAX)},
                               {"atkTeam", stored(attackers)},
                               {"defTeam", stored(defenders)}});
}

script::Table DuelRecord(Realm& realm, int64_t source, const TeamInfoList& attackers,
                         const TeamInfoList& defenders) {
    int64_t largest = 0;
    for (const TeamInfoList* side : {&attackers, &defenders})
        for (const script::Table& team : *side)
            for (const script::Entry& stack : team.Sub("soldiers").Entries())
                largest = std::max(largest, stack.value.AsTable().Int("count"));
    constexpr int64_t rules = static_cast<int64_t>(battle::RULES::BO3) * 256;
    script::Table record = BattleRecord(realm, rules + source, attackers, defenders);
    record.Set("protect", largest);  // saves up to this many soldiers of each stack
    return record;
}

FieldPtr FightToTheEnd(const script::Table& record) {
    const FieldPtr field = Battles().NewField(Battles().ReadCamera(record));
    field
        ->FightToTheEnd();  // does nothing if the battlefield or a side's teams have been deleted from the tables
    return field;
}

script::Table LossesTable(const DropList& lost, const char* kind) {
    script::Table fallen = script::Table::New();
    for (const Drop& stack : lost)
        fallen.Append(script::Table::New({{kind, stack.param}, {"deadAmount", stack.amount}}));
    return fallen;
}

void MailFightReport(Lord& lord, const std::string& name, const std::string& text, script::Table battle,
                     bool defended) {
    if (lord.FindOne<row::played>()) return;  // lords played by the server don't read reports
    battle.Set("isDefence", defended ? 1 : 0);
    Send(lord, {.kind = MailKind::Report, .name = name, .text = text, .battle = Serialize.serialize(battle)});
}

// ---- at a city

namespace {

const std::string mark = "siege";

template <class Siege>
int64_t SiegeId(const Siege& row) {
    const std::string& tag = row.exTag();
    return tag.starts_with(mark) ? std::atoll(tag.c_str() + mark.size()) : 0;
}

// A client is only sent the fights of a summary that the player has opened, since there are many fights.
const SendFilter fights{
    [](Lord& lord, const record::maildetail& fight) { return lord.Watches(mark, SiegeId(fight)); }};
const SendFilter records{[](Lord& lord, const record::maildetailexparam& record) {
    const auto* fight = lord.Find<record::maildetail>(record.mailDetailId());
    return fight && lord.Watches(mark, SiegeId(*fight));
}};
const OnRequest open{[](Lord& lord, const request::Mail_Detail& request) {
    if (const auto* fight = lord.FindOne<record::maildetail>({.exTag = request.exTag}))
        lord.Watch(mark, SiegeId(*fight));
}};

DropList SoldiersLostBy(const battle::CombatTeam& team) {
    DropList lost;
    for (const auto& [soldier, count] : LossesOf(team))
        lost.emplace_back(DROP_TYPE::SoldierCost, soldier->tmplid, count);
    return lost;
}

// Returns the tag that connects the summary with its fights. It contains the id of the lord's "battledevote",
// which stays the same when the battle moves from the gate into the city.
std::string SummaryTag(Lord& lord, int64_t battle) {
    const auto* part = lord.FindOne<record::battledevote>({.battleId = battle});
    return part ? mark + std::to_string(part->id()) : "";
}

void AddToSummary(Lord& lord, int64_t summary, const DropList& drops, int sign) {
    for (const Drop& drop : drops)
        FindOrAdd<record::tempmailitem>(lord, {.mailId = summary, .type = drop.type, .param = drop.param})
            .Add({.value = sign * static_cast<int64_t>(drop.amount)});
}

std::string BattleTitle(int64_t city) {
    return Markup("{city}之战", {{"city", War().GetWarMapTmpl(city).name()}});
}

record::tempmail& SummaryOf(Lord& lord, const std::string& tag, int64_t city) {
    auto& summary = FindOrAdd<record::tempmail>(lord, {.type = int64_t{MailKind::Report},
                                                       .name = BattleTitle(city),
                                                       .desc = Markup("您的部队参加了这场战斗。"),
                                                       .exTag = tag});
    if (summary.time() == 0) summary.Set({.time = lord.Now()});
    summary.Set({.refreshTime = lord.Now()});
    return summary;
}

void AddFightToSummary(Lord& lord, const std::string& tag, int64_t city, const DropList& lost,
                       const DropList& won, const std::string& record) {
    const int64_t summary = SummaryOf(lord, tag, city).id();
    AddToSummary(lord, summary, lost, -1);
    AddToSummary(lord, summary, won, 1);
    const auto& fight = lord.Add<record::maildetail>({.exTag = tag, .time = lord.Now()});
    lord.Add<record::maildetailexparam>({.mailDetailId = fight.id(), .val = record});
}

}  // namespace

void NoteFight(RealmView& world, int64_t battle, const row::warbattleteam& attacker,
               const row::warbattleteam& defender, const CityFight& fight) {
    const bool won = HasAttackerWon(fight.fought);
    const DropList lost[] = {SoldiersLostBy(*fight.fought.m_tAtkArmy->m_tTeamList.front()),
                             SoldiersLostBy(*fight.fought.m_tDefArmy->m_tTeamList.front())};
    auto owner = [](const auto& team) {
        return script::Table::List({script::Table::New({{"playerId", team.armyPlayerId()}})});
    };
    for (const bool attacks : {true, false}) {
        const row::warbattleteam &own = attacks ? attacker : defender, &other = attacks ? defender : attacker;
        Lord* lord = own.armyPlayerId() ? world.realm().Find(own.armyPlayerId()) : nullptr;
        if (!lord || lord->FindOne<row::played>()) continue;
        const std::string tag = SummaryTag(*lord, battle);
        if (tag.empty()) continue;
        const DropList loot = attacks == won ? fight.loot : DropList();
        const script::Table told =
            script::Table::New({{"atkTeam", owner(attacker)},
                                {"defTeam", owner(defender)},
                                {"result", won ? BattleResult::Won : BattleResult::Lost},
                                {"atkDead", script::Table::List({LossesTable(lost[0], "tmplId")})},
                                {"defDead", script::Table::List({LossesTable(lost[1], "tmplId")})},
                                {"drops", ToValue(loot)},
                                {"otherPlayerName", other.name()}});
        AddFightToSummary(*lord, tag, own.cityId(), lost[attacks ? 0 : 1], loot,
                          fight.record + Serialize.serialize(told));
    }
}

void NoteReward(Lord& lord, int64_t battle, int64_t city, const DropList& won) {
    const std::string tag = lord.FindOne<row::played>() ? "" : SummaryTag(lord, battle);
    if (!tag.empty()) AddToSummary(lord, SummaryOf(lord, tag, city).id(), won, 1);
}

namespace {

void SendSummary(Lord& lord, record::tempmail& summary, int64_t result) {
    DropList totals;
    for (const auto* item : lord.All<record::tempmailitem>({.mailId = summary.id()}))
        totals.emplace_back(item->type(), item->param(), item->value());
    Send(lord, {.kind = MailKind::Report,
                .name = summary.name(),
                .text = summary.desc(),
                .gifts = totals,
                .fights = summary.exTag(),
                .status = result});
    lord.DeleteAll<record::tempmailitem>({.mailId = summary.id()});
    lord.Delete(summary);
}

const OnLeaveWar giveUp{[](Lord& lord) {
    for (auto* summary : lord.All<record::tempmail>())
        if (SiegeId(*summary)) SendSummary(lord, *summary, BattleResult::GaveUp);
}};

}  // namespace

void CloseSummaries(RealmView& world, int64_t defender, int64_t battle, bool cityFell) {
    for (Lord* lord : LordsOf(world)) {
        const std::string tag = SummaryTag(*lord, battle);
        auto* summary = tag.empty() ? nullptr : lord->FindOne<record::tempmail>({.exTag = tag});
        if (!summary) continue;
        const bool defended = Joiner(*lord).countryId() == defender;
        SendSummary(*lord, *summary, defended == cityFell ? BattleResult::Lost : BattleResult::Won);
    }
}

}  // namespace dev
