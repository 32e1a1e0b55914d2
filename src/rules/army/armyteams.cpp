// Teams that other players posted: in armies, and as castellans of war cities.
#include "rules/army/battlefields.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/war/warrecords.h"
#include "script/script.h"

namespace {

using script::Table;

RecordList ByPlace(const char* tag, const char* owner, int64_t id, const char* place = "pos") {
    RecordList list = AllRecords(tag, {{owner, id}});
    std::stable_sort(list.begin(), list.end(), [place](const RecordPtr& a, const RecordPtr& b) {
        return a->Int(place) < b->Int(place);
    });
    return list;
}

// What types, levels and stars alone tell: its hero has learned nothing.
Table Sketched(const Record& team, const RecordList& stacks) {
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
    const Table extra = Table::New({{"soldiers", led ? led->real : 0}});
    Table info = CombatTeams().GetTeamInfoByTmpl(
        Table::New({{"hero", hero}, {"soldiers", soldiers}, {"exAttrs", extra}}));
    if (info) info.Set("isTmpl", {});
    return info;
}

// As its lord knew it when he posted it, with those who still stand.
Table Posted(const Record& team, const char* stackTag) {
    const RecordList stacks = ByPlace(stackTag, "teamId", team.dataId());
    const std::string description = team.Text("description");
    if (description.empty()) return Sketched(team, stacks);
    Table info = Battles().BuildTeamInfo(script::ReadLiteral(description).AsTable(), true),
          standing = Table::New();
    const Table all = info.Sub("soldiers");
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

}  // namespace

std::vector<Table> CombatTeamMgr::GetTeamInfoListByDsarmy(int64_t armyId) {
    std::vector<Table> teams;
    for (const RecordPtr& team : ByPlace("dsArmyteam", "armyId", armyId)) {
        Table info = Posted(*team, "dsArmyteamsoldier");
        if (!info) continue;
        info.Set("teamId", team->Int("teamId"));
        teams.push_back(info);
    }
    return teams;
}

std::vector<Table> CombatTeamMgr::GetTeamInfoListByWarcastellan(int64_t cityId) {
    std::vector<Table> teams;
    const RecordPtr seat = SeatOf(cityId);
    if (!seat) return teams;
    for (const RecordPtr& team : ByPlace("warcastellanteam", "castellanId", seat->dataId(), "teamPos"))
        if (const Table info = Posted(*team, "warcastellanteamsoldier")) teams.push_back(info);
    return teams;
}
