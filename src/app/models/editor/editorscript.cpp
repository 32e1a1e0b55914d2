// What scripts can use of the editor: its lists of templates, its boards and teams, and the simulator.
#include "app/models/editor/buffeditor.h"
#include "app/models/editor/editor.h"
#include "app/models/editor/heroeditor.h"
#include "app/models/editor/mapeditor.h"
#include "app/models/editor/projectileeditor.h"
#include "app/models/editor/simulator.h"
#include "app/models/editor/skilleditor.h"
#include "app/models/editor/soldiereditor.h"
#include "app/models/editor/spelleditor.h"
#include "app/models/editor/teameditor.h"

namespace {

using script::Field;
using script::Method;
using script::Table;
using script::Value;

// The names by which scripts use a manager's list. They contain the word for its records: AddSoldier,
// m_tSoldiers, m_nSelSoldierID ...
struct ListNames {
    std::string one;  // "Soldier"
    std::string records = "m_t" + one + "s", byId = "m_t" + one + "ByID", nextId = "m_nSeqID",
                changeId = "Change" + one + "ID",
                file = static_cast<char>(std::tolower(one[0])) + one.substr(1) + "ConfigFile";
};
template <class Manager, TemplateList& (*list)() = &ListOf<Manager>>
struct ListForScripts {
    explicit ListForScripts(const ListNames& words) {
        AddToManager(typeid(Manager), nullptr,
                     {{("Add" + words.one).c_str(), Method<[] { list().Add(); }>},
                      {("Del" + words.one).c_str(), Method<[](double id) { list().Del(id); }>},
                      {("ChangeSel" + words.one).c_str(), Method<[](double id) { list().ChangeSel(id); }>},
                      {words.changeId.c_str(),
                       Method<[](double former, double id) { return list().ChangeID(former, id); }>},
                      {words.records.c_str(), Field<[] { return list().m_tRecords; }>},
                      {words.byId.c_str(), Field<[] { return list().m_tByID; }>},
                      {("m_nSel" + words.one + "ID").c_str(), Field<[] { return list().m_nSelID; }>},
                      {words.nextId.c_str(), Field<[] { return list().m_nSeqID; }>},
                      {words.file.c_str(), Field<[] { return list().configFile; }>}});
    }
};
const ListForScripts<SoldierEditor> soldiers{{.one = "Soldier"}};
const ListForScripts<HeroEditor> heroes{{.one = "Hero"}};
const ListForScripts<ProjectileEditor> projectiles{{.one = "Projectile"}};
const ListForScripts<SkillEditor> skills{{.one = "Skill"}};
const ListForScripts<SpellEditor> spells{{.one = "Spell"}};
const ListForScripts<TeamEditor> teams{{.one = "Team"}};
const ListForScripts<MapEditor> maps{
    {.one = "Map", .records = "m_tMapConfigs", .byId = "m_tMapConfigsByID", .changeId = "ChangeID"}};
const ListForScripts<BuffEditor, BuffEffects> effects{
    {.one = "Effect", .records = "m_tBuffEffects", .byId = "m_tBuffEffByID", .nextId = "m_nEffSeqID"}};
const ListForScripts<BuffEditor, BuffTriggers> triggers{
    {.one = "Trigger", .records = "m_tBuffTriggers", .byId = "m_tBuffTriggerByID", .nextId = "m_nTrigSeqID"}};

const ManagerPart<BuffEditor> buffs{
    nullptr, {{"Save", Method<&BuffEditor::Save>}, {"ExportToClient", Method<&BuffEditor::ExportToClient>}}};

const ManagerPart<TeamEditor> places{nullptr,
                                     {{"m_nSelPos", Field<&TeamEditor::m_nSelPos>},
                                      {"ChangeSelPos", Method<&TeamEditor::ChangeSelPos>},
                                      {"GetCurSelectSoldier", Method<&TeamEditor::GetCurSelectSoldier>},
                                      {"AddSoldier", Method<&TeamEditor::AddSoldier>},
                                      {"MoveSoldierPos", Method<&TeamEditor::MoveSoldierPos>}}};

MapEditor& TheMapEditor() { return GetManager<MapEditor>(); }
const ManagerPart<MapEditor> tiles{
    nullptr,
    {{"m_nSelHex", Field<[] { return HexTable(TheMapEditor().m_nSelHex); }>},
     {"ChangeSelTile", Method<[](const Value& hex) {
          if (const auto tile = ReadHex(hex)) TheMapEditor().ChangeSelTile(*tile);
      }>},
     {"FindObstacle",
      Method<[](const Table& map, const Value& hex) { return MapEditor::FindObstacle(map, ReadHex(hex)); }>},
     {"AddObstacle", Method<[](const Value& hex) { return TheMapEditor().AddObstacle(ReadHex(hex)); }>},
     {"DelObstacle", Method<[](const Value& hex) { TheMapEditor().DelObstacle(ReadHex(hex)); }>}}};

const ManagerPart<Editor> folders{nullptr,
                                  {{"m_sWorkPath", Field<&Editor::m_sWorkPath>},
                                   {"m_sExportPath", Field<&Editor::m_sExportPath>},
                                   {"m_sConfigPath", Field<&Editor::m_sConfigPath>}}};

const ManagerPart<CombatSimulator> simulator{nullptr,
                                             {{"m_tField", Field<&CombatSimulator::m_tField>},
                                              {"SetMap", Method<&CombatSimulator::SetMap>},
                                              {"SetArmy", Method<&CombatSimulator::SetArmy>},
                                              {"SetRandomArmy", Method<&CombatSimulator::SetRandomArmy>},
                                              {"IsFieldValid", Method<&CombatSimulator::IsFieldValid>},
                                              {"GetCameraInfo", Method<&CombatSimulator::GetCameraInfo>}}};

}  // namespace

const script::Methods* TemplateEditor::ScriptMethods() const {
    static const script::Methods methods{{"Save", Method<&TemplateEditor::Save>},
                                         {"ExportToClient", Method<&TemplateEditor::ExportToClient>}};
    return &methods;
}

// The settings of the simulator's page are available as fields.
Value CombatSimulator::ScriptGet(std::string_view name) {
    const Value setting = settings ? settings[name] : Value();
    return setting.IsNil() ? ManagerBase::ScriptGet(name) : setting;
}
void CombatSimulator::ScriptSet(std::string_view name, const Value& value) { settings.Set(name, value); }
