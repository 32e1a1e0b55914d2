#include "app/models/editor/buffeditor.h"
#include "app/models/editor/spelleditor.h"
#include "app/views/editor/templateproperty.h"

namespace {

const TemplateDefine fields{
    {.name = "name", .type = "string"},
    {.name = "initlevel"},
    {.name = "quality"},
    {.name = "cold"},
    {.name = "mana"},
    {.name = "fieldeffect"},
    ChoiceFrom(BuffEffects, "bufflist", true),
};

struct SpellProperty final : TemplateProperty {
    SpellProperty() : TemplateProperty(GetManager<SpellEditor>().list, fields) {}
};

const ViewClass view{"editor.spell.spellproperty", {}, Make<SpellProperty>};

}  // namespace
