#include "devserver/features/armylife.h"

#include "config/season.h"
#include "config/warmap.h"
#include "devserver/features/marches.h"
#include "devserver/features/postedteams.h"
#include "record/country.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/army.h"
#include "row/battles.h"
#include "rules/army/losses.h"
#include "rules/army/tiredness.h"
#include "rules/clock/hours.h"
#include "rules/hero/heromanager.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"

namespace dev {
namespace {

constexpr int64_t inWar = 256;

int64_t CapitalOf(Lord& lord) {
    const auto& joiner = lord.FindOrThrow<record::warjoiner>({.warPlayerId = lord.playerId()});
    return lord.FindOrThrow<record::warcountry>({.countryId = joiner.countryId()}).homeCity();
}

// Returns how beginners are protected, in bits: 1 makes revivals free, 2 saves half
// of a beaten team's losses.
int64_t ProtectionStyleOf(Lord& lord) {
    const auto* season = lord.FindOne<record::wartime>();
    const script::Table levels = LogicGlobalDef.List("War_ProtectLevel");
    const int64_t level = lord.FindOrThrow<record::player>().level();
    if (!season) return 0;
    if (level <= levels.Int(1) && Config<config::season>().Sub(season->warTmplId()).warCount() == 0) return 3;
    return level <= levels.Int(2) && season->warStatus() == SeasonStage::First ? 2 : 0;
}
const OnChange protection{{"player", "warjoiner", "wartime"}, [](Lord& lord) {
    auto* joiner = lord.FindOne<record::warjoiner>({.warPlayerId = lord.playerId()});
    if (const int64_t style = joiner ? ProtectionStyleOf(lord) : 0; joiner && joiner->protectStyle() != style)
        joiner->Set({.protectStyle = style});
}};

// Gives the team back half of the soldiers that it lost in the battle that its army has just left.
void ReturnHalfOfLosses(Lord& lord, const record::wararmy& army) {
    const auto* fought =
        lord.FindOne<row::warbattleteam>({.armyPlayerId = lord.playerId(), .teamId = army.teamId()});
    if (!fought) return;
    for (const auto* stack : lord.All<record::warbattleteamsoldier>({.teamId = fought->id()}))
        if (auto* slot =
                lord.FindOne<record::teamsoldier>({.teamId = army.teamId(), .tmplId = stack->tmplId()}))
            slot->Add({.amount = stack->deadAmt() / 2});
}

const RowTimer revived{&record::wararmy::deadTime, [](RealmView& world, record::wararmy& army) {
    if (Lord* lord = world.realm().Find(army.armyPlayerId())) ReviveArmy(*lord, army);
}};

}  // namespace

void SetActivity(record::team& team, int64_t doing) {
    team.Set({.status = TeamState::Of(team).flags | doing});
}

void UpdateTeamStatus(Lord& lord, const record::wararmy& army) {
    auto* team = lord.Find<record::team>(army.teamId());
    if (!team) return;
    const int64_t doing = TeamState::Of(*team).doing;
    const bool isElsewhere = doing == TEAM_STATUS_RAID || doing == TEAM_STATUS_PATHBREAK;
    int64_t status = isElsewhere ? doing : TEAM_STATUS_IDLE;
    if (army.deadTime() > 0)
        status = TEAM_STATUS_WARDEAD + TEAM_STATUS_DEAD;
    else if (army.moveEndTime() > 0 || army.status() < 0)
        status = TEAM_STATUS_WAR;
    else if (army.cityId() != CapitalOf(lord))
        status += TEAM_STATUS_STATIONED + inWar;
    team->Set({.status = status});
}

void ResetTeamStatuses(Lord& lord) {
    for (auto* team : lord.All<record::team>()) {
        const int64_t doing = TeamState::Of(*team).doing;
        const bool isElsewhere =
            doing == TEAM_STATUS_RAID || lord.FindOne<record::warpathbreakarmy>({.teamId = team->id()});
        team->Set({.status = isElsewhere ? doing : TEAM_STATUS_IDLE});
    }
}

DropList TakeLosses(Lord& lord, const battle::CombatTeam& team, double rate) {
    DropList fallen;
    for (const auto& [soldier, lost] : LossesOf(team)) {
        auto* slot =
            lord.FindOne<record::teamsoldier>({.teamId = team.info->teamId, .tmplId = soldier->tmplid});
        const auto gone = static_cast<int64_t>(lost - RecoveredSoldierCount(lost, rate, 0));
        if (slot) slot->Set({.amount = std::max<int64_t>(0, slot->amount() - gone)});
        if (gone > 0) fallen.emplace_back(DROP_TYPE::SoldierCost, soldier->tmplid, static_cast<double>(gone));
    }
    return fallen;
}

void MarkDead(Lord& lord, record::wararmy& army) {
    if (const auto* joiner = lord.FindOne<record::warjoiner>({.warPlayerId = lord.playerId()});
        joiner && joiner->protectStyle() & 2)
        ReturnHalfOfLosses(lord, army);
    const int64_t former = army.cityId(), home = CapitalOf(lord);
    army.Set({.cityId = home, .pathKey = 0, .moveEndTime = 0, .status = 0, .isInQueue = 0, .movePath = ""});
    for (int64_t changed : {former, home}) UpdateTeamCount(lord, changed);
    army.Set({.deadTime = lord.Now() + LogicGlobalDef.Int("War_TeamDead")});
    UpdateTeamStatus(lord, army);
}

void ReviveArmy(Lord& lord, record::wararmy& army) {
    army.Set({.deadTime = 0});
    if (auto* team = lord.Find<record::team>(army.teamId())) team->Set({.status = TEAM_STATUS_IDLE});
}

void AddFatigue(Lord& lord, record::team& team, int64_t points) {
    if (IsNowWithin(LogicGlobalDef.List("War_BattleDoubleTiredTime"))) points *= 2;
    const int64_t each = LogicGlobalDef.Int("War_TiredReduceTime"), most = War().GetWarCityCofig().tired();
    team.Set({.tiredTime = std::min(std::max(team.tiredTime(), lord.Now()) + points * each,
                                    lord.Now() + most * each)});
}

void RequireRested(const record::team& team) { Require(!IsTooTired(team), "所选部队疲劳度超上限，不能行动"); }

int64_t StarsOfSoldier(Lord& lord, int64_t soldier) {
    const auto* type = lord.FindOne<record::soldier>({.tmplId = soldier});
    return type ? type->star() : 0;
}

row::dsArmyteam& AddTeamCopy(Lord& host, int64_t army, int64_t place, Lord& owner, const record::team& team) {
    // Whoever can see the army can see its teams.
    const Room room = RoomOf(host.FindOrThrow<row::dsArmy>({.dataId = army}));
    auto& copy = host.Add<row::dsArmyteam>(room, {.pos = place,
                                                  .armyId = army,
                                                  .teamId = team.id(),
                                                  .armyPlayerId = owner.playerId(),
                                                  .description = SerializeTeam(owner, team)});
    for (const auto* slot : owner.All<record::teamsoldier>({.teamId = team.id()}))
        host.Add<record::dsArmyteamsoldier>(
            room, {.teamId = copy.id(), .pos = slot->pos(), .tmplId = slot->tmplId()});
    RenewTeamCopy(host, copy);
    SendSkills(host, copy);
    return copy;
}

void RenewTeamCopy(Lord& host, row::dsArmyteam& copy) {
    Lord& owner = host.realm().FindOrThrow(copy.armyPlayerId());
    ScopedRecordSource scope(owner);
    const auto* team = owner.Find<record::team>(copy.teamId());
    const auto* hero = team ? owner.Find<record::hero>(team->heroId()) : nullptr;
    if (!hero) return;
    const int64_t tmplId = hero->tmplId();
    const int star = static_cast<int>(hero->star()), level = static_cast<int>(hero->level());
    const auto bare = static_cast<int64_t>(Heroes().GetHeroAttrs(0, tmplId, star, level, false)["soldiers"]);
    copy.Set({.heroTmplId = tmplId,
              .heroLevel = level,
              .heroStar = star,
              .soldiers = Teams().SlotCapacity(GetRecord<record::team>(team->id())) - bare});
    for (auto* stack : host.All<record::dsArmyteamsoldier>({.teamId = copy.id()})) {
        const int64_t type = stack->tmplId();
        const auto* slot = owner.FindOne<record::teamsoldier>({.teamId = team->id(), .tmplId = type});
        stack->Set({.amount = slot ? slot->amount() : 0});
        if (slot) stack->Set({.level = slot->level()});
        stack->Set({.star = StarsOfSoldier(owner, type)});
    }
}

void RemoveArmy(RealmView& world, int64_t army) {
    for (auto* copy : world.All<row::dsArmyteam>({.armyId = army})) RemoveTeamCopy(world, *copy);
    world.DeleteAll<row::dsArmy>({.dataId = army});
}

}  // namespace dev
