#include "app/models/editor/simulator.h"

#include <sstream>

#include "app/models/editor/templatelist.h"
#include "app/models/screens.h"
#include "base/chance.h"
#include "base/files.h"
#include "base/log.h"
#include "base/text.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatteammgr.h"
#include "rules/social/mailexparam.h"

using script::Table;

namespace {

const ManagerClass<CombatSimulator> combatSimulatorManager{"editor.simulator"};

constexpr int mostRounds = 100;

void NotifySettingsChanged() { NotifyEditor(NOTIFY_TAG::EDITOR_SIMULATOR_CONFIG_CHANGE); }

}  // namespace

FieldPtr CombatSimulator::NewField() {
    FieldPtr field = Combats().NewField(true, false);
    field->m_fMaxTime = 300;
    field->m_source = battle::FIELD_SOURCE::War;
    return field;
}

void CombatSimulator::init() {
    m_tField = NewField();
    settings = Table::New({{"m_nMapID", 1001},
                           {"m_sAtkArmy", "1"},
                           {"m_sDefArmy", "1"},
                           {"m_sAutoTestSkip", 0},
                           {"m_sAutoTestSeed", 0},
                           {"m_sMailCamera", base::TheFiles().Read("editor/battlerecord.txt").value_or("")},
                           {"m_sAmount", "1"},
                           {"m_sTestParam", "21011"}});
}

void CombatSimulator::ApplyMap() {
    m_tField->Reset();  // an error may have stopped it in the middle of a fight
    Battles().SetMap(*m_tField, static_cast<int>(settings.Int("m_nMapID")));
}

void CombatSimulator::SetMap() {
    ApplyMap();
    NotifySettingsChanged();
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
    if (!IsFieldValid()) return printInfo("combat field not valid!!!!!!!!!");
    m_tField->SetRandomSeed(seed);
    m_tField->m_bAnimate = true;
    m_tField->ResetLog(true);
    m_tField->Reset();
    // The battle scene gets the field, and the simulator a new one. Runs that were started on the simulator's
    // page need it, because they can continue until the scene has changed.
    auto map = std::make_shared<battle::CombatMap>(m_tField->m_tMap->m_tConfig);
    const FieldPtr shown = std::exchange(m_tField, NewField());
    m_tField->SetMap(map);
    Combats().ShowFight(shown);
}

Table CombatSimulator::Team(const char* armySetting) const {
    TeamInfoList teams = Teams(armySetting);
    if (teams.size() != 1) throw script::Error(base::Format("%s names more than one team", armySetting));
    return teams.front();
}

void CombatSimulator::SetArmy() {
    m_tField->SetAtkArmy(Battles().NewArmy(Teams("m_sAtkArmy"), *m_tField));
    m_tField->SetDefArmy(Battles().NewArmy(Teams("m_sDefArmy"), *m_tField));
    NotifySettingsChanged();
}

void CombatSimulator::SetRandomArmy(const Table& attack, const Table& defence) {
    m_tField->SetAtkArmy(Battles().NewArmy({CombatTeams().CreateTestTeam(attack)}, *m_tField));
    m_tField->SetDefArmy(Battles().NewArmy({CombatTeams().CreateTestTeam(defence)}, *m_tField));
    NotifySettingsChanged();
}

CombatSimulator::Army CombatSimulator::Read(const TeamInfoList& teams) const {
    Army army;
    for (const Table& team : teams) army.push_back(battle::ReadTeamInfo(team, *m_tField->m_tables));
    return army;
}

void CombatSimulator::Prepare(const Army& attack, const Army& defence) {
    ApplyMap();
    auto army = [this](const Army& infos) {
        std::vector<battle::TeamPtr> teams;
        for (const battle::TeamInfoPtr& info : infos)
            teams.push_back(std::make_shared<battle::CombatTeam>(std::make_shared<battle::TeamInfo>(*info),
                                                                 m_tField->GetLog()));
        return std::make_shared<battle::CombatArmy>(std::move(teams));
    };
    m_tField->SetAtkArmy(army(attack));
    m_tField->SetDefArmy(army(defence));
}

battle::RESULT CombatSimulator::Fight(uint32_t seed, bool gatherLog) {
    battle::CombatField& field = *m_tField;
    field.SetRandomSeed(seed);
    field.m_bAnimate = false;
    field.m_bAllTimeOut = false;
    field.ResetLog(gatherLog);
    field.Reset();
    for (int round = 0; round < mostRounds && !field.m_bBattleEnd; ++round) {
        field.PrepareCombat();
        field.StartCombat(false);
    }
    return field.m_nResult;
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
    int restarts = m_tField->m_nRestartCount;
    m_tField->ResetLog(true);
    m_tField->ReStart(true);
    m_tField->m_nRestartCount = restarts;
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
