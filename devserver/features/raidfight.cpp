// The end of a raid: the fight against everybody in the castle, the loot, and both lords' reports.
#include <cmath>

#include "config/city.h"
#include "devserver/features/armylife.h"
#include "devserver/features/postedteams.h"
#include "devserver/features/raids.h"
#include "devserver/features/reports.h"
#include "devserver/features/yields.h"
#include "devserver/markup.h"
#include "message/player.h"
#include "record/player.h"
#include "row/army.h"
#include "row/city.h"
#include "rules/army/combatteammgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/social/battlereport.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tables/serialize.h"
#include "rules/world/raidreport.h"

namespace dev {
namespace {

// One side's teams in the order in which they fight. A team without a lord belongs to the castle itself.
struct Side {
    struct Team {
        Lord* owner;
        row::dsArmyteam* post;
    };
    std::vector<Team> teams;
    TeamInfoList infos;

    void Add(Lord* owner, row::dsArmyteam* post, const script::Table& info) {
        if (!info) return;
        teams.push_back({owner, post});
        infos.push_back(info);
    }
    void AddArmy(Lord& host, int64_t army) {
        for (row::dsArmyteam* post : TeamCopies(host, army)) {
            Lord& owner = host.realm().FindOrThrow(post->armyPlayerId());
            ScopedRecordSource scope(owner);
            Add(&owner, post, CombatTeams().GetTeamInfoByData(post->teamId()));
        }
    }
    void AddTurret(int64_t level) {
        constexpr int teams = 3;
        const script::Table turret = City().GetTurretTmpl(level);
        for (int i = 0; turret && i < teams; ++i)
            Add(nullptr, nullptr, CombatTeams().GetTeamInfoByTmpl(turret["combatTeam"]));
    }
};

Side GuardsOf(Lord& castle) {
    Side side;
    ScopedRecordSource scope(castle);
    side.AddTurret(City().LevelOfFunc(CityMgr::BuildingFunc_Turret));
    side.AddArmy(castle, PlayerRaidRecord() ? PlayerRaidRecord()->defenceArmyId() : 0);
    const config::wall wall = City().GetWallTmpl();
    for (script::Table& info : side.infos)
        if (wall.buff()) info.Set("soldierBuffs", script::Table::List({wall.buff()}));
    return side;
}

Side Defenders(Lord& raider, const record::raidtarget& target, Lord* castle) {
    if (castle) return GuardsOf(*castle);
    Side side;
    ScopedRecordSource what(raider);
    side.AddTurret(target.invTurretLv());
    for (const script::Table& info : TeamsOfPostedArmy(target.invDsArmyId()))
        side.Add(nullptr, nullptr, info);
    return side;
}

// Applies each team's losses and lists them for the report.
script::Table ApplyLosses(const Side& side, const battle::CombatArmy& army, int source, bool attacks) {
    script::Table teams = script::Table::New();
    for (size_t i = 0; i < side.teams.size(); ++i) {
        const auto& [owner, post] = side.teams[i];
        DropList lost;
        if (owner) {
            ScopedRecordSource scope(*owner);
            lost = TakeLosses(*owner, *army.m_tTeamList[i], City().GetChurchProtectSource(source, attacks));
        }
        teams.Append(LossesTable(lost));
    }
    return teams;
}

// Takes the loot from the castle's lord, at most `carried` of each currency. The uncollected yield is taken
// first, then the lord's own currencies.
DropList Plunder(Lord& castle, double carried) {
    ScopedRecordSource scope(castle);
    DropList loot;
    const CostList open = SpyReportOnPlayer().loot;
    for (const Cost& cost : open) {
        row::calcore& waiting = UpdateYield(castle, cost.param);  // may be negative if the lord has a loan
        const double made = std::max(0.0, static_cast<double>(waiting.amount())),
                     held = castle.FindOrThrow<record::player>().Number(CURRENCY_NAME(cost.param));
        const double taken = std::floor(std::min({cost.value, carried, made + held})),
                     yield = std::min(made, taken);
        if (taken <= 0) continue;
        waiting.Add({.amount = -static_cast<int64_t>(yield)});
        waiting.Set({.ofLoans = std::min(waiting.ofLoans(), waiting.amount())});
        Pay(castle, {{cost.type, cost.param, taken - yield}});
        loot.emplace_back(cost.type, cost.param, taken);
    }
    return loot;
}

DropList Plunder(record::raidtarget& target, double carried) {
    DropList loot;
    for (const Cost& cost : RaidReportOf(target).loot) {
        const double taken = std::floor(std::min(cost.value, carried));
        if (taken <= 0) continue;
        target.Add(std::string("inv") + CURRENCY_NAME(cost.param), -static_cast<int64_t>(taken));
        loot.emplace_back(cost.type, cost.param, taken);
    }
    return loot;
}

std::set<Lord*> OwnersOf(const Side& side) {
    std::set<Lord*> owners;
    for (const Side::Team& team : side.teams)
        if (team.owner) owners.insert(team.owner);
    return owners;
}

void ReportTo(const std::set<Lord*>& lords, const script::Table& battle, bool defended, bool won,
              const std::string& text) {
    const char* name = defended ? won ? "防守胜利" : "防守失败" : won ? "掠夺胜利" : "掠夺失败";
    for (Lord* lord : lords) MailFightReport(*lord, name, text, battle, defended);
}

script::Table MakeRaidRecord(Lord& raider, const TeamInfoList& attackers, const TeamInfoList& defenders) {
    return BattleRecord(raider.realm(), LogicGlobalDef.Int("CombatSource_Raid"), attackers, defenders,
                        LogicGlobalDef.Int("Raid_CombatFieldId"), LogicGlobalDef.Int("Raid_CombatMaxTime"));
}

void Attack(Lord& raider, const record::raidarmy& raid, record::raidtarget& target, Lord* castle) {
    Side attackers, defenders = Defenders(raider, target, castle);
    attackers.AddArmy(raider, raid.dsArmyId());
    script::Table battle = script::Table::New();
    bool won = !attackers.infos.empty();
    if (won && !defenders.infos.empty()) {
        battle = MakeRaidRecord(raider, attackers.infos, defenders.infos);
        const FieldPtr field = FightToTheEnd(battle);
        won = HasAttackerWon(*field);
        battle.Set("atkDead", ApplyLosses(attackers, *field->m_tAtkArmy, field->m_source, true));
        battle.Set("defDead", ApplyLosses(defenders, *field->m_tDefArmy, field->m_source, false));
    }
    for (const auto& [owner, post] : defenders.teams)
        if (post) RenewTeamCopy(*castle, *post);
    double carried = 0;
    for (const auto& [owner, post] : attackers.teams) {
        ScopedRecordSource scope(*owner);
        carried += LootCapacity(post->teamId());
    }
    DropList loot;
    if (won) loot = Give(raider, castle ? Plunder(*castle, carried) : Plunder(target, carried));
    battle.Set("drops", ToValue(loot));
    battle.Set("result", won ? BattleResult::Won : BattleResult::Lost);
    target.Add({.targetPlayerRaidTimes = 1, .targetPlayerWinTimes = won ? 1 : 0});
    RaidStateOf(raider).Add({.raids = 1});

    const std::string home = raider.FindOrThrow<record::player>().name(), there = target.targetPlayerName(),
                      text = Markup("{name}进攻了{castle}的城堡", {{"name", home}, {"castle", there}});
    std::set<Lord*> raiders = OwnersOf(attackers), guards = OwnersOf(defenders);
    raiders.erase(&raider);
    guards.erase(castle);
    ReportTo({&raider}, battle, false, won, text);
    if (castle) ReportTo({castle}, battle, true, !won, text);
    battle.Set("drops", ToValue(DropList{}));  // allies have neither won nor lost anything
    ReportTo(raiders, battle, false, won, text);
    ReportTo(guards, battle, true, !won, text);
    ShowNotice(raider, won ? RaidNotice::RaidWon : RaidNotice::RaidLost, there);
    if (castle) ShowNotice(*castle, won ? RaidNotice::CastleLost : RaidNotice::CastleHeld, home);
}

}  // namespace

void ShowNotice(Lord& lord, RaidNotice what, const std::string& name) {
    lord.Send(push::Base_PushFloatMsg{.noticeId = static_cast<int64_t>(what), .texts = std::vector{name}});
}

double TurretPower(int64_t level) {
    Side guards;
    guards.AddTurret(level);
    double power = 0;
    for (const script::Table& team : guards.infos) power += team.Number("fightPower");
    return power;
}

double CastleDefencePower(Lord& castle) {
    double power = 0;  // the joint power of teams that fight one after another
    for (const script::Table& team : GuardsOf(castle).infos)
        power = std::hypot(power, team.Number("fightPower"));
    return power;
}

bool WouldWinRaid(Lord& raider, const record::raidtarget& target, const std::vector<int64_t>& teams) {
    const Side defenders = Defenders(raider, target, raider.realm().Find(target.targetPlayerId()));
    ScopedRecordSource scope(raider);
    TeamInfoList attackers;
    for (int64_t team : teams) attackers.push_back(CombatTeams().GetTeamInfoByData(team));
    return defenders.infos.empty() ||
           HasAttackerWon(*FightToTheEnd(MakeRaidRecord(raider, attackers, defenders.infos)));
}

void FightRaid(Lord& raider, record::raidarmy& raid) {
    // The row that showed the raid to the castle's lord.
    if (raid.raidPlayerId() != raider.playerId()) return raider.Delete(raid);
    Lord* castle = raider.realm().Find(raid.targetPlayerId());
    if (auto* target = FindRaidTarget(raider, raid.targetPlayerId())) {
        if (castle && IsProtected(*castle))
            ShowNotice(raider, RaidNotice::Protected, target->targetPlayerName());
        else
            Attack(raider, raid, *target, castle);
    }
    if (castle) SendAlliesHome(*castle, raid);
    DisbandArmy(raider, raid.dsArmyId());
    raider.Delete(raid);
}

}  // namespace dev
