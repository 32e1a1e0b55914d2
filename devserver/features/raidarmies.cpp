// Teams that raid or guard a castle.
#include "devserver/features/armylife.h"
#include "devserver/features/postedteams.h"
#include "devserver/features/raids.h"
#include "row/army.h"
#include "row/city.h"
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
    if (const auto* raid = lord.FindOne<row::raid>())
        for (row::dsArmyteam* post : TeamCopies(lord, raid->defenceArmyId())) RenewTeamCopy(lord, *post);
}};

}  // namespace

std::vector<row::dsArmyteam*> TeamCopies(Lord& host, int64_t army) {
    auto posts = host.All<row::dsArmyteam>({.armyId = army});
    std::ranges::stable_sort(posts, {}, [](const row::dsArmyteam* post) { return post->pos(); });
    return posts;
}

void AddTeam(Lord& host, int64_t army, int64_t place, Lord& owner, record::team& team) {
    AddTeamCopy(host, army, place, owner, team);
    SetActivity(team, TEAM_STATUS_RAID);
}

void AddTeam(Lord& host, int64_t army, Lord& owner, record::team& team) {
    const std::vector<row::dsArmyteam*> posts = TeamCopies(host, army);
    AddTeam(host, army, std::max<int64_t>(maximumRaidTeams, posts.empty() ? 0 : posts.back()->pos()) + 1,
            owner, team);
}

void ReleaseTeam(Lord& host, row::dsArmyteam& post) {
    if (auto* team = host.realm().FindOrThrow(post.armyPlayerId()).Find<record::team>(post.teamId()))
        SetActivity(*team, TEAM_STATUS_IDLE);
    RemoveTeamCopy(host, post);
}

void DisbandArmy(Lord& host, int64_t army) {
    for (row::dsArmyteam* post : TeamCopies(host, army)) ReleaseTeam(host, *post);
    host.DeleteAll<row::dsArmy>({.dataId = army});
}

int64_t CopyArmy(Lord& spy, Lord& host, int64_t army) {
    const int64_t copy = spy.Add<row::dsArmy>({.armyPlayerId = host.playerId()}).id();
    const auto add = [&](const char* tag, const Row& row, const char* parent, int64_t id) -> const Row& {
        Row& added = spy.Add(tag, CopyFields(row));
        added.Set(parent, id);
        return added;
    };
    for (const row::dsArmyteam* post : TeamCopies(host, army)) {
        const Row& seen = add("dsArmyteam", *post, "armyId", copy);
        for (const auto* troop : host.All<record::dsArmyteamsoldier>({.teamId = post->id()}))
            add("dsArmyteamsoldier", *troop, "teamId", seen.id());
    }
    return copy;
}

}  // namespace dev
