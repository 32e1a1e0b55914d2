// Raids: spying out a castle, sending teams there, and guarding one's own.
#include "config/city.h"
#include "devserver/economy.h"
#include "devserver/server.h"
#include "devserver/features/armylife.h"
#include "devserver/features/raids.h"
#include "message/raids.h"
#include "record/player.h"
#include "row/army.h"
#include "row/city.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/world/raidreport.h"

namespace dev {
namespace {

void RequireNoTruce() { Require(War().GetRaidStatus() == 1, "已进入休战期，无法作战"); }

// ---- spies

void UpdateSpyReport(Lord& lord, record::raidtarget& target, Lord& castle) {
    RaidReport found;
    int64_t wall = 0;
    {
        ScopedRecordSource scope(castle);
        found = SpyReportOnPlayer();
        wall = City().LevelOfFunc(CityMgr::BuildingFunc_Wall);
    }
    target.Set({.invWallLv = wall, .invTurretLv = found.turretLevel});
    for (const Cost& loot : found.loot)
        target.Set(std::string("inv") + CURRENCY_NAME(loot.param), loot.value);
    if (target.invDsArmyId()) RemoveArmy(lord, target.invDsArmyId());
    target.Set({.invDsArmyId = found.army ? CopyArmy(lord, castle, found.army) : 0});
}

// Gives a castle without a lord a small garrison, and storehouses that grow with its level.
void FillUnownedCastle(Lord& lord, record::raidtarget& target) {
    if (target.invDsArmyId()) return;
    const int64_t level = target.targetPlayerLevel(), army = lord.Add<row::dsArmy>({}).id();
    int64_t thousands = 3 * level;
    for (const char* currency : {"invcoin", "invwood", "invstone", "inviron", "invcrystal"}) {
        target.Set(currency, 1000 * thousands);
        thousands = thousands * 2 / 3;
    }
    target.Set({.invWallLv = 1 + level / 5, .invTurretLv = 1 + level / 8, .invDsArmyId = army});
    const int64_t team =
        lord.Add<row::dsArmyteam>(
                {.pos = 1, .heroTmplId = 311, .heroLevel = level, .heroStar = 2, .armyId = army})
            .id();
    for (int64_t place = 1; place <= 3; ++place)
        lord.Add<record::dsArmyteamsoldier>({.teamId = team,
                                             .pos = place,
                                             .tmplId = 1100 + place,
                                             .level = level / 2,
                                             .star = 1,
                                             .amount = 10 * level});
}

const OnRequest investigate{[](Lord& lord, const request::Raid_Investigate& request) {
    auto& target = lord.FindOrThrow<record::raidtarget>({.dataId = request.targetId});
    RequireNoTruce();
    Require(target.invEndTime() <= lord.Now(), "侦查还在冷却中");
    Pay(lord, SpyCost(target));
    if (Lord* castle = lord.realm().Find(target.targetPlayerId()))
        UpdateSpyReport(lord, target, *castle);
    else
        FillUnownedCastle(lord, target);
    target.Set({.invValidTime = lord.Now() + LogicGlobalDef.Int("Raid_InvestigateValidTime"),
                .invEndTime = lord.Now() + LogicGlobalDef.Int("Raid_InvestigateCdTime")});
}};
const RowTimer rested{&record::raidtarget::invEndTime,
                      [](Lord&, record::raidtarget& target) { target.Set({.invEndTime = 0}); }};

// ---- the attack

const OnRequest dispatch{[](Lord& lord, const request::Raid_Dispatch& request) {
    const auto& target = lord.FindOrThrow<record::raidtarget>({.dataId = request.targetId});
    std::vector<record::team*> teams;
    for (const int64_t id : {request.team1, request.team2, request.team3})
        if (id) teams.push_back(&lord.FindOrThrow<record::team>({.dataId = id}));
    RequireNoTruce();
    Lord* castle = lord.realm().Find(target.targetPlayerId());
    // The other lord couldn't strike back.
    Require(CountryOf(lord) > 0 && (!castle || CountryOf(*castle) > 0), "国战休整期间不能掠夺");
    Require(!castle || !AreFriends(lord, *castle), "不能掠夺盟友和同国的领主");
    Require(target.targetPlayerWPTime() <= lord.Now(), "目标正在保护期间，无法出征！");
    Require(!teams.empty(), "没有选择任何队伍");
    Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::ActionPt, LogicGlobalDef.Number("Raid_DispatchActPt")}});
    RaidStateOf(lord).Set({.wallProtectTime = 0});
    const int64_t army = lord.Add<row::dsArmy>({.armyPlayerId = lord.playerId()}).id();
    for (int64_t place = 1; record::team * team : teams) {
        Require(IsIdle(*team), "队伍正在忙碌中");  // also refuses a team that is listed twice
        AddTeam(lord, army, place++, lord, *team);
    }
    const record::raidarmy::Fields raid{.endTime = lord.Now() + LogicGlobalDef.Int("Raid_DispatchTime"),
                                        .targetPlayerId = target.targetPlayerId(),
                                        .raidPlayerId = lord.playerId(),
                                        .dsArmyId = army};
    lord.Add<record::raidarmy>(raid);
    CallAllies(lord, target, castle);
    if (castle) {
        AddRaidTarget(*castle, lord);  // so that the defender's map can show where the raid comes from
        castle->Add<record::raidarmy>(raid);
        ShowNotice(*castle, RaidNotice::Attacked, lord.FindOrThrow<record::player>().name());
    }
}};
const RowTimer arrived{&record::raidarmy::endTime, FightRaid};
const OnRequest prepare{[](Lord&, const request::Raid_PrepareDispatch&) {}};
const OnRequest storyBegan{[](Lord&, const request::Mgr_Raid&) {}};

// ---- the lord's own castle

const OnRequest defend{[](Lord& lord, const request::Raid_SetDefenceTeam& request) {
    Require(request.pos >= 1 && request.pos <= maximumRaidTeams, "城墙上没有空位了");
    const int64_t army = WallArmyOf(lord);
    if (auto* former = lord.FindOne<row::dsArmyteam>({.pos = request.pos, .armyId = army}))
        ReleaseTeam(lord, *former);
    if (request.teamId) {
        auto& team = lord.FindOrThrow<record::team>({.dataId = request.teamId});
        Require(IsIdle(team), "队伍正在忙碌中");
        AddTeam(lord, army, request.pos, lord, team);
    }
}};

const OnRequest protect{[](Lord& lord, const request::Raid_SetProtect& request) {
    row::raid& raid = RaidStateOf(lord);
    if (!request.isOn) {
        RequireNoTruce();  // players give up their protection in order to attack
        raid.Set({.wallProtectTime = 0});
        return;
    }
    const CityMgr::WallProtect next = City().GetWallProtectTmpl();
    const config::wall wall = City().GetWallTmpl();
    Require(bool(next.row), "今日次数已用完");
    Pay(lord, next.row.Sub("cost") ? ReadCosts(next.row.Sub("cost")) : CostList());
    raid.Set({.refreshTime = lord.Now(),
              .wallProtectTime = std::max(lord.Now(), raid.wallProtectTime()) +
                                 next.row.Int("protectTime", wall.protectTime()),
              .wallProtectUseCount = next.used + 1});
}};

}  // namespace
}  // namespace dev
