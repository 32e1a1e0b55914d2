// Lookups in the arena's tables.
#include "config/arena.h"
#include "config/shops.h"
#include "record/modes.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/social/mailexparam.h"
#include "rules/tables/findrow.h"
#include "rules/war/arenamgr.h"

namespace {

// Returns the last row whose field is at most `limit`, and the row after it. If there is no such row, starts
// with the first one. The rows must be in ascending order.
std::pair<script::Table, script::Table> ReachedAndNextRow(const script::Table& table, const char* field,
                                                          double limit) {
    const std::vector<script::Table> rows = table.Rows();
    size_t place = 0;
    while (place + 1 < rows.size() && rows[place + 1].Number(field) <= limit) ++place;
    const auto at = [&rows](size_t i) { return i < rows.size() ? rows[i] : script::Table(); };
    return {at(place), at(place + 1)};
}

script::Table FindMatchingRow(const script::Table& rows,
                              std::initializer_list<std::pair<const char*, int64_t>> fields) {
    for (const script::Table& row : rows.Rows())
        if (std::all_of(fields.begin(), fields.end(),
                        [&](const auto& field) { return row.Int(field.first) == field.second; }))
            return row;
    return nullptr;
}

}  // namespace

PtrTo<record::lsarenaplayer> Snapshot(const record::lsarenaplayer& record) {
    std::vector<Datum> values;
    for (const RecordSchema::Column& column : record.schema().columns)
        values.push_back(record.Get(column.name));
    const auto copy = AsPtr<record::lsarenaplayer>(MakeRecord(record.schema(), record.dataId()));
    RecordTable::Fill(*copy, std::move(values));
    return copy;
}

int64_t ScoreGroupOfRun(const record::lsarenaplayer& run) { return std::max<int64_t>(1, run.scoreGrpId()); }

config::arenaretry ArenaMgr::getRestartCost(const record::lsarenaplayer& own) {
    return RestartCost(IsInFuture(own.fightRestartRefreshTime()) ? own.fightRestart() + 1 : 1);
}

script::Table ArenaMgr::RestartCost(int64_t attempt) {
    return ReachedAndNextRow(Config("arena/arenafightrestart"), "restartCount", static_cast<double>(attempt))
        .first;
}

config::arenafight ArenaMgr::getRewardTmpl(int64_t bracket, int64_t group, int64_t fight) {
    return FindMatchingRow(Config("arena/arenafightscore", bracket),
                           {{"grpId", group}, {"fightCount", fight}});
}

ArenaMgr::Groups ArenaMgr::getScoreGroupTmpl(double score) {
    const auto [reached, next] = ReachedAndNextRow(Config("arena/arenascoregroup"), "score", score);
    return {reached, next};
}

config::medalreward ArenaMgr::getGroupRewardTmpl(int64_t bracket, int64_t group) {
    return FindMatchingRow(GetArenaScoreGroupRewardTmpl(bracket), {{"grpId", group}});
}

int64_t ArenaMgr::NextPayday() {
    const int weekday = ServerDate().weekday;  // 1 is Sunday
    return TodayAt(0) + secondsPerDay * (weekday == 1 ? 1 : 9 - weekday);
}

ArenaMgr::Gain ArenaMgr::GainOfFight(const record::lsarenaplayer& run, int64_t fight) {
    const config::arenafight row = getRewardTmpl(run.arenaTmplId(), ScoreGroupOfRun(run), fight);
    if (!row) return {};
    const script::Table drops = row.winDropList();
    return {static_cast<double>(row.winScore()), drops.Sub(1).Number("amount"),
            drops.Sub(2).Number("amount")};
}

ArenaMgr::Gain ArenaMgr::GainOfRun(const record::lsarenaplayer& run, int64_t won) {
    Gain sum;
    for (int64_t fight = 1; fight <= won; ++fight) {
        const Gain gain = GainOfFight(run, fight);
        sum = {sum.score + gain.score, sum.coin + gain.coin, sum.wood + gain.wood};
    }
    return sum;
}

double ArenaMgr::DefeatPenalty(const record::lsarenaplayer& run, int64_t fight) {
    const config::arenafight row = getRewardTmpl(run.arenaTmplId(), ScoreGroupOfRun(run), fight);
    return row ? static_cast<double>(row.loseScore()) : 0;
}

script::Table ArenaMgr::Opponent() {
    const auto own = OneRecord<record::lsarenaplayer>();
    if (!own || own->opponentTeamTag().empty()) return nullptr;
    script::Table opponent;
    for (const auto& piece : AllRecords<record::arenaOpponentSnap>())
        opponent = ReadMailExParam(piece->value(), opponent);
    return opponent;
}

bool ArenaMgr::ArenaIsHaveDot() {
    const auto own = OneRecord<record::lsarenaplayer>();
    if (own && own->fightCount() > 0) return true;
    if (!OneRecord<record::player>()) return false;
    const double points = Currencies().GetCurrency(CURRENCY_TYPE::ChallengeNum);
    const config::recovery growth = ActPoints().GetRecoverTmpl(CURRENCY_TYPE::ChallengeNum);
    return points > 0 && points >= (growth ? growth.maxPoint() : 0);
}

int64_t ArenaMgr::IsSystemShow() { return FirstRow(Config("arena/arenaconfig")).Int("systemshow"); }
