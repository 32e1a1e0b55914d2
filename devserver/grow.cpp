#include "devserver/grow.h"

#include "config/city.h"
#include "config/heroes.h"
#include "config/season.h"
#include "devserver/features/armylife.h"
#include "devserver/features/city.h"
#include "devserver/features/raids.h"
#include "devserver/features/tasks.h"
#include "devserver/features/warseason.h"
#include "devserver/played.h"
#include "message/teams.h"
#include "record/army.h"
#include "record/player.h"
#include "rules/army/soldiermanager.h"
#include "rules/city/citymgr.h"
#include "rules/city/citywork.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/playermgr.h"
#include "rules/hero/heromanager.h"

namespace dev {
namespace {

// Raises a player or hero by giving experience, until the level is reached or `who` can't rise any further.
template <class Needed, class Gain>
void GainLevels(const Row& who, int64_t level, Needed needed, Gain gain) {
    while (who.Int("level") < level) {
        const int64_t before = who.Int("level");
        const script::Value next = needed(before);
        if (next.IsNil()) return;
        gain(next.Int() - who.Int("exp"));
        if (who.Int("level") == before) return;
    }
}

void RaiseBuildingTo(Lord& lord, int64_t building, int64_t level) {
    for (BuildingState now = BuildingStateOf(building);
         now.level < level && now.NextLevelRow() && UnmetCondition(now).empty();
         now = BuildingStateOf(building))
        RaiseBuilding(lord, BuildingRow(lord, now));
}

int64_t TurretId() { return City().BuildingOfFunc(CityMgr::BuildingFunc_Turret).id(); }

// Raises the hall every third level, the other buildings a little later, and the turret slowly. Buildings
// that the hall's last level unlocks aren't built.
void GrowCity(Lord& lord, int64_t level) {
    const int64_t hall = City().BuildingOfFunc(CityMgr::BuildingFunc_Hall).id(), others = level / 3;
    RaiseBuildingTo(lord, hall, others + 1);
    for (const script::Entry& entry : City().GetBuildingTmpls().Entries()) {
        const config::building building = entry.value.AsTable();
        const int64_t id = entry.key.Int();
        if (id != hall && building.upgrade().Sub(0).condition().show().level() <= others)
            RaiseBuildingTo(lord, id, id == TurretId() ? others / 2 : others);
    }
}

// Fills the team with soldiers. Teams on the march are left unchanged.
void FillSlots(Lord& lord, const record::team& team, int64_t level) {
    constexpr int64_t stacks = 3;
    const auto types = lord.All<record::soldier>();
    for (int64_t place = 1; place <= stacks; ++place) {
        const auto* slot = lord.FindOne<record::teamsoldier>({.teamId = team.id(), .pos = place});
        const int64_t type =
                          slot ? slot->tmplId()
                               : types[static_cast<size_t>(team.pos() + place - 2) % types.size()]->tmplId(),
                      reached = lord.FindOrThrow<record::soldier>({.tmplId = type}).level();
        AddToReserve(lord, type, reached, SoldiersPerStack(level) - (slot ? slot->amount() : 0));
        SendRequest(lord, request::Team_AddSoldier{
                              .teamId = team.id(), .tmplId = type, .level = reached, .pos = place});
    }
}

void TrainHeroTo(Lord& lord, record::hero& hero, int64_t level) {
    const int64_t quality = Heroes().GetHeroTemplate(hero.tmplId()).quality();
    GainLevels(hero, level, [&](int64_t at) { return Heroes().GetLevelMaxExp(quality, at); },
               [&](int64_t exp) { GainHeroExp(lord, hero, exp); });
}

// Creates as many teams as the drill ground allows, each led by a strong hero. The remaining
// heroes stay at a lower level.
void GrowTeams(Lord& lord, int64_t level) {
    constexpr int64_t great[] = {514, 451, 513, 411, 412};
    for (int64_t place = 1; place <= City().GetMaxTeam(); ++place) {
        const int64_t tmplId = great[static_cast<size_t>(lord.playerId() + place - 2) % std::size(great)];
        if (!lord.FindOne<record::hero>({.tmplId = tmplId})) Give(lord, {{DROP_TYPE::Hero, tmplId, 1}});
        auto& leader = lord.FindOrThrow<record::hero>({.tmplId = tmplId});
        TrainHeroTo(lord, leader, level - 2 * (place - 1));
        SendRequest(lord, request::Team_Create{.heroId = leader.id(), .pos = place});
        if (const auto* team = lord.FindOne<record::team>({.pos = place})) FillSlots(lord, *team, level);
    }
    for (auto* hero : lord.All<record::hero>()) TrainHeroTo(lord, *hero, level * 2 / 3);
}

int64_t WarLevelFor(int64_t level) {
    int64_t warLevel = 1;
    while (const auto row = Config<config::warlevel>().Sub(warLevel)) {
        if (row.playerMaxLevel() >= level) break;
        ++warLevel;
    }
    return warLevel;
}

}  // namespace

void RaiseToLevel(Lord& lord, int64_t level) {
    ScopedRecordSource scope(lord);
    const auto& player = lord.FindOrThrow<record::player>();
    const int64_t before = player.level();
    if (level <= before) return;
    GainLevels(player, level, [](int64_t at) { return GetManager<PlayerMgr>().GetLevelMaxExp(at); },
               [&](int64_t exp) { GainPlayerExp(lord, exp); });
    GrowCity(lord, level);
    lord.SendChanges();  // the new barracks unlock soldier types
    TrainAll(lord, 1 + level / 3, level / 12);
    GrowTeams(lord, level);
    constexpr double aLevel = 5000;
    for (int64_t currency = CURRENCY_TYPE::Coin; currency <= CURRENCY_TYPE::Iron; ++currency)
        Give(lord, {{DROP_TYPE::Currency, currency, aLevel * static_cast<double>(player.level() - before)}});
}

void RaiseTurret(Lord& lord, double power) {
    ScopedRecordSource scope(lord);
    const int64_t turret = TurretId(), highest = City().LevelOfFunc(CityMgr::BuildingFunc_Hall);
    for (int64_t level = BuildingStateOf(turret).level + 1; level <= highest && TurretPower(level) <= power;
         ++level)
        RaiseBuildingTo(lord, turret, level);
}

void TrainAll(Lord& lord, int64_t level, int64_t star) {
    const auto barracks = Soldiers().GetBarrackTmpl();
    const int64_t usual = std::min(barracks.soldierLv(), level),
                  stars = std::min(barracks.soldierStar(), star);
    for (auto* type : lord.All<record::soldier>()) {
        type->Set({.level = std::max(type->level(), usual), .star = std::max(type->star(), stars)});
        const int64_t tmplId = type->tmplId(), reached = type->level();
        for (const auto* stack : lord.All<record::homesoldier>({.tmplId = tmplId}))
            if (const int64_t former = stack->level(); former < reached)
                AddToReserve(lord, tmplId, reached, TakeFromReserve(lord, tmplId, former, stack->amount()));
        for (auto* stack : lord.All<record::teamsoldier>({.tmplId = tmplId}))
            stack->Set({.level = std::max(stack->level(), reached)});
    }
}

int64_t HighestSoldierLevel() {
    int64_t highest = 0;
    for (const auto& barracks : Soldiers().GetAllBarrackTmpl().Rows())
        highest = std::max(highest, barracks.soldierLv());
    return highest;
}

void RaiseStacks(Lord& lord, const record::team& team, int64_t level, int64_t amount) {
    level = std::min(level, HighestSoldierLevel());
    const auto types = lord.All<record::soldier>();
    const int64_t stacks = std::min(std::ssize(types), City().GetTeamSoldierTmplLimit());
    for (int64_t pos = 1; pos <= stacks; ++pos) {
        auto* stack = lord.FindOne<record::teamsoldier>({.teamId = team.id(), .pos = pos});
        if (!stack) {
            const auto isFree = [&](const auto* type) {
                return !lord.FindOne<record::teamsoldier>({.teamId = team.id(), .tmplId = type->tmplId()});
            };
            stack =
                &lord.Add<record::teamsoldier>({.teamId = team.id(),
                                                .pos = pos,
                                                .tmplId = (*std::ranges::find_if(types, isFree))->tmplId()});
        }
        auto& type = lord.FindOrThrow<record::soldier>({.tmplId = stack->tmplId()});
        type.Set({.level = std::max(type.level(), level)});
        stack->Set({.level = type.level(), .amount = std::max(stack->amount(), amount)});
    }
}

void GoToWar(Lord& lord, int64_t level, int64_t country) {
    SkipFirstTasks(lord);
    EnterSeason(lord, OpenSeason(lord.realm(), WarLevelFor(level)));
    JoinWar(lord, country);
}

}  // namespace dev
