#include "devserver/features/postedteams.h"

#include "devserver/economy.h"
#include "row/army.h"
#include "row/warmap.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/records/playerdatamgr.h"
#include "rules/records/sortby.h"
#include "rules/tables/serialize.h"
#include "script/script.h"

namespace dev {
namespace {

script::Table ReadStoredTeam(const Record& copy) {
    return script::ReadLiteral(copy.Text("description")).AsTable();
}

RecordList StacksOf(const Record& copy) {
    return GetManager<PlayerDataMgr>().GetPlayerDataAll(copy.tag() + "soldier", {{"teamId", copy.dataId()}});
}

void AddSkills(RealmView& host, Room room, const std::string& tag, const FieldValue& owner,
               const script::Table& skills) {
    for (int i = 1; i <= skills.Length(); ++i)
        host.Add(room, tag,
                 {owner, {"tmplId", skills.Sub(i).Int("template")}, {"level", skills.Sub(i).Int("level")}});
}

// Returns the copy's team with the soldiers who are left, or an empty table if there are none.
script::Table TeamWithLosses(const Record& copy) {
    script::Table info = Battles().BuildTeamInfo(ReadStoredTeam(copy), true), standing = script::Table::New();
    const script::Table all = info.Sub("soldiers");
    const RecordList stacks = StacksOf(copy);
    for (int i = 1; i <= all.Length(); ++i)
        for (const RecordPtr& stack : stacks)
            if (stack->Int("amount") > 0 &&
                stack->Int("tmplId") == all.Sub(i).Sub("info").Sub("template").Int("tmplid")) {
                all.Sub(i).Set("count", stack->Number("amount"));
                standing.Append(all.Sub(i));
            }
    if (standing.Length() == 0) return {};
    info.Set("soldiers", standing);
    info.Set("fightPower", Soldiers().GetTeamInfoFightPower(info));
    return info;
}

// True if the teams belong to no lord. The copies of such teams have no stored description.
template <class Copy>
bool BelongToNobody(const PtrsTo<Copy>& copies) {
    return std::ranges::any_of(copies, [](const auto& copy) { return copy->description().empty(); });
}

template <class Copy, class Column>
TeamInfoList TeamsFromCopies(PtrsTo<Copy> copies, Column place) {
    SortBy(copies, place);
    TeamInfoList teams;
    for (const auto& copy : copies)
        if (script::Table info = TeamWithLosses(*copy)) {
            info.Set("teamId", copy->teamId());
            teams.push_back(info);
        }
    return teams;
}

}  // namespace

std::string SerializeTeam(Lord& owner, const record::team& team) {
    ScopedRecordSource scope(owner);
    const script::Table info = CombatTeams().GetTeamInfoByData(team.id(), true);
    Require(bool(info), "队伍没有士兵");
    return Serialize.serialize(Battles().TeamInfoForSaving(info));
}

void SendSkills(RealmView& host, const Row& copy) {
    const script::Table info = ReadStoredTeam(copy), soldiers = info.Sub("soldiers");
    AddSkills(host, RoomOf(copy), copy.tag() + "heroskill", {"teamId", copy.id()},
              info.Sub("heroInfo").Sub("skills"));
    for (const Row* stack : host.All(copy.tag() + "soldier", {{"teamId", copy.id()}}))
        for (int i = 1; i <= soldiers.Length(); ++i)
            if (const script::Table soldier = soldiers.Sub(i).Sub("info");
                soldier.Int("template") == stack->Int("tmplId"))
                AddSkills(host, RoomOf(copy), copy.tag() + "soldierskill", {"teamsoldierId", stack->id()},
                          soldier.Sub("skills"));
}

void RemoveTeamCopy(RealmView& world, Row& copy) {
    for (Row* stack : world.All(copy.tag() + "soldier", {{"teamId", copy.id()}})) {
        world.DeleteAll(copy.tag() + "soldierskill", {{"teamsoldierId", stack->id()}});
        world.Delete(*stack);
    }
    world.DeleteAll(copy.tag() + "heroskill", {{"teamId", copy.id()}});
    world.Delete(copy);
}

TeamInfoList TeamsOfPostedArmy(int64_t army) {
    const auto copies = AllRecords<row::dsArmyteam>({.armyId = army});
    return BelongToNobody(copies) ? CombatTeams().GetTeamInfoListByDsarmy(army)
                                  : TeamsFromCopies(copies, &row::dsArmyteam::pos);
}

TeamInfoList CastellanTeams(int64_t city) {
    const auto seat = OneRecord<record::warcastellan>({.cityId = city});
    if (!seat) return {};
    const auto copies = AllRecords<row::warcastellanteam>({.castellanId = seat->dataId()});
    return BelongToNobody(copies) ? CombatTeams().GetTeamInfoListByWarcastellan(city)
                                  : TeamsFromCopies(copies, &row::warcastellanteam::teamPos);
}

}  // namespace dev
