#include "app/models/editor/projectileeditor.h"

using script::Table;

namespace {

const ManagerClass<ProjectileEditor> projectileEditor{"editor.projectile.projectileeditor"};

const TemplateKind projectileKind{
    .configFolder = "projectile/",
    .exportFolder = "res/config/projectiles/",
    .listChanged = NOTIFY_TAG::EDITOR_PROJECTILE_LIST_CHANGE,
    .selectionChanged = NOTIFY_TAG::EDITOR_PROJECTILE_SELECT_CHANGE,
    .dataChanged = NOTIFY_TAG::EDITOR_PROJECTILE_DATA_CHANGE,
    .make =
        [] {
            Table record = Table::New({{"id", 0}, {"startangle", 0}, {"endangle", 0}});
            for (const char* offset : {"startoffset", "endoffset", "controloffset1", "controloffset2"})
                record.Set(offset, Table::New({{"x", 0}, {"y", 0}}));
            return record;
        },
};

}  // namespace

ProjectileEditor::ProjectileEditor() : TemplateEditor(projectileKind) {}
