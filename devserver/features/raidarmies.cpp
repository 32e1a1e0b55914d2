// Teams that raid or guard a castle.
#include "devserver/features/armylife.h"
#include "devserver/features/postedteams.h"
#include "devserver/features/raids.h"
#include "rules/world/raidreport.h"

namespace dev {
namespace {

Fields CopyFields(const Row& row) {
    Fields fields;
    for (const RecordSchema::Column& column : row.schema().columns)
        fields.push_back({column.name, row.Get(column.name)});
    return fields;
}

// Keeps the copies of the castle's guards up to date, for the lord's wall and for spies.
const OnChange grown{{"teamsoldier", "soldier", "hero", "heroequip", "equip"}, [](Lord& lord) {
    if (const Row* raid = lord.FindOne("raid"))
        for (Row* post : TeamCopies(lord, raid->Int("defenceArmyId"))) RenewTeamCopy(lord, *post);
}};

}  // namespace

std::vector<Row*> TeamCopies(Lord& host, int64_t army) {
    std::vector<Row*> posts = host.All("dsArmyteam", {{"armyId", army}});
    std::ranges::stable_sort(posts, {}, [](const Row* post) { return post->Int("pos"); });
    return posts;
}

void AddTeam(Lord& host, int64_t army, int64_t place, Lord& owner, Row& team) {
    AddTeamCopy(host, army, place, owner, team);
    SetActivity(team, TEAM_STATUS_RAID);
}

void AddTeam(Lord& host, int64_t army, Lord& owner, Row& team) {
    const std::vector<Row*> posts = TeamCopies(host, army);
    AddTeam(host, army, std::max<int64_t>(maximumRaidTeams, posts.empty() ? 0 : posts.back()->Int("pos")) + 1,
            owner, team);
}

void ReleaseTeam(Lord& host, Row& post) {
    if (Row* team = host.realm().FindOrThrow(post.Int("armyPlayerId")).Find("team", post.Int("teamId")))
        SetActivity(*team, TEAM_STATUS_IDLE);
    RemoveTeamCopy(host, post);
}

void DisbandArmy(Lord& host, int64_t army) {
    for (Row* post : TeamCopies(host, army)) ReleaseTeam(host, *post);
    host.DeleteAll("dsArmy", {{"dataId", army}});
}

int64_t CopyArmy(Lord& spy, Lord& host, int64_t army) {
    const int64_t copy = spy.Add("dsArmy", {{"armyPlayerId", host.playerId()}}).id();
    const auto add = [&](const char* tag, const Row& row, const char* parent, int64_t id) -> const Row& {
        Row& added = spy.Add(tag, CopyFields(row));
        added.Set(parent, id);
        return added;
    };
    for (const Row* post : TeamCopies(host, army)) {
        const Row& seen = add("dsArmyteam", *post, "armyId", copy);
        for (const Row* troop : host.All("dsArmyteamsoldier", {{"teamId", post->id()}}))
            add("dsArmyteamsoldier", *troop, "teamId", seen.id());
    }
    return copy;
}

}  // namespace dev
