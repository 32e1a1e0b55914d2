// Teams that other players have posted in armies or as castellans of war cities. Their records don't contain
// equipment.
#include "record/army.h"
#include "record/warmap.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teamparts.h"
#include "rules/records/children.h"
#include "rules/records/sortby.h"
#include "rules/war/warrecords.h"

namespace {

using script::Table;

struct Tags {
    const char *stacks, *heroSkills, *soldierSkills;
};
constexpr Tags armys{"dsArmyteamsoldier", "dsArmyteamheroskill", "dsArmyteamsoldierskill"},
    castellans{"warcastellanteamsoldier", "warcastellanteamheroskill", "warcastellanteamsoldierskill"};

Table SkillsOf(const Record& owner, const char* tag) {
    SkillList skills;
    int64_t place = 0;
    for (const RecordPtr& skill : ChildrenOf(owner, tag)) {
        const Datum *tmplId = skill->Find("tmplId"), *level = skill->Find("level");
        if (tmplId && level) skills.Add(tmplId->AsInt(), level->AsDouble(), ++place);
    }
    return skills.Unsorted();
}

// Builds the TeamInfo of a posted team. Returns null if the team has no soldiers left.
Table BuildPostedTeam(const Record& team, const Tags& tags) {
    RecordList stacks = AllRecords(tags.stacks, {{"teamId", team.dataId()}});
    std::erase_if(stacks, [](const RecordPtr& stack) {
        return stack->Int("amount") <= 0 || !Soldiers().GetSoldierTemplate(stack->Int("tmplId"));
    });
    SortBy(stacks, "pos");
    Table soldiers = Table::New();
    for (const RecordPtr& stack : stacks)
        soldiers.Append(Table::New({{"tmplId", stack->Int("tmplId")},
                                    {"level", stack->Int("level")},
                                    {"star", stack->Int("star")},
                                    {"count", stack->Number("amount")},
                                    {"initpos", stack->Int("pos")}}));
    const Table hero = Table::New({{"tmplId", team.Int("heroTmplId")},
                                   {"level", team.Int("heroLevel")},
                                   {"star", team.Int("heroStar")}});
    const Datum* led = team.Find("soldiers");
    const Table extra = Table::New({{"soldiers", led ? led->AsDouble() : 0}});
    Table info = CombatTeams().GetTeamInfoByTmpl(
        Table::New({{"hero", hero}, {"soldiers", soldiers}, {"exAttrs", extra}}));
    if (!info) return {};
    info.Set("isTmpl", {});
    if (Table leader = info.Sub("heroInfo")) leader.Set("skills", SkillsOf(team, tags.heroSkills));
    for (size_t i = 0; i < stacks.size(); ++i)
        if (const Table skills = SkillsOf(*stacks[i], tags.soldierSkills); skills.Length() > 0)
            info.Sub("soldiers").Sub(static_cast<int64_t>(i) + 1).Sub("info").Set("skills", skills);
    info.Set("fightPower", Soldiers().GetTeamInfoFightPower(info));
    return info;
}

}  // namespace

std::vector<Table> CombatTeamMgr::GetTeamInfoListByDsarmy(int64_t armyId) {
    std::vector<Table> teams;
    auto posted = AllRecords<record::dsArmyteam>({.armyId = armyId});
    SortBy(posted, &record::dsArmyteam::pos);
    for (const auto& team : posted) {
        Table info = BuildPostedTeam(*team, armys);
        if (!info) continue;
        info.Set("teamId", team->teamId());
        teams.push_back(info);
    }
    return teams;
}

std::vector<Table> CombatTeamMgr::GetTeamInfoListByWarcastellan(int64_t cityId) {
    std::vector<Table> teams;
    const auto seat = CastellanSeatOf(cityId);
    if (!seat) return teams;
    auto posted = AllRecords<record::warcastellanteam>({.castellanId = seat->dataId()});
    SortBy(posted, &record::warcastellanteam::teamPos);
    for (const auto& team : posted)
        if (const Table info = BuildPostedTeam(*team, castellans)) teams.push_back(info);
    return teams;
}
