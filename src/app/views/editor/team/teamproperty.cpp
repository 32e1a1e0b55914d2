#include "app/models/editor/hero/heroeditor.h"
#include "app/models/editor/spell/spelleditor.h"
#include "app/models/editor/team/teameditor.h"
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
