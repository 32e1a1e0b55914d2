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

void MakeFirstLists() {
    if (std::filesystem::exists(TheEditor().m_sConfigPath)) return;
    for (TemplateList* list :
         {&GetManager<SoldierEditor>().list, &GetManager<HeroEditor>().list, &GetManager<SkillEditor>().list,
          &GetManager<SpellEditor>().list, &GetManager<ProjectileEditor>().list,
          &GetManager<TeamEditor>().list, &GetManager<MapEditor>().list, &BuffEffects(), &BuffTriggers()}) {
        TakeGameTables(*list);
        list->SaveList();
        list->ExportToClient();  // the simulator tries what the work folder holds
    }
}
