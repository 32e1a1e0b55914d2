#include "editor/firstlists.h"

#include <filesystem>
#include <map>

#include "app/models/editor/buffeditor.h"
#include "app/models/editor/editor.h"
#include "app/models/editor/gametables.h"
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

// A start for one's own: what the simulator's checks read, and a workbook with its rules.
void CopyExamples() {
    const Editor& editor = TheEditor();
    for (const char* name : {"skillcheck.lua", "balancecheck.lua", "testteam/1.lua"})
        CopyExample(name, editor.m_sWorkPath);
    for (const char* name : {"xlsconvert/config.json", "xlsconvert/config_tw.json", "xlsconvert/sign.xlsx"})
        CopyExample(name, editor.m_sConfigPath);
}

// Records of edited tables stay as the list has them, with what only the editor knows. Those follow the game that weren't edited,
// or whose table is another one by now: this list serves all working copies, and others edit them too.
void FollowGame(TemplateList& list) {
    const std::map<std::string, std::string> tables = list.Tables();
    std::erase_if(list.m_tByID, [&, folder = list.EditedFolder()](const auto& entry) {
        const std::string name = script::Value(entry.first).Text() + ".lua";
        return base::Files::ReadPath(folder + name) != tables.at(name);
    });
    base::Files::RemovePath(TheEditor().m_sExportPath + list.kind.exportFolder);  // it hides the game's
    base::TheFiles().Purge();
}

}  // namespace

void MakeFirstLists() {
    const bool followsGame = !TheEditor().editedTables.empty();
    CopyExamples();
    for (TemplateList* list :
         {&GetManager<SoldierEditor>().list, &GetManager<HeroEditor>().list, &GetManager<SkillEditor>().list,
          &GetManager<SpellEditor>().list, &GetManager<ProjectileEditor>().list,
          &GetManager<TeamEditor>().list, &GetManager<MapEditor>().list, &BuffEffects(), &BuffTriggers()}) {
        if (followsGame)
            FollowGame(*list);
        else if (!list->isNew)
            continue;  // a work folder of its own has what an earlier start left there
        TakeGameTables(*list);
        list->TakeAsGames();
        list->ExportToClient();  // the simulator tries what the work folder holds
        list->SaveList();  // last: a start that was cut off begins anew
    }
}
