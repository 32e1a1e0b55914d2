// Fights that aren't part of a siege: for a castellan's seat and against barriers on roads.
#include "config/warmap.h"
#include "devserver/features/armylife.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/combat.h"
#include "devserver/features/countries.h"
#include "devserver/features/deeds.h"
#include "devserver/features/postedteams.h"
#include "devserver/features/reports.h"
#include "devserver/markup.h"
#include "devserver/server.h"
#include "message/battles.h"
#include "message/warmap.h"
#include "record/army.h"
#include "record/player.h"
#include "record/season.h"
#include "row/own.h"
#include "row/warmap.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/social/battlereport.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tables/serialize.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"
#include "script/script.h"

namespace dev {
namespace {

// ---- castellans

constexpr size_t mostDefenders = 3;

TeamInfoList DefendersOf(int64_t city) {
    if (OneRecord<record::warcastellan>({.cityId = city})) return CastellanTeams(city);
    TeamInfoList teams;
    for (const config::garrisonteam& row : War().GetWarCityArmyTmpl(city).Rows())
        for (int64_t left = row.amount(); left > 0 && teams.size() < mostDefenders; --left) {
            script::Table team = CombatTeams().GetTeamInfoByTmpl(row.teamId());
            Battles().ApplyPlayerLvMonster(team, row.teamId(), War().SeasonWorldLevel());
            teams.push_back(team);
        }
    return teams;
}

void DeleteSeat(RealmView& season, row::warcastellan& seat) {
    if (auto* city = season.FindOne<record::warcity>({.cityId = seat.cityId()}))
        city->Set({.castellanName = ""});
    for (auto* team : season.All<row::warcastellanteam>({.castellanId = seat.id()}))
        RemoveTeamCopy(season, *team);
    season.Delete(seat);
}

void VacateSeat(RealmView& season, row::warcastellan& seat) {
    if (Lord* holder = season.realm().Find(seat.armyPlayerId()))
        if (auto* joiner = holder->FindOne<record::warjoiner>({.warPlayerId = holder->playerId()}))
            joiner->Set({.castellanCityId = 0});
    DeleteSeat(season, seat);
}

// Adds a seat, or a claim to one if `city` is negative. Everybody sees copies of the lord's
// teams in their present state.
row::warcastellan& AddSeat(RealmView& season, Lord& lord, int64_t city, const char* lasts,
                           const std::vector<record::team*>& teams) {
    auto& seat = season.Add<row::warcastellan>({.cityId = city,
                                                .armyPlayerId = lord.playerId(),
                                                .endTime = lord.Now() + LogicGlobalDef.Int(lasts),
                                                .name = lord.FindOrThrow<record::player>().name()});
    int64_t place = 0;
    for (const auto* team : teams) {
        const auto& hero = lord.FindOrThrow<record::hero>({.dataId = team->heroId()});
        const auto& copy = season.Add<row::warcastellanteam>({.castellanId = seat.id(),
                                                              .teamPos = ++place,
                                                              .heroTmplId = hero.tmplId(),
                                                              .heroLevel = hero.level(),
                                                              .heroStar = hero.star(),
                                                              .teamId = team->id(),
                                                              .description = SerializeTeam(lord, *team)});
        for (const auto* slot : lord.All<record::teamsoldier>({.teamId = team->id()}))
            if (slot->amount() > 0)
                season.Add<record::warcastellanteamsoldier>({.teamId = copy.id(),
                                                             .pos = slot->pos(),
                                                             .tmplId = slot->tmplId(),
                                                             .level = slot->level(),
                                                             .star = StarsOfSoldier(lord, slot->tmplId()),
                                                             .amount = slot->amount()});
        SendSkills(season, copy);
    }
    return seat;
}

void TakeSeat(RealmView& season, Lord& lord, record::warcity& city, const std::vector<record::team*>& teams) {
    const int64_t id = city.cityId();
    for (auto* former : season.All<row::warcastellan>())
        if (former->cityId() == id || (former->cityId() > 0 && former->armyPlayerId() == lord.playerId()))
            VacateSeat(season, *former);
    AddSeat(season, lord, id, "War_CastellanTime", teams)
        .Set({.incomeTime = lord.Now() + LogicGlobalDef.Int("War_CastellanIncomeTime")});
    city.Set({.castellanName = lord.FindOrThrow<record::player>().name()});
    Joiner(lord).Set({.castellanCityId = id});
}

const RowTimer income{&row::warcastellan::incomeTime, [](RealmView& season, row::warcastellan& seat) {
    seat.Set({.incomeTime = season.Now() + LogicGlobalDef.Int("War_CastellanIncomeTime")});
    const config::warcity city = War().GetWarMapTmpl(seat.cityId());
    Lord* holder = season.realm().Find(seat.armyPlayerId());
    if (!holder) return;
    ScopedRecordSource scope(*holder);
    Give(*holder, {{DROP_TYPE::Currency, CURRENCY_TYPE::Honor, city.honor()},
                   {DROP_TYPE::Currency, CURRENCY_TYPE::Achieve, city.achieve()}});
}};

// Returns the chosen teams, without those that have no soldiers. If the player has chosen none, returns all
// teams in their order, even those on a march.
std::vector<record::team*> Challengers(Lord& lord, const std::optional<std::vector<int64_t>>& chosen) {
    std::vector<int64_t> ids;
    if (chosen)
        RequireOwnTeams(lord, ids = *chosen);
    else
        for (const auto& team : Teams().GetAllTeams()) ids.push_back(team->dataId());
    std::vector<record::team*> teams;
    for (int64_t id : ids)
        if (CombatTeams().GetTeamInfoByData(id)) teams.push_back(lord.Find<record::team>(id));
    return teams;
}

const OnRequest challenge{[](Lord& lord, const request::War_CastellanFight& request) {
    const int64_t id = request.cityId;
    const auto& city = lord.FindOrThrow<record::warcity>({.cityId = id});
    const auto* seat = lord.FindOne<row::warcastellan>({.cityId = id});
    Require(lord.FindOne<record::warplyPowerCity>({.cityId = id}), "在该城开辟封地后才能争夺城主");
    Require(!seat || seat->armyPlayerId() != lord.playerId(), "不能挑战自己");
    Require(!seat || city.attackCountry() == 0, "城市正在交战");
    Require(!lord.FindOne<row::warcastellan>({.cityId = -id}), "有人正在争夺中");
    Require(!seat || SeatProtectedUntil(*seat) <= lord.Now(), "保护期内无法争夺");
    const std::vector<record::team*> teams = Challengers(lord, request.teamIds);
    Require(!teams.empty(), "队伍没有士兵");
    AddSeat(lord, lord, -id, "War_CombatMinTurnTime", teams);
}};

void FightForSeat(RealmView& season, Lord& lord, record::warcity& city,
                  const std::vector<record::team*>& teams) {
    const int64_t id = city.cityId();
    const row::warcityfight::Fields latest{.battleId = -id, .attacker = lord.playerId()};
    season.DeleteAll<row::warcityfight>(latest);
    TeamInfoList own;
    for (const auto* team : teams)
        if (const script::Table info = CombatTeams().GetTeamInfoByData(team->id())) own.push_back(info);
    if (own.empty()) return;
    if (const TeamInfoList guard = DefendersOf(id); !guard.empty()) {
        script::Table record =
            DuelRecord(lord.realm(), LogicGlobalDef.Int("CombatSource_WarCastellan"), own, guard);
        const bool won = HasAttackerWon(*FightToTheEnd(record));
        record.Set("result", won ? BattleResult::Won : BattleResult::Lost);
        const std::string name = Markup("城主之争"), place = Markup(War().GetWarMapTmpl(id).name());
        MailFightReport(lord, name, place, record, false);
        const auto* seat = season.FindOne<row::warcastellan>({.cityId = id});
        if (Lord* holder = seat ? season.realm().Find(seat->armyPlayerId()) : nullptr)
            MailFightReport(*holder, name, place, record, true);
        FindOrAdd<row::warcityfight>(season, latest).Set({.record = Serialize.serialize(record)});
        if (!won) return;
    }
    TakeSeat(season, lord, city, teams);
}

const RowTimer seatEnds{&record::warcastellan::endTime, [](RealmView& season, row::warcastellan& seat) {
    if (seat.cityId() > 0) return VacateSeat(season, seat);
    Lord* lord = season.realm().Find(seat.armyPlayerId());
    auto& city = season.FindOrThrow<record::warcity>({.cityId = -seat.cityId()});
    std::vector<record::team*> teams;
    for (const auto* copy : season.All<row::warcastellanteam>({.castellanId = seat.id()}))
        if (auto* team = lord ? lord->Find<record::team>(copy->teamId()) : nullptr) teams.push_back(team);
    DeleteSeat(season, seat);
    if (!lord || !lord->FindOne<record::warjoiner>({.warPlayerId = lord->playerId()})) return;
    // The city has fallen in the meantime.
    if (!lord->FindOne<record::warplyPowerCity>({.cityId = city.cityId()}))
        return lord->Send(push::War_CastellanFight{.refusal = "在该城开辟封地后才能争夺城主"});
    ScopedRecordSource scope(*lord);
    FightForSeat(season, *lord, city, teams);
    CountDeed(*lord, "castellan", 1, city.cityId());
    lord->Send(push::War_CastellanFight{.refusal = ""});
}};

// A lord who leaves the war loses their seat, or their claim to one. "castellanCityId" stays until the
// last yields have been paid.
const OnLeaveWar stepDown{[](Lord& lord) {
    for (auto* seat : lord.All<row::warcastellan>({.armyPlayerId = lord.playerId()})) DeleteSeat(lord, *seat);
}};

const OnRequest confirm{[](Lord& lord, const request::War_CastellanFightConfirm& request) {
    enum : int64_t { Number = 1, Literal = 4 };
    auto* fight = lord.FindOne<row::warcityfight>({.battleId = -request.cityId, .attacker = lord.playerId()});
    const std::string record = fight ? fight->record() : "";
    if (fight) lord.Delete(*fight);
    reply::War_CastellanFightConfirm replay;
    if (!request.watches) return replay;
    Require(!record.empty(), "战斗录像不存在");
    replay.fields.emplace();
    for (const auto& [key, value] : script::ReadLiteral(record).AsTable().Entries()) {
        const bool isTable = static_cast<bool>(value.AsTable());
        replay.fields->push_back({.path = key.Text(),
                                  .type = isTable ? Literal : Number,
                                  .value = isTable ? Serialize.serialize(value) : value.Text()});
    }
    return replay;
}};

// ---- barriers

const WarMapConfig::Barrier& BarrierAt(int64_t road) {
    const WarMapConfig::Barrier* barrier = War().GetWarPathBreakTmpl(road);
    Require(barrier, "无法抵达该城");
    return *barrier;
}

// True for the barrier near the capital. It is every lord's first one, so each lord breaks it for themselves.
bool IsNearCapital(const WarMapConfig::Barrier& barrier) {
    return barrier.cityA == War().GetPlayerHomeCityIdNew();
}

const OnRequest breakThrough{[](Lord& lord, const request::War_PathBreakClear& request) {
    auto& team = lord.FindOrThrow<record::team>({.dataId = request.teamId});
    const int64_t road = request.pathKey;
    const WarMapConfig::Barrier& barrier = BarrierAt(road);
    const auto* army =
        lord.FindOne<record::wararmy>({.teamId = team.id(), .armyPlayerId = lord.playerId(), .pathKey = 0});
    const bool isBeside = army && (army->cityId() == barrier.cityA || army->cityId() == barrier.cityB);
    Require(isBeside && IsIdle(team), "需要有部队在相邻城市才能发起攻击");
    Require(!lord.FindOne<record::warpathbreakarmy>({.pathKey = road}), "队伍忙碌中");
    Require(bool(CombatTeams().GetTeamInfoByData(team.id())), "队伍没有士兵");
    RequireRested(team);
    SetActivity(team, TEAM_STATUS_PATHBREAK);
    const Room room = IsNearCapital(barrier) ? Room{Room::Lord, lord.playerId()}
                                             : Room{Room::Country, *lord.RoomOf(Room::Country)};
    lord.Add<record::warpathbreakarmy>(
        room, {.teamId = team.id(),
               .moveEndTime = lord.Now() + LogicGlobalDef.Int("War_PathBreakMoveTime"),
               .pathKey = road});
}};

void OpenRoad(Lord& winner, int64_t road) {
    for (Lord* lord :
         IsNearCapital(BarrierAt(road)) ? std::vector{&winner} : LordsOf(winner, War().CountryId()))
        if (!lord->FindOne<row::warpathbreak>({.pathKey = road}))
            lord->Add<row::warpathbreak>({.pathKey = road, .newOpen = 1, .own = lord == &winner ? 1 : 0});
}

// Fights the barrier's guards, with the team's losses and fatigue. Anything but a victory counts as a defeat.
bool FightBarrier(Lord& lord, record::team& team, const WarMapConfig::Barrier& barrier) {
    const script::Table own = CombatTeams().GetTeamInfoByData(team.id());
    if (!own) return false;
    const TeamInfoList defenders = CombatTeams().GetTeamInfoListByMonster(barrier.row.Int("monsterId"));
    const DropList prize = ReadDrops(barrier.row.Sub("dropList"));
    if (defenders.empty()) return Give(lord, prize), true;
    const int64_t source = LogicGlobalDef.Int("CombatSource_WarPathBreak");
    script::Table record = BattleRecord(lord.realm(), source, {own}, defenders);
    const FieldPtr field = FightToTheEnd(record);
    const bool won = HasAttackerWon(*field);
    const DropList fallen = TakeLosses(lord, *field->m_tAtkArmy->m_tTeamList.front(),
                                       City().GetChurchProtectSource(source, true));
    AddFatigue(lord, team, LogicGlobalDef.Int(won ? "War_BattleWinTired" : "War_BattleLoseTired"));
    auto* army = lord.FindOne<record::wararmy>({.teamId = team.id(), .armyPlayerId = lord.playerId()});
    if (army && !CombatTeams().GetTeamInfoByData(team.id())) MarkDead(lord, *army);
    record.Set("atkDead", script::Table::List({LossesTable(fallen)}));
    record.Set("result", won ? BattleResult::Won : BattleResult::Lost);
    record.Set("drops", ToValue(won ? Give(lord, prize) : DropList()));
    MailFightReport(lord, Markup("路障之战"), Markup(War().GetWarMapTmpl(barrier.cityB).name()), record,
                    false);
    return won;
}

const RowTimer reached{&record::warpathbreakarmy::moveEndTime,
                       [](RealmView& country, record::warpathbreakarmy& attack) {
    const int64_t road = attack.pathKey();
    for (Lord* lord : LordsOf(country)) {
        auto* team = lord->Find<record::team>(attack.teamId());
        if (!team) continue;
        ScopedRecordSource scope(*lord);
        SetActivity(*team, TEAM_STATUS_IDLE);
        if (!FightBarrier(*lord, *team, BarrierAt(road))) continue;
        CountDeed(*lord, "barrier");
        OpenRoad(*lord, road);
    }
    country.Delete(attack);
}};

// When a lord joins the war later than others, opens the roads that their country has opened already.
const OnJoinWar openRoads{[](Lord& lord) {
    RealmView season = ViewOfSeason(lord.realm(), lord.RoomOf(Room::Season).value_or(0));
    for (Lord* other : LordsOf(season))
        if (other != &lord && other->RoomOf(Room::Country) == lord.RoomOf(Room::Country))
            for (const auto* open : other->All<row::warpathbreak>())
                if (const int64_t road = open->pathKey();
                    !lord.FindOne<row::warpathbreak>({.pathKey = road}) && !IsNearCapital(BarrierAt(road)))
                    lord.Add<row::warpathbreak>({.pathKey = road});
}};

}  // namespace

void UnseatCastellan(RealmView& season, int64_t cityId) {
    for (auto* seat : season.All<row::warcastellan>({.cityId = cityId})) VacateSeat(season, *seat);
}

}  // namespace dev
