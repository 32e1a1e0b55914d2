#include "app/models/editor/heroeditor.h"

#include "app/models/editor/skilleditor.h"
#include "app/models/editor/teameditor.h"

using script::Table;

namespace {

const ManagerClass<HeroEditor> heroEditor{"editor.hero.heroeditor"};

const TemplateKind heroKind{
    .configFolder = "hero/",
    .exportFolder = "res/config/heros/",
    .listChanged = NOTIFY_TAG::EDITOR_HERO_LIST_CHANGE,
    .selectionChanged = NOTIFY_TAG::EDITOR_HERO_SELECT_CHANGE,
    .dataChanged = NOTIFY_TAG::EDITOR_HERO_DATA_CHANGE,
    .make =
        [] {
            return Table::New({{"name", "英雄"},
                               {"quality", 1},
                               {"initlv", 1},
                               {"charisma", 1},
                               {"mana", 10},
                               {"command", 0},
                               {"strength", 1},
                               {"intelligence", 1},
                               {"magic", 1},
                               {"attack", 0},
                               {"defence", 0}});
        },
    .hasResid = true,
    .toGame =
        [](Table& hero) {  // the game needs this list, even if it is empty
            if (!hero.Has("talent")) hero.Set("talent", Table::New());
        },
};

std::vector<Table> SkillRows() {
    std::vector<Table> rows;
    const TemplateList* skills = ReadableList<SkillEditor>();
    if (!skills) return rows;
    for (const auto& [id, skill] : skills->m_tByID) {
        Table row = Table::New();
        for (const char* name : {"id", "name", "type", "quality", "desc"}) row.Set(name, skill[name]);
        rows.push_back(row);
    }
    return rows;
}

std::vector<Table> StarRows() {
    std::vector<Table> rows;
    for (int star = 0; star <= 5; ++star) rows.push_back(Table::New({{"star", star}}));
    return rows;
}

TemplateField ChoiceField(const char* name, const char* data, std::vector<Table> (*records)(),
                          std::string (*desc)(const Table&)) {
    return {.name = name, .type = "customSel", .records = records, .data = data, .desc = desc};
}

}  // namespace

const TemplateDefine HeroEditor::TemplateDefine{
    {.name = "tmplid", .readOnly = true},
    {.name = "name", .type = "string"},
    {.name = "resid"},
    {.name = "quality", .issel = true, .list = {1, 2, 3}, .showList = {"1:白", "2:绿", "3:蓝"}},
    {.name = "initlv"},
    {.name = "charisma"},
    {.name = "mana"},
    {.name = "command"},
    {.name = "race"},
    {.name = "type"},
    {.name = "icon"},
    {.name = "strength"},
    {.name = "constitution"},
    {.name = "intelligence"},
    {.name = "leadership"},
    {.name = "attack"},
    {.name = "defence"},
    {.name = "magic"},
    {.name = "soldiers"},
    {.name = "talent",
     .type = "customAry",
     .column = {ChoiceField(
                    "skill", "id", SkillRows,
                    [](const Table& skill) { return skill.Text("name") + "(" + skill.Text("id") + ")"; }),
                ChoiceField("star", "star", StarRows,
                            [](const Table& row) { return row.Text("star") + "星激活"; })},
     .minAmt = 0,
     .maxAmt = 3},
};

HeroEditor::HeroEditor() : TemplateEditor(heroKind) {
    list.saved = [] {
        if (ReadableList<TeamEditor>()) GetManager<TeamEditor>().UpdateTalents();
    };
}
