#include "app/models/editor/simulator.h"

#include <sstream>

#include "app/models/editor/templatelist.h"
#include "app/models/screens.h"
#include "base/chance.h"
#include "base/files.h"
#include "base/log.h"
#include "base/text.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/combatteammgr.h"
#include "rules/social/mailexparam.h"

using script::Table;

namespace {

const ManagerClass<CombatSimulator> combatSimulatorManager{"editor.simulator"};

void NotifySettingsChanged() { NotifyEditor(NOTIFY_TAG::EDITOR_SIMULATOR_CONFIG_CHANGE); }

}  // namespace

void CombatSimulator::ResetSetup() {
    setup = {.source = battle::FIELD_SOURCE::War,
             .maxTime = 300,
             .gathersLog = true,
             .tables = std::make_shared<FieldTables>()};
}

void CombatSimulator::init() {
    ResetSetup();
    m_tField = Battles().NewField(setup);
    settings = Table::New({{"m_nMapID", 1001},
                           {"m_sAtkArmy", "1"},
                           {"m_sDefArmy", "1"},
                           {"m_sAutoTestSkip", 0},
                           {"m_sAutoTestSeed", 0},
                           {"m_sMailCamera", base::TheFiles().Read("editor/battlerecord.txt").value_or("")},
                           {"m_sAmount", "1"},
                           {"m_sTestParam", "21011"}});
}

void CombatSimulator::ReadMap() {
    if (const auto map = CombatMaps().GetMapTemplate(static_cast<int>(settings.Int("m_nMapID"))))
        setup.map = map;
}

void CombatSimulator::ApplySetup() {
    m_tField = Battles().NewField(setup);
    NotifySettingsChanged();
}

void CombatSimulator::SetMap() {
    ReadMap();
    ApplySetup();
}

TeamInfoList CombatSimulator::Teams(const char* armySetting) const {
    TeamInfoList teams;
    for (const std::string& id : base::Split(settings.Text(armySetting))) {
        double number = script::Value(id).Number(-1);
        Table team = number < 0 ? Table() : CombatTeams().GetTeamInfoByTmpl(number);
        if (!team) throw script::Error(base::Format("%s: there is no combat team {%s}", armySetting, id));
        teams.push_back(team);
    }
    if (teams.empty()) throw script::Error(base::Format("%s names no combat team", armySetting));
    return teams;
}

void CombatSimulator::Show(uint32_t seed) {
    setup.seed = seed;
    setup.gathersLog = true;
    const FieldPtr shown = Combats().NewField(setup);
    if (!shown->CheckValid()) return printInfo("combat field not valid!!!!!!!!!");
    Combats().ShowFight(shown);
}

Table CombatSimulator::Team(const char* armySetting) const {
    TeamInfoList teams = Teams(armySetting);
    if (teams.size() != 1) throw script::Error(base::Format("%s names more than one team", armySetting));
    return teams.front();
}

void CombatSimulator::SetArmy() {
    setup.attack = Read(Teams("m_sAtkArmy"));
    setup.defence = Read(Teams("m_sDefArmy"));
    ApplySetup();
}

void CombatSimulator::SetRandomArmy(const Table& attack, const Table& defence) {
    setup.attack = Read({CombatTeams().CreateTestTeam(attack)});
    setup.defence = Read({CombatTeams().CreateTestTeam(defence)});
    ApplySetup();
}

CombatSimulator::Army CombatSimulator::Read(const TeamInfoList& teams) const {
    Army army;
    for (const Table& team : teams) army.push_back(battle::ReadTeamInfo(team, *setup.tables));
    return army;
}

void CombatSimulator::Prepare(const Army& attack, const Army& defence) {
    ReadMap();
    setup.attack = attack;
    setup.defence = defence;
}

battle::RESULT CombatSimulator::Fight(uint32_t seed, bool gatherLog) {
    setup.seed = seed;
    setup.gathersLog = gatherLog;
    m_tField = Battles().NewField(setup);
    m_tField->FightToTheEnd();
    return m_tField->m_nResult;
}

bool CombatSimulator::RunAndReport(const std::function<void()>& fight) {
    int errors = base::ErrorCount();
    try {
        fight();
    } catch (const std::exception& error) {
        std::string line(40, '-');
        printInfo("%s\ncombat.ERROR: %s\n%s", line, error.what(), line);
        return false;
    }
    return base::ErrorCount() == errors;
}

void CombatSimulator::Replay() {
    m_tField->ResetLog(true);
    m_tField->ReStart(true);
    m_tField->PrepareCombat();
    m_tField->StartCombat(false);
}

namespace {

// The tables of a record follow one another, with or without "$" between them. Names in
// them may contain any character.
std::vector<std::string> SplitTables(const std::string& record) {
    std::vector<std::string> tables(1);
    bool quoted = false;
    for (size_t i = 0; i < record.size(); ++i) {
        const char c = record[i];
        if (c == '"') quoted = !quoted;
        if (!quoted && c == '$') {
            tables.emplace_back();
            continue;
        }
        if (!quoted && c == '{' && tables.back().ends_with('}')) tables.emplace_back();
        tables.back() += c;
        if (quoted && c == '\\' && i + 1 < record.size()) tables.back() += record[++i];
    }
    return tables;
}

}  // namespace

Table CombatSimulator::GetCameraInfo() const {
    Table record = Table::New();
    for (const std::string& table : SplitTables(settings.Text("m_sMailCamera")))
        record = ReadMailExParam(table, record);
    return record;
}

uint32_t CombatSimulator::RandomSeed(uint32_t most) {
    return std::uniform_int_distribution<uint32_t>(1, most)(base::RandomGenerator());
}
