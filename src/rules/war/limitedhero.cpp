#include "rules/war/limitedhero.h"

#include "base/format.h"
#include "config/activities.h"
#include "record/activity.h"
#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/clock/timetexts.h"
#include "rules/tables/bits.h"
#include "rules/tables/config.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

std::optional<LimitedHero> LimitedHero::Current() {
    auto given = OneRecord<record::dslimitedhero>();
    const config::heroevent row = given ? Config<config::heroevent>(given->tmplId()) : nullptr;
    if (!row) return std::nullopt;
    LimitedHero event;
    event.id = row.id();
    event.group = row.gropId();
    event.from = row.fromTime();
    event.to = row.toTime();
    event.shownTo = row.showTime();
    return event;
}

PtrTo<record::dslimitedheroplayer> LimitedHero::OwnRecord() {
    return OneRecord<record::dslimitedheroplayer>({.dsPlayerId = PlayerId()});
}

int64_t LimitedHero::OwnScore() {
    auto own = OwnRecord();
    return own ? own->times() : 0;
}

bool LimitedHero::IsOpen() const { return !IsInFuture(from) && IsInFuture(to); }
bool LimitedHero::IsShown() const { return !IsInFuture(from) && IsInFuture(shownTo); }

std::string LimitedHero::TimeText(int64_t time) {
    DayTime day = GetYMDT(time);
    return base::Format("%d-%d-%d ", day.year, day.month, day.day) + ClockText(day.seconds);
}

std::vector<LimitedHero::Reward> LimitedHero::Rewards() const {
    std::vector<Reward> rewards;
    int64_t taken = OwnRecord() ? OwnRecord()->bitreward() : 0;
    for (const config::heroeventreward& row : ConfigList<config::heroeventreward>(group).Rows())
        rewards.push_back({row.id(), row.times(), ReadFlatDrop(row), row.times() <= OwnScore(),
                           HasBit(taken, static_cast<int64_t>(rewards.size()) + 1)});
    return rewards;
}

std::vector<LimitedHero::Tier> LimitedHero::Tiers() const {
    std::vector<Tier> tiers;
    for (const config::heroeventprize& row : ConfigList<config::heroeventprize>(group).Rows()) {
        if (!tiers.empty()) tiers.back().to = row.times() - 1;
        tiers.push_back({row.times(), std::nullopt, ReadFlatDrop(row)});
    }
    std::reverse(tiers.begin(), tiers.end());
    return tiers;
}

std::map<int64_t, int64_t> LimitedHero::RankBonuses() const {
    std::map<int64_t, int64_t> ratios;
    for (const config::heroeventrank& row : ConfigList<config::heroeventrank>(group).Rows())
        ratios[row.rank()] = row.ratio();
    return ratios;
}

std::vector<LimitedHero::RankingEntry> LimitedHero::Ranking() const {
    constexpr int64_t rankBits = 0xffff, plain = 100;
    const std::map<int64_t, int64_t> ratios = RankBonuses();
    std::vector<RankingEntry> ranking;
    for (const auto& record : AllRecords<record::dslimitedherorank>()) {
        int64_t rank = record->dataId() & rankBits;
        const auto ratio = ratios.find(rank);
        ranking.push_back({record->dsPlayerId(), rank, record->times(),
                           ratio == ratios.end() ? plain : ratio->second, record->name()});
    }
    std::sort(ranking.begin(), ranking.end(),
              [](const RankingEntry& a, const RankingEntry& b) { return a.rank < b.rank; });
    return ranking;
}

bool LimitedHero::HasNewReward() {
    auto season = War().Season();
    std::optional<LimitedHero> event = Current();
    if (!season || !event || !OwnRecord()) return false;
    int64_t start = season->startTime();
    if (IsInFuture(start) || !IsInFuture(start + LogicGlobalDef.Int("Activity_LimitedHeroLastTime") + 1))
        return false;
    std::vector<Reward> rewards = event->Rewards();
    return std::any_of(rewards.begin(), rewards.end(),
                       [](const Reward& reward) { return reward.reached && !reward.taken; });
}
