#include "app/models/editor/buffeditor.h"
#include "app/models/editor/projectileeditor.h"
#include "app/models/editor/skilleditor.h"
#include "app/views/editor/templateproperty.h"

namespace {

const TemplateDefine fields{
    {.name = "type", .issel = true, .list = {0, 1}, .showList = {"0:主动", "1:被动"}},
    {.name = "name", .type = "string"},
    {.name = "priority"},
    {.name = "hitanimate", .type = "string"},
    {.name = "hitdelay"},
    {.name = "anilength"},
    {.name = "atkcold"},
    {.name = "useeffect"},
    {.name = "fieldeffect"},
    {.name = "minrange"},
    {.name = "maxrange"},
    ChoiceFrom(ListOf<ProjectileEditor>, "projectile", false),
    ChoiceFrom(BuffEffects, "bufflist", true),
};

struct SkillProperty final : TemplateProperty {
    SkillProperty() : TemplateProperty(GetManager<SkillEditor>().list, fields) {}
};

const ViewClass view{"editor.skill.skillproperty", {}, Make<SkillProperty>};

}  // namespace
