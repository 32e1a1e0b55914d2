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

// Returns the last row whose column is at most `limit`, and the row after it. If there is no such row, starts
// with the first one. The rows must be in ascending order.
template <class Row, class Number>
std::pair<Row, Row> ReachedAndNextRow(Number (Row::*column)(Number) const, Number limit) {
    const std::vector<Row> rows = Config<Row>().Rows();
    size_t place = 0;
    while (place + 1 < rows.size() && (rows[place + 1].*column)(0) <= limit) ++place;
    const auto at = [&rows](size_t i) { return i < rows.size() ? rows[i] : Row(); };
    return {at(place), at(place + 1)};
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

config::arenaretry ArenaMgr::RestartCost(int64_t attempt) {
    return ReachedAndNextRow(&config::arenaretry::restartCount, attempt).first;
}

config::arenafight ArenaMgr::getRewardTmpl(int64_t bracket, int64_t group, int64_t fight) {
    for (const config::arenafight& row : ConfigList<config::arenafight>(bracket).Rows())
        if (row.grpId() == group && row.fightCount() == fight) return row;
    return nullptr;
}

ArenaMgr::Groups ArenaMgr::getScoreGroupTmpl(double score) {
    const auto [reached, next] = ReachedAndNextRow(&config::medal::score, score);
    return {reached, next};
}

config::medalreward ArenaMgr::getGroupRewardTmpl(int64_t bracket, int64_t group) {
    return FindRow(GetArenaScoreGroupRewardTmpl(bracket), &config::medalreward::grpId, group);
}

int64_t ArenaMgr::NextPayday() {
    const int weekday = ServerDate().weekday;  // 1 is Sunday
    return TodayAt(0) + secondsPerDay * (weekday == 1 ? 1 : 9 - weekday);
}

ArenaMgr::Gain ArenaMgr::GainOfFight(const record::lsarenaplayer& run, int64_t fight) {
    const config::arenafight row = getRewardTmpl(run.arenaTmplId(), ScoreGroupOfRun(run), fight);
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
    return static_cast<double>(getRewardTmpl(run.arenaTmplId(), ScoreGroupOfRun(run), fight).loseScore());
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
    return points > 0 && points >= ActPoints().GetRecoverTmpl(CURRENCY_TYPE::ChallengeNum).maxPoint();
}

int64_t ArenaMgr::IsSystemShow() { return FirstRow(Config<config::arenaconfig>()).systemshow(); }
