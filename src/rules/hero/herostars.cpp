// Stars and training of heroes, and the red dots for both.
#include "config/heroes.h"
#include "record/army.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroraising.h"
#include "rules/records/cached.h"
#include "rules/records/records.h"
#include "rules/tasks/openfuncs.h"

script::Value HeroManager::GetMaxStar(int64_t quality) {
    auto found = maxStar_.find(quality);
    return found == maxStar_.end() ? script::Value() : script::Value(found->second);
}

// The next star is paid for with other copies of the hero that don't lead a team and aren't in training.
bool HeroManager::CanHeroUpgradeStar(const PtrTo<record::hero>& hero) {
    const config::hero own = GetHeroTemplate(hero->tmplId());
    const config::herostar row = own ? GetStarUpgradeTmpl(own.quality(), hero->star()) : nullptr;
    if (!row || row.amount() <= 0 || hero->level() < row.playerlevel()) return false;
    double value = 0;
    for (const auto& copy : AllRecords<record::hero>({.tmplId = hero->tmplId()})) {
        int64_t id = copy->dataId();
        if (id == hero->dataId() || IsHeroBusy(id)) continue;
        value += GetStarUpgradeTmpl(own.quality(), copy->star()).costValue();
    }
    return value >= row.amount();
}

bool HeroManager::CanAnyTeamHero(bool (HeroManager::*test)(const PtrTo<record::hero>&)) {
    for (const auto& team : AllRecords<record::team>())
        if (auto hero = GetRecord<record::hero>(team->heroId()); hero && (this->*test)(hero)) return true;
    return false;
}

bool HeroManager::HaveHeroCanUpStar() {
    return starDot_([this] { return CanAnyTeamHero(&HeroManager::CanHeroUpgradeStar); });
}

bool HeroManager::HaveHeroCanUpSkill() {
    return skillDot_([this] { return CanAnyTeamHero(&HeroManager::CanHeroUpgradeSkill); });
}

bool HeroManager::HaveHeroCanTrain() {
    if (!IsFuncOpen(FuncDef_HeroTrain)) return false;
    auto running = AllRecords<record::herotrain>();
    for (const auto& training : running)
        if (!IsInFuture(training->endTime())) return true;
    const config::herotraining row = GetTrainTmpl();
    return row && static_cast<int64_t>(running.size()) < row.queueAmt();
}

namespace {

// The row whose column has the highest value from 1 to the limit.
template <class Row>
Row HighestRowUpTo(int64_t (Row::*column)(int64_t) const, int64_t limit) {
    Row best;
    for (const Row& row : Config<Row>().Rows()) {
        const int64_t value = (row.*column)(0);
        if (value > 0 && value <= limit && (!best || value > (best.*column)(0))) best = row;
    }
    return best;
}

}  // namespace

config::herotraining HeroManager::GetTrainTmpl(int64_t level) {
    if (level < 0) level = City().LevelOfFunc(CityMgr::BuildingFunc_Team);
    return HighestRowUpTo(&config::herotraining::buildLv, level);
}

int64_t HeroManager::GetHallLvByTrainQueue(int64_t amount) {
    int64_t lowest = 9999;
    for (const config::herotraining& row : Config<config::herotraining>().Rows())
        if (row.queueAmt() >= amount) lowest = std::min(lowest, row.buildLv());
    return lowest;
}

int64_t HeroManager::GetTrainCrashTimes() {
    auto used = OneRecord<record::herotraincrash>();
    return used && IsToday(used->refreshTime()) ? used->times() : 0;
}

config::trainingspeedup HeroManager::GetTrainCrashTmpl(int64_t times) {
    return HighestRowUpTo(&config::trainingspeedup::times, times);
}

bool HeroManager::IsTrainCrashFree() { return GetTrainCrashTmpl(GetTrainCrashTimes() + 1).cost() == 0; }
