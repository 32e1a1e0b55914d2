#include "app/models/editor/projectileeditor.h"
#include "app/views/editor/templateproperty.h"

namespace {

const TemplateDefine fields{
    {.name = "resid"},
    {.name = "startoffset", .type = "point"},
    {.name = "endoffset", .type = "point"},
    {.name = "controloffset1", .type = "point"},
    {.name = "controloffset2", .type = "point"},
    {.name = "startangle"},
    {.name = "endangle"},
};

struct ProjectileProperty final : TemplateProperty {
    ProjectileProperty() : TemplateProperty(GetManager<ProjectileEditor>().list, fields) {}
};

const ViewClass view{"editor.projectile.projectileproperty", {}, Make<ProjectileProperty>};

}  // namespace
