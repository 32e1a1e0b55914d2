#include "app/models/editor/skilleditor.h"

#include <cmath>

using script::Table;

namespace {

const ManagerClass<SkillEditor> skillEditor{"editor.skill.skilleditor"};

Table MakeKindTable(int type) { return Table::New({{"type", type}, {"params", Table::New()}}); }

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
                               {"prereq", MakeKindTable(1)},
                               {"target", MakeKindTable(1)},
                               {"bufflist", Table::New()}});
        },
    .toGame =
        [](Table& skill) {
            for (const char* time : {"hitdelay", "anilength", "atkcold"}) ToMilliseconds(skill, time);
            if (!skill.Has("range")) skill.Set("range", skill["maxrange"]);
            if (!skill.Has("usage")) skill.Set("usage", MakeKindTable(1));
            if (!skill.Has("useprob")) skill.Set("useprob", 10000);
        },
    .fromGame =
        [](Table& skill) {
            if (!skill.Has("range")) return;
            if (!skill.Has("maxrange")) {
                skill.Set("minrange", 0);
                skill.Set("maxrange", skill["range"]);
            }
            if (skill["range"] == skill["maxrange"]) skill.Set("range", {});  // unset: the same as "maxrange"
        },
};

}  // namespace

void ToMilliseconds(Table& record, const char* time) {
    // Values below this are seconds, higher ones are already milliseconds. No time in a fight is shorter than
    // a tenth of a second.
    constexpr double mostSeconds = 100;
    const double value = record.Number(time);
    if (value > 0 && value < mostSeconds) record.Set(time, std::round(value * 1000));
}

SkillEditor::SkillEditor() : TemplateEditor(skillKind) {}
