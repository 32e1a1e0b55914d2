// War teams: two lords who go through the seasons together.
#include "devserver/features/countries.h"
#include "devserver/features/mail.h"
#include "devserver/markup.h"
#include "devserver/server.h"
#include "message/country.h"
#include "record/army.h"
#include "record/season.h"
#include "row/own.h"
#include "row/player.h"
#include "rules/army/soldiermanager.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

constexpr size_t most = 2;

RealmView ViewOfWarTeam(Realm& realm, int64_t team) { return RealmView(realm, {{Room::Team, team}}); }
size_t CountMembers(RealmView& team) { return team.All<record::warcamunionplayer>().size(); }

int64_t TotalTeamPower(Lord& lord) {
    ScopedRecordSource scope(lord);
    double power = 0;
    for (const auto* team : lord.All<record::team>()) power += Soldiers().GetTeamFightPower(team->id());
    return static_cast<int64_t>(power);
}

// Updates the lord's entry in their war team's member list.
void UpdateMember(Lord& lord) {
    auto* self = lord.FindOne<record::warcamunionplayer>({.warPlayerId = lord.playerId()});
    if (!self) return;
    const row::dsplayerinfo& profile = Profile(lord);
    self->Set({.fightPower = TotalTeamPower(lord),
               .warLevel = profile.warLevel(),
               .warLevelScore = profile.warLevelScore(),
               .name = lord.FindOrThrow<record::player>().name()});
}
const OnChange follow{
    {"player", "dsplayerinfo", "team", "teamsoldier", "soldier", "hero", "heroequip", "equip"}, UpdateMember};

void SendLetter(Lord& lord, const record::warcamunion& team, const char* text) {
    Send(lord, {.name = "战队", .text = Markup(text, {{"name", team.name()}})});
}

record::warcamunionplayer& AddMember(Lord& lord, int64_t team) {
    Profile(lord).Set({.warCamUnionId = team});
    lord.Enter({Room::Team, team});
    // Deletes the lord's applications to other teams.
    for (const int64_t other : lord.realm().RoomsOf(Room::Team))
        ViewOfWarTeam(lord.realm(), other)
            .DeleteAll<row::warcamunionapply>({.applyPlayerId = lord.playerId()});
    auto& self = lord.Add<record::warcamunionplayer>(
        {.warPlayerId = lord.playerId(), .lastOnlineTime = lord.IsOnline() ? 0 : lord.Now()});
    UpdateMember(lord);
    return self;
}

// Removes a member from the war team. If it was the leader, the other member leads the team now. The team is
// deleted with its last member.
void RemoveMember(RealmView& team, record::warcamunionplayer& member) {
    auto& row = team.FindOrThrow<record::warcamunion>();
    const int64_t id = member.id();
    Lord& lord = team.realm().FindOrThrow(member.warPlayerId());
    team.Delete(member);
    if (const auto* next = team.FindOne<record::warcamunionplayer>()) {
        if (row.leadUnionPlayerId() == id) row.Set({.leadUnionPlayerId = next->id()});
    } else {
        team.DeleteAll<row::warcamunionapply>();
        team.Delete(row);
    }
    Profile(lord).Set({.warCamUnionId = 0});
    lord.Leave({Room::Team, *team.RoomOf(Room::Team)});
}

void RequireNoTeam(Lord& lord) { Require(Profile(lord).warCamUnionId() == 0, "已经加入战队"); }
record::warcamunion& RequireLeader(Lord& lord) {
    const auto* self = lord.FindOne<record::warcamunionplayer>({.warPlayerId = lord.playerId()});
    auto* team = lord.FindOne<record::warcamunion>();
    Require(self && team && team->leadUnionPlayerId() == self->id(), "只有队长才可进行此操作");
    return *team;
}

const OnRequest found{[](Lord& lord, const request::WarCamUnion_Create& request) {
    constexpr int longest = 16;
    RequireNoTeam(lord);
    const std::string name = request.name;
    Require(!name.empty(), "名称为空，请重新起名");
    Require(std::ranges::count_if(name, [](char byte) { return (byte & 0xc0) != 0x80; }) <= longest,
            "名称过长，请重新起名");
    for (const int64_t other : lord.realm().RoomsOf(Room::Team))
        Require(!ViewOfWarTeam(lord.realm(), other).FindOne<record::warcamunion>({.name = name}),
                "该名称已被使用");
    PayGold(lord, LogicGlobalDef.Int("WarCamUnion_CreateGold"));
    const int64_t id = lord.realm().NextNumber("war team");
    const int64_t self = AddMember(lord, id).id();
    lord.Add<record::warcamunion>({.dataId = id, .leadUnionPlayerId = self, .name = name});
}};

const OnRequest list{[](Lord& lord, const request::WarCamUnion_ReqUnion&) {
    reply::WarCamUnion_ReqUnion list{.teams = {}};
    for (const int64_t id : lord.realm().RoomsOf(Room::Team)) {
        RealmView team = ViewOfWarTeam(lord.realm(), id);
        const auto& row = team.FindOrThrow<record::warcamunion>();
        Lord& leader = lord.realm().FindOrThrow(
            team.FindOrThrow<record::warcamunionplayer>({.dataId = row.leadUnionPlayerId()}).warPlayerId());
        list.teams.push_back({.teamId = id,
                              .name = row.name(),
                              .leaderName = leader.FindOrThrow<record::player>().name(),
                              .leaderLevel = leader.FindOrThrow<record::player>().level(),
                              .members = static_cast<int64_t>(CountMembers(team)),
                              .hasApplied = team.FindOne<row::warcamunionapply>(
                                                {.applyPlayerId = lord.playerId()}) != nullptr});
    }
    return list;
}};

const OnRequest apply{[](Lord& lord, const request::WarCamUnion_Apply& request) {
    RequireNoTeam(lord);
    RealmView team = ViewOfWarTeam(lord.realm(), request.teamId);
    auto* row = team.FindOne<record::warcamunion>();
    Require(row, "战队不存在");
    Require(CountMembers(team) < most, "战队人数已满");
    FindOrAdd<row::warcamunionapply>(team, {.applyPlayerId = lord.playerId()});
    row->Set({.lastApplyTime = lord.Now()});
}};

const OnRequest applicants{[](Lord& lord, const request::WarCamUnion_ReqApply&) {
    RequireLeader(lord).Set({.lastReadApplyTime = lord.Now()});
    reply::WarCamUnion_ReqApply list{.applicants = {}};
    for (const row::warcamunionapply* row : lord.All<row::warcamunionapply>()) {
        Lord& other = lord.realm().FindOrThrow(row->applyPlayerId());
        const auto& player = other.FindOrThrow<record::player>();
        list.applicants.push_back({.playerId = other.playerId(),
                                   .name = player.name(),
                                   .level = player.level(),
                                   .fightPower = TotalTeamPower(other)});
    }
    return list;
}};

const OnRequest accept{[](Lord& lord, const request::WarCamUnion_Join& request) {
    const auto& team = RequireLeader(lord);
    Require(CountMembers(lord) < most, "战队人数已满");
    auto& asked = lord.FindOrThrow<row::warcamunionapply>({.applyPlayerId = request.playerId});
    Lord& other = lord.realm().FindOrThrow(asked.applyPlayerId());
    RequireNoTeam(other);
    AddMember(other, team.id());
    SendLetter(other, team, "您已加入战队{name}。你们一起进入的赛季，将为同一个国家而战。");
}};

const OnRequest quit{[](Lord& lord, const request::WarCamUnion_Quit& request) {
    auto& member = lord.FindOrThrow<record::warcamunionplayer>({.dataId = request.memberId});
    if (const int64_t other = member.warPlayerId(); other != lord.playerId())
        SendLetter(lord.realm().FindOrThrow(other), RequireLeader(lord), "您被请出了战队{name}。");
    RealmView team = ViewOfWarTeam(lord.realm(), *lord.RoomOf(Room::Team));
    RemoveMember(team, member);
}};

const OnLogin back{[](Lord& lord) {
    if (auto* self = lord.FindOne<record::warcamunionplayer>({.warPlayerId = lord.playerId()}))
        self->Set({.lastOnlineTime = 0});
}};

const OnLogout go{[](Lord& lord) {
    if (auto* self =
            lord.FindOne<record::warcamunionplayer>({.warPlayerId = lord.playerId(), .lastOnlineTime = 0}))
        self->Set({.lastOnlineTime = lord.Now()});
}};

// Removes a member who stays away for too long, so that the other one can find a new partner.
const RowTimer missed{&record::warcamunionplayer::lastOnlineTime, "WarCamUnion_OfflineTime",
                      [](RealmView& team, record::warcamunionplayer& member) {
    Send(team.realm().FindOrThrow(member.warPlayerId()),
         {.name = "战队", .text = "您长时间没有上线，已经离开战队。"});
    RemoveMember(team, member);
}};

}  // namespace
}  // namespace dev
