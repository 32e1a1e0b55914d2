#include "app/models/editor/spelleditor.h"

#include "app/models/editor/skilleditor.h"

using script::Table;

namespace {

const ManagerClass<SpellEditor> spellEditor{"editor.spell.spelleditor"};

const TemplateKind spellKind{
    .configFolder = "spell/",
    .exportFolder = "res/config/spells/",
    .idField = "id",
    .listChanged = NOTIFY_TAG::EDITOR_SPELL_LIST_CHANGE,
    .selectionChanged = NOTIFY_TAG::EDITOR_SPELL_SELECT_CHANGE,
    .dataChanged = NOTIFY_TAG::EDITOR_SPELL_DATA_CHANGE,
    .make =
        [] {
            return Table::New({{"name", "伤害魔法"},
                               {"initlevel", 1},
                               {"quality", 1},
                               {"cold", 3},
                               {"mana", 1},
                               {"fieldeffect", 0},
                               {"target", Table::New({{"type", 0}, {"params", Table::New()}})},
                               {"aistrategy", Table::New({{"type", 1}, {"params", Table::New()}})},
                               {"bufflist", Table::List({1002})}});
        },
    .toGame = [](Table& spell) { ToMilliseconds(spell, "cold"); },
};

}  // namespace

SpellEditor::SpellEditor() : TemplateEditor(spellKind) {}
