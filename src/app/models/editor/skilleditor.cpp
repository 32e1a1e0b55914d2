#include "app/models/editor/skilleditor.h"

#include <cmath>

using script::Table;

namespace {

const ManagerClass<SkillEditor> skillEditor{"editor.skill.skilleditor"};

constexpr const char* times[] = {"hitdelay", "anilength", "atkcold"};

void Scale(Table& skill, double factor) {
    for (const char* time : times)
        if (skill.Has(time)) skill.Set(time, std::round(skill.Number(time) * factor * 1000) / 1000);
}

Table Kind(int type) { return Table::New({{"type", type}, {"params", Table::New()}}); }

const TemplateKind skillKind{
    .configFolder = "skill/",
    .exportFolder = "res/config/skills/",
    .idField = "id",
    .listChanged = NOTIFY_TAG::EDITOR_SKILL_LIST_CHANGE,
    .selectionChanged = NOTIFY_TAG::EDITOR_SKILL_SELECT_CHANGE,
    .dataChanged = NOTIFY_TAG::EDITOR_SKILL_DATA_CHANGE,
    .make =
        [] {
            return Table::New({{"name", "近战普通攻击"},
                               {"type", 0},
                               {"priority", 1},
                               {"hitanimate", "attack"},
                               {"hitdelay", 0.5},
                               {"anilength", 1},
                               {"atkcold", 2},
                               {"useeffect", 0},
                               {"fieldeffect", 0},
                               {"minrange", 0},
                               {"maxrange", 1},
                               {"prereq", Kind(1)},
                               {"target", Kind(1)},
                               {"bufflist", Table::New()}});
        },
    .toGame =
        [](Table& skill) {
            Scale(skill, 1000);
            skill.Set("range", skill["maxrange"]);
            if (!skill.Has("usage")) skill.Set("usage", Kind(1));
            if (!skill.Has("useprob")) skill.Set("useprob", 10000);
        },
    .fromGame =
        [](Table& skill) {
            Scale(skill, 0.001);
            skill.Set("minrange", 0);
            skill.Set("maxrange", skill["range"]);
        },
};

}  // namespace

SkillEditor::SkillEditor() : TemplateEditor(skillKind) {}
