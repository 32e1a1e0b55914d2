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

void CopyExample(const std::string& name, const std::string& folder,
                 const std::map<std::string, std::string>& places = {}) {
    if (std::filesystem::exists(folder + name)) return;
    std::string text = base::TheFiles().Read("editor/work/" + name).value();
    for (const auto& [place, path] : places)
        for (size_t at; (at = text.find(place)) != std::string::npos;) text.replace(at, place.size(), path);
    WriteEditorFile(folder + name, text);
}

// A start for one's own: what the simulator's checks read, and a workbook with its rules.
void CopyExamples() {
    const Editor& editor = TheEditor();
    for (const char* name : {"skillcheck.lua", "balancecheck.lua", "testteam/1.lua"})
        CopyExample(name, editor.m_sWorkPath);
    const std::string exported = editor.m_sExportPath + "res/";
    for (const char* name : {"xlsconvert/config.json", "xlsconvert/config_tw.json"})
        CopyExample(name, editor.m_sConfigPath,
                    {{"{here}", editor.m_sConfigPath + "xlsconvert/"},
                     {"{export}res/", exported},
                     {"{game}", editor.editedTables.empty() ? exported : editor.editedTables}});
    CopyExample("xlsconvert/sign.xlsx", editor.m_sConfigPath);
}

// Records that were edited stay as the list has them, with what only the editor knows; the others follow the game.
void ForgetUnedited(TemplateList& list) {
    std::erase_if(list.m_tByID, [folder = list.EditedFolder()](const auto& entry) {
        return base::Files::ReadPath(folder + script::Value(entry.first).Text() + ".lua")
            .value_or("")
            .empty();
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
            ForgetUnedited(*list);
        else if (!list->isNew)
            continue;  // a work folder of its own has what an earlier start left there
        TakeGameTables(*list);
        list->TakeAsGames();
        list->ExportToClient();  // the simulator tries what the work folder holds
        list->SaveList();  // last: a start that was cut off begins anew
    }
}
