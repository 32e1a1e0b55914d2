// The simulated player's fights on the lands and in the abyss.
#include <ranges>

#include "base/format.h"
#include "bench/pace/life.h"
#include "config/lands.h"
#include "config/tasks.h"
#include "devserver/features/combat.h"
#include "devserver/features/fights.h"
#include "message/lands.h"
#include "message/modes.h"
#include "record/army.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/world.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/tables/localization.h"
#include "rules/tasks/taskmgr.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/discovery.h"
#include "rules/world/guards.h"
#include "rules/world/mapmanager.h"

namespace pace {

using namespace dev;

int64_t SimulatedPlayer::SoldiersOf(const std::vector<int64_t>& teams) {
    int64_t sum = 0;
    for (int64_t team : teams)
        for (const auto* stack : lord_.All<record::teamsoldier>({.teamId = team})) sum += stack->amount();
    return sum;
}

std::vector<int64_t> SimulatedPlayer::StrongestTeams(const PtrsTo<record::team>& among, size_t most) {
    std::vector<int64_t> teams;
    for (const auto& team : among)
        if (Power(team->dataId()) > 0) teams.push_back(team->dataId());
    std::ranges::sort(teams, std::greater(), [&](int64_t team) { return Power(team); });
    teams.resize(std::min(teams.size(), most));
    return teams;
}

double SimulatedPlayer::GuardsPower(const std::vector<int64_t>& teams) {
    double sum = 0;
    for (int64_t team : teams) {
        const auto [known, isNew] = guards_.try_emplace(team);
        if (isNew) known->second = Power(CombatTeams().GetTeamInfoByTmpl(team));
        sum += known->second;
    }
    return sum;
}

// Returns the power of the player's teams divided by that of the guards. Only as many teams count as there
// are guards.
double SimulatedPlayer::PowerRatio(const std::vector<int64_t>& teams, const std::vector<int64_t>& guards) {
    double own = 0;
    for (size_t i = 0; i < std::min(teams.size(), guards.size()); ++i) own += Power(teams[i]);
    return own / GuardsPower(guards);
}

// Fights with the best teams, and returns true after a victory. Avoids guards with more than one and a half
// times the player's power. Guards who have won before are avoided until the player is stronger.
bool SimulatedPlayer::Fight() {
    constexpr double daring = 0.65, stronger = 1.15;
    // A victory is dear if it costs more than a quarter of the soldiers.
    constexpr int64_t dear = 4;
    const std::vector<int64_t>& guards = lord_.fight->terms.teams;
    const std::vector<int64_t> teams = StrongestTeams(Teams().GetIdleTeams(), guards.size());
    const double odds = PowerRatio(teams, guards);
    double& lostAt = lostAt_[guards.front()];
    if (odds < std::max(daring, stronger * lostAt)) return ++today_.unfit, false;
    const int64_t soldiers = SoldiersOf(teams);
    const Purse before = CurrencyAmounts();
    if (!SendTeams(lord_, teams)) return false;  // no action points left
    const bool hasWon = FightAllRounds(lord_), wasDear = (soldiers - SoldiersOf(teams)) * dear > soldiers;
    CountGains(before, true);
    lostAt = hasWon ? 0 : odds;
    odds_.push_back(odds);
    ++(!hasWon ? today_.lands.lost : wasDear ? today_.lands.dear : today_.lands.won);
    SpendTime(70);
    FillUp();
    return hasWon;
}

bool SimulatedPlayer::Attack(int64_t place) {
    lord_.fight = nullptr;
    return KindOf(place) == "monster" ? Request(5, request::Map_Monster{.buildId = place})
                                      : Request(5, request::Building_Occupy{.buildId = place});
}

// Walks through all open places of the land and fights for them.
void SimulatedPlayer::Conquer() {
    const double forTheRest = style_.strategy == Style::Sensible ? 240 : 120;
    std::set<int64_t> tooStrong;
    while (left_ > forTheRest && HasSoldiers()) {
        Explore();
        NoteOpenFights();
        const int64_t next = ChoosePlace(tooStrong);
        if (!next) break;
        if (!Attack(next) || (lord_.fight && !Fight()))
            tooStrong.insert(next);
        else
            UsePlace(next);
    }
    for (const auto* lair : lord_.All<record::mapMonster>() | std::views::reverse)
        while (lord_.FindOrThrow<record::player>().actionpt() > 60 &&
               Request(4, request::Map_MonsterSaoDang{.buildId = lair->tmplId(), .times = 1})) {}
}

// Fights once. Unguarded places on the way are taken, too.
void SimulatedPlayer::FightOnce() {
    constexpr double forTheRest = 120;
    for (bool hasFought = false; left_ > forTheRest && !hasFought;) {
        Explore();
        const int64_t next = ChoosePlace({});
        if (!next || !Attack(next)) return;
        hasFought = lord_.fight != nullptr;
        if (!hasFought || Fight()) UsePlace(next);
    }
}

// True if the player has enough soldiers to go on fighting. When half of them have fallen, the player waits
// until others are trained. Players who come for ten minutes fight with those they have.
bool SimulatedPlayer::HasSoldiers() {
    if (style_.strategy != Style::Sensible) return true;
    const auto teams = StrongestTeams(Teams().GetIdleTeams(), 3);
    int64_t places = 0;
    for (int64_t team : teams)
        places += Teams().SlotCapacity(GetRecord<record::team>(team)) * City().GetTeamSoldierTmplLimit();
    return 2 * SoldiersOf(teams) > places;
}

// Returns the place to fight for next, or 0. This is the place that a task leads to, or else the one with the
// strongest guards that the player surely beats. If there are none, it is the one with the weakest guards.
int64_t SimulatedPlayer::ChoosePlace(const std::set<int64_t>& tooStrong) {
    constexpr double sure = 1.5;
    if (const int64_t led = PlaceNamedByTask(); led && !tooStrong.contains(led)) return led;
    const auto own = StrongestTeams(Teams().GetIdleTeams(), 3);
    int64_t next = 0;
    double best = 0;
    for (const auto* place : lord_.All<record::building>()) {
        const int64_t id = place->tmplId();
        if (tooStrong.contains(id) || !IsOpen(*place)) continue;
        const auto building = Config<config::landplace>(id);
        const auto guards = FightAgainstGuards(building, building.monsterId()).teams;
        if (guards.empty()) return id;
        const double odds = PowerRatio(own, guards), worth = !style_.looksAround && KindOf(id) == "outpost"
                                                                 ? 2 + 1.0 / static_cast<double>(id)
                                                             : odds < sure ? odds / sure
                                                                           : 1 + 1 / odds;
        if (worth > best) next = id, best = worth;
    }
    return next;
}

// The place that the player's tasks lead to: the first closed gate on the way.
int64_t SimulatedPlayer::PlaceNamedByTask() {
    if (style_.strategy != Style::Follower && style_.strategy != Style::Builder) return 0;
    for (const auto* row : lord_.All<record::task>()) {
        const config::task task = row->value() < 0 ? nullptr : Tasks().GetTaskTmpl(row->tmplId());
        const int64_t way = task ? FirstPlaceToTake(task.place()) : 0;
        if (const auto* found = way ? lord_.FindOne<record::building>({.tmplId = way}) : nullptr;
            found && IsOpen(*found))
            return way;
    }
    return 0;
}

void SimulatedPlayer::Explore() {
    int64_t land = lord_.FindOrThrow<record::map>().mapId();
    if (Request(20, request::Building_Transfer{.buildId = land * 1000000 + 40000}))
        NoteNews(base::Format("land %d", ++land));  // its portal is beyond the last gate
    for (const auto& [name, entry] : Maps().GetMapConfig(land)->build)
        if (const int64_t id = std::atoll(name.c_str());
            discovery::IsPlaceReachable(land, id) && !lord_.FindOne<record::building>({.tmplId = id}))
            Request(5, request::Map_PosMove{.x = static_cast<int64_t>(entry.position.x),
                                            .y = static_cast<int64_t>(entry.position.y),
                                            .mapId = land});
}

std::string SimulatedPlayer::KindOf(int64_t place) { return Config<config::landplace>(place).buildingtype(); }

// True if the player can take the place now and hasn't taken it yet.
bool SimulatedPlayer::IsOpen(const record::building& place) {
    const std::string type = KindOf(place.tmplId());
    if (type == "monster") return !lord_.FindOne<record::mapMonster>({.tmplId = place.tmplId()});
    if (type == "simple" || type == "portal" || type == "playerfort" ||
        place.status() & BUILDING_STATUS::OCCUPIED)
        return false;
    return type != "respoint" || Buildings().GetOccupiedResNum() < Buildings().GetResLvOccypyNum().first;
}

// Uses the buildings at a new place, and collects the treasure boxes beside it.
void SimulatedPlayer::UsePlace(int64_t place) {
    static const std::set<std::string> servants{"bootcamp", "attrschool", "brush", "plot"};
    if (servants.contains(KindOf(place))) NoteNews(GetDesc(Config<config::landplace>(place).name()));
    constexpr float beside = 700;
    const int64_t land = place / 1000000;
    const auto map = Maps().GetMapConfig(land);
    Request(6, request::Building_AttrSchoolCombat{.buildId = place});
    if (const BuildEntry* entry = map->Building(place))
        for (const auto& [box, at] : map->treasure)
            if (at.position.Distance(entry->position) < beside)
                Request(10, request::Map_CollectTreasureBox{.tmplId = std::atoll(box.c_str()), .choice = 1});
}

void SimulatedPlayer::FightTowers() {
    for (const auto* place : lord_.All<record::building>())
        if (KindOf(place->tmplId()) == "brush")
            while (left_ > 200) {
                const auto* passed = lord_.FindOne<record::brush>({.buildId = place->tmplId()});
                if (!Request(5,
                             request::Building_BrushCombat{.buildId = place->tmplId(),
                                                           .stage = (passed ? passed->passLv() : 0) + 1}) ||
                    !Fight())
                    break;
            }
}

// Fights with soldiers that are only lent for it.
void SimulatedPlayer::FightTheAbyss() {
    for (int64_t tier = 1; tier <= 12 && left_ > 100;) {
        if (!SendRequest(lord_, request::Abyss_Fight{.tier = tier, .teamIds = Ids("team")})) {
            ++tier;
            continue;
        }
        NoteNews(base::Format("abyss %d", tier));
        const bool hasWon = FightAllRounds(lord_);
        ++(hasWon ? today_.layers : today_.repelled);
        SpendTime(60);
        if (!hasWon) return;
    }
}
}  // namespace pace
