#include "editor/firstlists.h"

#include <filesystem>

#include "app/models/editor/buffeditor.h"
#include "app/models/editor/editor.h"
#include "app/models/editor/gamecopy.h"
#include "app/models/editor/heroeditor.h"
#include "app/models/editor/mapeditor.h"
#include "app/models/editor/projectileeditor.h"
#include "app/models/editor/skilleditor.h"
#include "app/models/editor/soldiereditor.h"
#include "app/models/editor/spelleditor.h"
#include "app/models/editor/teameditor.h"
#include "base/files.h"

namespace {

void CopyExample(const std::string& name, const std::string& folder) {
    if (!std::filesystem::exists(folder + name))
        WriteEditorFile(folder + name, base::TheFiles().Read("editor/work/" + name).value());
}

// Copies examples for designers to start from: the files for the simulator's checks, and a workbook with the
// rules for converting it.
void CopyExamples() {
    const Editor& editor = TheEditor();
    for (const char* name : {"skillcheck.lua", "balancecheck.lua", "testteam/1.lua"})
        CopyExample(name, editor.m_sWorkPath);
    for (const char* name : {"xlsconvert/config.json", "xlsconvert/config_tw.json", "xlsconvert/sign.xlsx"})
        CopyExample(name, editor.m_sConfigPath);
}

template <class Manager>
void CreateManager(std::vector<std::string>& faults) {
    try {
        GetManager<Manager>();
    } catch (const std::exception& error) {
        faults.emplace_back(error.what());
    }
}

}  // namespace

std::vector<std::string> MakeFirstLists() {
    TheEditor().FollowGameIfEmpty();
    if (TheEditor().FollowsGameTables()) CopyExamples();
    TemplateList::begin = TakeGameTablesAtStart;
    std::vector<std::string> faults;
    CreateManager<SoldierEditor>(faults);
    CreateManager<HeroEditor>(faults);
    CreateManager<SkillEditor>(faults);
    CreateManager<SpellEditor>(faults);
    CreateManager<ProjectileEditor>(faults);
    CreateManager<TeamEditor>(faults);
    CreateManager<MapEditor>(faults);
    CreateManager<BuffEditor>(faults);
    return faults;
}
