#include "app/models/editor/soldiereditor.h"

#include <algorithm>
#include <set>

#include "app/models/editor/skilleditor.h"

using script::Table;
using script::Value;

namespace {

const ManagerClass<SoldierEditor> soldierEditor{"editor.soldier.soldiereditor"};

// The base skill's key among the game's skill slots. The key of any other slot is the star that opens it.
constexpr int baseSkill = -1;

std::vector<double> SkillsOf(const Table& slot) {
    if (slot.Has("skId")) return {slot.Number("skId")};
    std::vector<double> ids;  // the slot has several forms of its skill, by star
    for (const auto& [star, form] : slot.Entries()) ids.push_back(form.AsTable().Number("skId"));
    return ids;
}

void FromGame(Table& soldier) {
    Table ids = Table::New();
    for (const auto& [star, slot] : soldier.Sub("skills").Entries())
        for (double id : SkillsOf(slot.AsTable())) ids.Append(id);
    soldier.Set("skillSlots", soldier["skills"]);
    soldier.Set("skills", ids);
}

// Converts the list of skills on the page to the game's skill slots. A skill that replaces one of the
// soldier's own skills opens at the same star. Additional skills open star by star; if there is no base
// skill, the first of them becomes it.
void ToGame(Table& soldier) {
    const Table chosen = soldier.Sub("skills");
    if (chosen && std::ranges::any_of(chosen.Entries(), [](const auto& entry) {
            return static_cast<bool>(entry.value.AsTable());
        }))
        return;  // the list already has the game's slots
    std::vector<double> added = chosen ? chosen.Numbers() : std::vector<double>();
    const std::set<double> ids(added.begin(), added.end());
    Table slots = soldier.Sub("skillSlots");
    if (!slots) slots = Table::New();
    for (const auto& [star, slot] : slots.Entries())
        for (const double id : SkillsOf(slot.AsTable())) std::erase(added, id);
    std::ranges::reverse(added);
    const auto take = [&](Table place, const Value& key) {
        Table form = place.Sub(key.Number());
        if (ids.contains(form.Number("skId"))) return;
        if (added.empty()) return place.Set(key.Number(), {});
        form.Set("skId", added.back());
        added.pop_back();
    };
    for (const auto& [star, value] : slots.Entries()) {
        Table slot = value.AsTable();
        if (slot.Has("skId")) {
            take(slots, star);
            continue;
        }
        for (const auto& [formStar, form] : slot.Entries()) take(slot, formStar);
        if (slot.Entries().empty()) slots.Set(star.Number(), {});
    }
    for (int star = baseSkill; !added.empty(); added.pop_back()) {
        while (slots.Has(star)) ++star;
        slots.Set(star, Table::New({{"skId", added.back()}}));
    }
    soldier.Set("skills", slots);
    soldier.Set("skillSlots", {});
}

const TemplateKind soldierKind{
    .configFolder = "soldier/",
    .exportFolder = "res/config/soldiers/",
    .listChanged = NOTIFY_TAG::EDITOR_SOLDIER_LIST_CHANGE,
    .selectionChanged = NOTIFY_TAG::EDITOR_SOLDIER_SELECT_CHANGE,
    .dataChanged = NOTIFY_TAG::EDITOR_SOLDIER_DATA_CHANGE,
    .make =
        [] {
            return Table::New({{"name", "刀盾骷髅"},
                               {"desc", "拿刀和盾的骷髅"},
                               {"type", 1},
                               {"attrId", 1101},
                               {"race", 1},
                               {"grade", 1},
                               {"rank", 1},
                               {"isfly", false},
                               {"attack", 10},
                               {"defence", 5},
                               {"speed", 5},
                               {"hp", 10},
                               {"skills", Table::New()}});
        },
    .hasResid = true,
    .toGame = ToGame,
    .fromGame = FromGame,
};

}  // namespace

const TemplateDefine SoldierEditor::TemplateDefine{
    {.name = "tmplid", .readOnly = true},
    {.name = "name", .type = "string"},
    {.name = "desc", .type = "string"},
    {.name = "type"},
    {.name = "resid"},
    {.name = "rank"},
    {.name = "isfly", .type = "boolean"},
    {.name = "attack"},
    {.name = "defence"},
    {.name = "speed"},
    {.name = "hp"},
    RecordChoiceField(ListOf<SkillEditor>, "skills", true),
    {.name = "attrId"},  // the type that defines the attributes at each level
    {.name = "race"},  // skills check race and grade
    {.name = "grade"},
};

SoldierEditor::SoldierEditor() : TemplateEditor(soldierKind) {}
