#include "editor/firstlists.h"

#include <filesystem>

#include "app/models/editor/buff/buffeditor.h"
#include "app/models/editor/editor.h"
#include "app/models/editor/gametables.h"
#include "app/models/editor/hero/heroeditor.h"
#include "app/models/editor/map/mapeditor.h"
#include "app/models/editor/projectile/projectileeditor.h"
#include "app/models/editor/skill/skilleditor.h"
#include "app/models/editor/soldier/soldiereditor.h"
#include "app/models/editor/spell/spelleditor.h"
#include "app/models/editor/team/teameditor.h"
#include "base/files.h"

namespace {

// What the simulator's checks read: a start for one's own.
void CopyExamples() {
    for (const char* name : {"skillcheck.lua", "balancecheck.lua", "testteam/1.lua"})
        if (!std::filesystem::exists(TheEditor().m_sWorkPath + name))
            WriteEditorFile(TheEditor().m_sWorkPath + name,
                            base::TheFiles().Read(std::string("editor/work/") + name).value());
}

// Records that were edited stay as the list has them, with what only the editor knows; the others follow the game.
void ForgetUnedited(TemplateList& list) {
    std::erase_if(list.m_tByID, [folder = list.EditedFolder()](const auto& entry) {
        return !std::filesystem::exists(folder + script::Value(entry.first).Text() + ".lua");
    });
    base::Files::RemovePath(TheEditor().m_sExportPath + list.kind.exportFolder);  // it hides the game's
    base::TheFiles().Purge();
}

}  // namespace

void MakeFirstLists() {
    const bool followsGame = !TheEditor().editedTables.empty();
    if (!followsGame && std::filesystem::exists(TheEditor().m_sConfigPath)) return;
    CopyExamples();
    for (TemplateList* list :
         {&GetManager<SoldierEditor>().list, &GetManager<HeroEditor>().list, &GetManager<SkillEditor>().list,
          &GetManager<SpellEditor>().list, &GetManager<ProjectileEditor>().list,
          &GetManager<TeamEditor>().list, &GetManager<MapEditor>().list, &BuffEffects(), &BuffTriggers()}) {
        if (followsGame) ForgetUnedited(*list);
        TakeGameTables(*list);
        list->TakeAsGames();
        list->SaveList();
        list->ExportToClient();  // the simulator tries what the work folder holds
    }
}
