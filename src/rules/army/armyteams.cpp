// Teams that other players posted: in armies, and as castellans of war cities.
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"

namespace {

using script::Table;

RecordList ByPlace(const char* tag, const char* owner, int64_t id, const char* place = "pos") {
    RecordList list = AllRecords(tag, {{owner, id}});
    std::stable_sort(list.begin(), list.end(), [place](const RecordPtr& a, const RecordPtr& b) {
        return a->Int(place) < b->Int(place);
    });
    return list;
}

Table Posted(const Record& team, const char* stackTag, const Table& extraAttributes) {
    Table soldiers = Table::New();
    for (const RecordPtr& stack : ByPlace(stackTag, "teamId", team.dataId()))
        soldiers.Append(Table::New({{"tmplId", stack->Int("tmplId")},
                                    {"level", stack->Int("level")},
                                    {"star", stack->Int("star")},
                                    {"count", stack->Number("amount")},
                                    {"initpos", stack->Int("pos")}}));
    Table hero = Table::New({{"tmplId", team.Int("heroTmplId")},
                             {"level", team.Int("heroLevel")},
                             {"star", team.Int("heroStar")}});
    Table info = CombatTeams().GetTeamInfoByTmpl(
        Table::New({{"hero", hero}, {"soldiers", soldiers}, {"exAttrs", extraAttributes}}));
    if (info) info.Set("isTmpl", {});
    return info;
}

}  // namespace

std::vector<Table> CombatTeamMgr::GetTeamInfoListByDsarmy(int64_t armyId) {
    std::vector<Table> teams;
    for (const RecordPtr& team : ByPlace("dsArmyteam", "armyId", armyId)) {
        Table info = Posted(*team, "dsArmyteamsoldier", Table::New({{"soldiers", team->Number("soldiers")}}));
        if (!info) continue;
        info.Set("teamId", team->Int("teamId"));
        teams.push_back(info);
    }
    return teams;
}

std::vector<Table> CombatTeamMgr::GetTeamInfoListByWarcastellan(int64_t cityId) {
    std::vector<Table> teams;
    const RecordPtr seat = OneRecord("warcastellan", {{"cityId", cityId}});
    if (!seat) return teams;
    for (const RecordPtr& team : ByPlace("warcastellanteam", "castellanId", seat->dataId(), "teamPos"))
        if (const Table info = Posted(*team, "warcastellanteamsoldier", nullptr)) teams.push_back(info);
    return teams;
}
