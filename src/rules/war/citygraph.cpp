// Paths of armies on the war map, and target cities of tasks.
#include <algorithm>
#include <cmath>

#include "base/chance.h"
#include "config/season.h"
#include "config/warmap.h"
#include "record/army.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencytypes.h"
#include "rules/records/pastrecords.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityattack.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/warrecords.h"

namespace {

using Path = CampaignMapMgr::Path;

// Breadth-first search over the roads. For each neighbour, `visit` returns whether it ends the search, can be
// passed through, or is closed.
enum class Step { End, Through, Closed };
struct Search {
    std::vector<int64_t> queue;
    std::map<int64_t, int64_t> from = {};  // previous city on the path; 0 for a start

    void AddStart(int64_t city) {
        queue.push_back(city);
        from[city] = 0;
    }
    template <class Find, class Visit>
    std::optional<Path> Run(Find&& find, Visit&& visit) {
        for (size_t at = 0; at < queue.size(); ++at) {
            const int64_t city = queue[at];
            const WarMapConfig::City* config = find(city);
            if (!config) continue;
            for (int64_t next : config->neibour) {
                const Step step = visit(city, next, from.contains(next));
                if (step == Step::End) return PathTo(city, next);
                if (from.contains(next) || step == Step::Closed) continue;
                from[next] = city;
                queue.push_back(next);
            }
        }
        return {};
    }
    Path PathTo(int64_t city, int64_t end) const {
        Path path{end};
        for (; city && !(from.at(city) == 0 && !startIncluded); city = from.at(city)) path.push_back(city);
        std::reverse(path.begin(), path.end());
        return path;
    }
    bool startIncluded = false;  // set for an army on a road, which must still reach the end of the road
};

template <class T>
T PickBest(const std::vector<std::pair<double, T>>& candidates) {
    if (candidates.empty()) return T{};
    double best = candidates.front().first;
    for (const auto& [value, city] : candidates) best = std::max(best, value);
    std::vector<T> ties;
    for (const auto& [value, city] : candidates)
        if (value == best) ties.push_back(city);
    return base::RandomElement(ties);
}

}  // namespace

bool CampaignMapMgr::IsCityCanMove(int64_t countryId, int64_t cityId) {
    int64_t recordCity = cityId;
    if (WarTutorial().isGuide)
        if (const int64_t lesson = WarTutorial().getGuideCity(cityId)) recordCity = lesson;
    const auto city = City(recordCity);
    return city && city->attackCountry() == 0 && city->countryId() == countryId && !IsLostCity(cityId);
}

std::optional<Path> CampaignMapMgr::GetMovePath(int64_t start, int64_t target, int64_t countryId,
                                                std::string* refusal) {
    if (!Map()) return {};
    const auto original = [](int64_t city) { return WarTutorial().RealCityOf(city); };
    target = original(target);
    if (!IsPathKey(start)) {
        start = original(start);
        if (start == target) return Path{};
    }
    if (IsLostCity(target)) {
        const auto isOpen = [](const record::lostcity& event) {
            return !event.closed() && !IsInFuture(event.startTime()) && IsInFuture(event.endTime());
        };
        if (!FindRecordWhere<record::lostcity>({.cityId = target}, isOpen)) {
            if (refusal) *refusal = "非活动时间无法进入";
            return {};
        }
    }
    Search search;
    bool startMovable = true;
    if (IsPathKey(start)) {
        const auto [from, to] = GetPathCity(start);
        if (original(from) == target || original(to) == target) return Path{target};
        search.startIncluded = true;
        for (int64_t end : {original(from), original(to)})
            if (IsCityCanMove(countryId, end)) search.AddStart(end);
    } else {
        search.AddStart(start);
        startMovable = IsCityCanMove(countryId, start);
    }
    const auto find = [this](int64_t city) { return Map()->Find(city); };
    return search.Run(find, [&](int64_t city, int64_t next, bool seen) {
        if (ClosedRoads().contains(BuildPathKey(city, next))) return Step::Closed;
        if (next == target && (startMovable || IsCityCanMove(countryId, target))) return Step::End;
        return !seen && IsCityCanMove(countryId, next) ? Step::Through : Step::Closed;
    });
}

std::optional<Path> CampaignMapMgr::GetCheckPath(int64_t start, int64_t countryId,
                                                 const std::function<bool(int64_t)>& test) {
    if (!Map()) return {};
    Search search;
    search.AddStart(start);
    const auto find = [this](int64_t city) { return GetCityConfig(city); };
    return search.Run(find, [&](int64_t city, int64_t next, bool seen) {
        if (seen || ClosedRoads().contains(BuildPathKey(city, next))) return Step::Closed;
        const bool counts =
            !WarTutorial().isGuide || WarTutorial().isGuideCity(next) || WarTutorial().getGuideCity(next);
        if (counts && test(next)) return Step::End;
        return IsCityCanMove(countryId, next) ? Step::Through : Step::Closed;
    });
}

bool CampaignMapMgr::IsCityCantReachByBarrier(int64_t from, int64_t to, const std::set<int64_t>& alsoClosed) {
    if (!Map() || from == to) return false;
    const auto isOpen = [&](int64_t a, int64_t b) {
        const int64_t key = RoadKey(a, b);
        if (!alsoClosed.contains(key) && !ClosedRoads().contains(key)) return true;
        const WarMapConfig::Barrier* barrier = GetWarPathBreakTmpl(key);
        return barrier && !barrier->isBarrier;
    };
    Search search;
    search.AddStart(from);
    const auto find = [this](int64_t city) { return Map()->Find(city); };
    return !search.Run(find, [&](int64_t city, int64_t next, bool seen) {
        if (seen || !isOpen(city, next)) return Step::Closed;
        return next == to ? Step::End : Step::Through;
    });
}

// ---- target cities of tasks

std::vector<int64_t> CampaignMapMgr::OwnBigCities() {
    std::vector<int64_t> cities;
    for (const auto& city : AllRecords<record::warcity>({.countryId = CountryId()}))
        if (IsWarBigCity(city->cityId())) cities.push_back(city->cityId());
    return cities;
}

bool CampaignMapMgr::IsReachable(int64_t cityId) {
    const auto path = GetMovePath(GetPlayerHomeCityIdNew(), cityId, CountryId());
    return path && !path->empty();
}

int64_t CampaignMapMgr::GetHighestLevelBigCity() {
    std::vector<std::pair<double, int64_t>> cities;
    for (int64_t city : OwnBigCities())
        cities.push_back({static_cast<double>(GetWarMapTmpl(city).level()), city});
    return PickBest(cities);
}

int64_t CampaignMapMgr::GetNotPowerHighestLevelBigCity() {
    std::vector<std::pair<double, int64_t>> cities;
    for (int64_t city : OwnBigCities())
        if (!HasFief(city) && IsReachable(city))
            cities.push_back({static_cast<double>(GetWarMapTmpl(city).level()), city});
    return PickBest(cities);
}

int64_t CampaignMapMgr::GetPowerHighestLevelBigCity() {
    std::vector<std::pair<double, int64_t>> cities;
    for (int64_t city : OwnBigCities())
        if (HasFief(city)) cities.push_back({static_cast<double>(GetWarMapTmpl(city).level()), city});
    return PickBest(cities);
}

CampaignMapMgr::Upgradable CampaignMapMgr::GetUpgradablePowerHighestLevelBigCity(int64_t currency) {
    const auto joiner = Joiner();
    const int64_t limit = joiner ? GetWarTitleTmpl(joiner->workId()).privatebuildlvlimit() : 0;
    const auto canRise = [&](int64_t plot) {
        const auto built = OneRecord<record::warPrivateBuild>({.tmplId = plot});
        const int64_t level = built ? built->level() : 1;
        const auto rows = GetWarCityBuildingUpgradeTmpl(plot);
        return rows.Has(level + 1) && level < limit && (!currency || rows.Sub(1).cyType() == currency);
    };
    std::vector<std::pair<double, Upgradable>> cities;
    for (int64_t city : OwnBigCities()) {
        if (!HasFief(city)) continue;
        Upgradable found{city, {}};
        for (const auto& [id, plot] : Map()->citySub)
            if (plot.cityId == WarTutorial().RealCityOf(city) && canRise(id)) found.farms.push_back(id);
        // Higher than any city level, so that cities with plots to upgrade come first.
        constexpr double first = 1000;
        cities.push_back(
            {static_cast<double>(GetWarMapTmpl(city).level()) + (found.farms.empty() ? 0 : first), found});
    }
    return PickBest(cities);
}

CampaignMapMgr::Upgradable CampaignMapMgr::GetUpgradableGoldHighestLevelBigCity() {
    return GetUpgradablePowerHighestLevelBigCity(CURRENCY_TYPE::Coin);
}

int64_t CampaignMapMgr::NearestCityFrom(const PtrsTo<record::wararmy>& armies,
                                        const std::function<bool(int64_t)>& test, bool testStart) {
    std::vector<std::pair<double, int64_t>> cities;
    for (const auto& army : armies) {
        const int64_t at = army->cityId();
        if (testStart && test(at))
            cities.push_back({0, at});
        else if (const auto path = GetCheckPath(at, CountryId(), test))
            cities.push_back({-static_cast<double>(path->size()), path->back()});
    }
    return PickBest(cities);
}

int64_t CampaignMapMgr::GetNotPowerNearestBigCity() {
    const std::vector<int64_t> own = OwnBigCities();
    return NearestCityFrom(
        Armies(),
        [&](int64_t city) { return std::ranges::count(own, city) && !HasFief(city) && IsReachable(city); },
        true);
}

int64_t CampaignMapMgr::GetPowerNearestBigCity() {
    std::vector<int64_t> own;
    for (int64_t city : OwnBigCities()) own.push_back(WarTutorial().RealCityOf(city));
    return NearestCityFrom(
        Armies(),
        [&](int64_t city) {
            return std::ranges::count(own, WarTutorial().RealCityOf(city)) && HasFief(city);
        },
        true);
}

PtrsTo<record::wararmy> CampaignMapMgr::StrongestArmies() {
    PtrsTo<record::wararmy> strongest;
    int64_t best = -1;
    for (const auto& army : Armies()) {
        const auto team = GetRecord<record::team>(army->teamId());
        const auto hero = team ? GetRecord<record::hero>(team->heroId()) : nullptr;
        const int64_t level = hero ? hero->level() : 0;
        if (level < best) continue;
        if (level > best) strongest.clear();
        best = level;
        strongest.push_back(army);
    }
    return strongest;
}

int64_t CampaignMapMgr::GetNearestEnemySmallCity() {
    const PtrsTo<record::wararmy> strongest = StrongestArmies();
    const auto isEnemy = [&](int64_t id) {
        const auto city = City(id);
        return city && !IsWarBigCity(id) && city->countryId() != CountryId();
    };
    const auto isOpen = [&](int64_t id) {
        return isEnemy(id) && WhyNotAttack(*City(id), CountryId()).empty();
    };
    const int64_t open = NearestCityFrom(strongest, isOpen, false);
    return open ? open : NearestCityFrom(strongest, isEnemy, false);
}

int64_t CampaignMapMgr::NearestEnemyCity(bool isLargeMeant) {
    if (WarTutorial().isGuide) return WarTutorial().NextDueCity();
    const auto isOpen = [](int64_t id) {
        const auto city = War().City(id);
        const int64_t own = War().CountryId();
        return city && city->countryId() != own && WhyNotAttack(*city, own).empty() && !IsAtTruce(*city, own);
    };
    const auto isLarge = [=](int64_t id) { return War().IsWarBigCity(id) && isOpen(id); };
    const int64_t small = GetNearestEnemySmallCity();
    if (isOpen(small) && !isLargeMeant) return small;
    const int64_t large = NearestCityFrom(StrongestArmies(), isLarge, false);
    return large ? large : small;
}

int64_t CampaignMapMgr::NearestOwnCity() {
    return NearestCityFrom(
        Armies(),
        [](int64_t id) {
            const auto city = City(id);
            return city && city->countryId() == CountryId();
        },
        false);
}

// ---- the daily truce of raids

namespace {

struct Window {
    int64_t from, length;  // in seconds; `from` is the time since midnight
};
Window TruceWindow() {
    const script::Table truce = LogicGlobalDef.List("Raid_TruceTime");
    const auto seconds = [&](const char* key) {
        const script::Table at = truce.Sub(key);
        return at.Int("hour") * 3600 + at.Int("min") * 60 + at.Int("second");
    };
    return {seconds("from"), (seconds("to") - seconds("from") + secondsPerDay) % secondsPerDay};
}

}  // namespace

int CampaignMapMgr::GetRaidStatus() {
    const auto [from, length] = TruceWindow();
    int64_t begin = TodayAt(0) + from;
    if (IsInFuture(begin + 1)) begin -= secondsPerDay;
    if (!IsInFuture(begin + length)) return 1;
    return IsInFuture(begin + length / 2 + 1) ? 2 : 3;
}

CampaignMapMgr::Truce CampaignMapMgr::NextTruce() {
    const auto [from, length] = TruceWindow();
    const auto next = [midnight = TodayAt(0)](int64_t at) {
        const int64_t time = midnight + at % secondsPerDay;
        return IsInFuture(time) ? time : time + secondsPerDay;
    };
    return {next(from), next(from + length / 2), next(from + length)};
}
