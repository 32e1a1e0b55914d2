// Teams of armies that other players posted.
#include "app/models/combatteam/combatteammgr.h"
#include "app/models/soldier/soldiermanager.h"

namespace {

RecordList ByPlace(const char* tag, const char* owner, int64_t id) {
    RecordList list = AllRecords(tag, {{owner, id}});
    std::stable_sort(list.begin(), list.end(),
                     [](const RecordPtr& a, const RecordPtr& b) { return a->Int("pos") < b->Int("pos"); });
    return list;
}

}  // namespace

std::vector<script::Table> CombatTeamMgr::GetTeamInfoListByDsarmy(int64_t armyId) {
    using script::Table;
    std::vector<Table> teams;
    for (const RecordPtr& team : ByPlace("dsArmyteam", "armyId", armyId)) {
        Table soldiers = Table::New();
        for (const RecordPtr& stack : ByPlace("dsArmyteamsoldier", "teamId", team->dataId()))
            soldiers.Append(Table::New({{"tmplId", stack->Int("tmplId")},
                                        {"level", stack->Int("level")},
                                        {"star", stack->Int("star")},
                                        {"count", stack->Number("amount")},
                                        {"initpos", stack->Int("pos")}}));
        Table hero = Table::New({{"tmplId", team->Int("heroTmplId")},
                                 {"level", team->Int("heroLevel")},
                                 {"star", team->Int("heroStar")}});
        Table more = Table::New({{"soldiers", team->Number("soldiers")}});
        Table info =
            GetTeamInfoByTmpl(Table::New({{"hero", hero}, {"soldiers", soldiers}, {"exAttrs", more}}));
        if (!info) continue;
        info.Set("isTmpl", {});
        info.Set("teamId", team->Int("teamId"));
        teams.push_back(info);
    }
    return teams;
}
