#include "app/models/editor/heroeditor.h"
#include "app/models/editor/spelleditor.h"
#include "app/models/editor/teameditor.h"
#include "app/views/editor/templateproperty.h"

namespace {

const TemplateDefine fields{ChoiceFrom(ListOf<HeroEditor>, "heroid", false),
                            {.name = "herolevel"},
                            {.name = "herostar"},
                            {.name = "heroskills", .type = "customAry", .column = {{.name = "tmplId"}, {.name = "level"}}},
                            ChoiceFrom(ListOf<SpellEditor>, "spells", true)};

struct TeamProperty final : TemplateProperty {
    TeamProperty() : TemplateProperty(GetManager<TeamEditor>().list, fields) {}
};

const ViewClass view{"editor.team.teamproperty", {}, Make<TeamProperty>};

}  // namespace
