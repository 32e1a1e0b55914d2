// The editor's pages for skills, buffs and teams.
#include "app/models/editor/buffeditor.h"
#include "app/models/editor/effecttemplate.h"
#include "app/models/editor/gametables.h"
#include "app/models/editor/projectileeditor.h"
#include "app/models/editor/skilleditor.h"
#include "app/models/editor/soldiereditor.h"
#include "app/models/editor/spelleditor.h"
#include "app/models/editor/teameditor.h"
#include "battle/buff/buffhandle.h"
#include "battle/buff/templates.h"
#include "battle/map.h"
#include "config/skills.h"
#include "editorgame.h"
#include "script/script.h"

using script::Table;
using script::Value;

namespace {

struct EditorFightPages : EditorGame {};

}  // namespace

TEST_F(EditorFightPages, ASkillsTargetHasTheParametersOfItsKind) {
    TemplateList& skills = ClearList(GetManager<SkillEditor>().list);
    ClearList(GetManager<ProjectileEditor>().list).Add();
    Open("editor.skill.skilleditview");
    Tap("add");
    Tap("add");
    TapRow(2);
    Tap("skill prop");
    EXPECT_EQ(Text("page"), "property");
    EXPECT_EQ(Text("projectile"), "nil");
    Tap("projectile");
    TapRow(1);
    EXPECT_EQ(skills.Selected().Number("projectile"), 1);
    TakeScreenshot("skillprop");
    Tap("<<");
    EXPECT_EQ(Text("page"), "target");
    EXPECT_EQ(Text("kind"), "1");
    EXPECT_FALSE(Shows("enemynum"));
    Tap("kind");
    TakeScreenshot("skillkinds");
    TapRow(2);
    EXPECT_EQ(Text("kind"), "2");
    EXPECT_EQ(Text("enemynum"), "nil");
    Type("enemynum", "3");
    Type("range", "1");
    Tap("kind");
    TapRow(1);
    EXPECT_FALSE(Shows("enemynum"));
    Table target = skills.Selected().Sub("target");
    EXPECT_EQ(target.Sub("params").Number("enemynum"), 3) << "parameters of the previous kind are kept";
    EXPECT_EQ(skills.Selected().Number("type"), 0);
    EXPECT_FALSE(skills.Find(1).Sub("target").Sub("params").Has("enemynum"));
    Tap(">>");
    Tap(">>");
    EXPECT_EQ(Text("page"), "pre require");
    Tap("save");
    EXPECT_EQ(Exported("skills/2").Number("atkcold"), 2000);
    EXPECT_EQ(Exported("skills/2").Number("range"), 1);
}

TEST_F(EditorFightPages, SpellsAndProjectilesAreEdited) {
    TemplateList& spells = ClearList(GetManager<SpellEditor>().list);
    Open("editor.spell.spelleditview");
    Tap("add");
    TapRow(1);
    Tap("spell prop");
    EXPECT_EQ(Text("bufflist"), "1002");
    Type("mana", "4");
    Tap(">>");
    Tap("kind");
    TapRow(2);
    EXPECT_EQ(Text("kind"), "1");
    Type("range", "2");
    EXPECT_EQ(spells.Selected().Sub("target").Sub("params").Number("range"), 2);

    TemplateList& projectiles = ClearList(GetManager<ProjectileEditor>().list);
    projectiles.Add();
    projectiles.Add();
    projectiles.ChangeSel(2);
    engine::TheEngine().RunScene(engine::New<engine::Scene>("next"));
    Open("editor.projectile.projectileeditview");
    Tap("prop");
    TakeScreenshot("projectile");
    Type("controloffset1y", "12");
    EXPECT_EQ(projectiles.Find(2).Sub("controloffset1").Number("y"), 12);
    EXPECT_EQ(projectiles.Find(1).Sub("controloffset1").Number("y"), 0);
    projectiles.Selected().Set("endoffset", {});
    projectiles.ChangeSel(1);
    projectiles.ChangeSel(2);
    EXPECT_EQ(Text("endoffsetx"), "nil");
}

TEST_F(EditorFightPages, EffectsAndTriggersShowTheirParameters) {
    TemplateList& effects = ClearList(BuffEffects());
    TemplateList& triggers = ClearList(BuffTriggers());
    Open("editor.buff.buffeditview");
    EXPECT_EQ(Text("kind"), "nil");
    Tap("add");
    Tap("add");
    TapRow(1);
    EXPECT_EQ(Text("extrafactor"), "function(level) return math.max(level - 1, 0) * 10 end");
    Tap("stack");
    TapRow(3);
    EXPECT_EQ(effects.Selected().Sub("params").Number("stack"), 3);
    Tap("kind");
    TapRow(2);
    EXPECT_EQ(Text("ownertype"), "1");
    EXPECT_EQ(Text("attrtype"), "nil");
    EXPECT_TRUE(effects.Selected().Sub("params").Has("extrafactor"));
    EXPECT_EQ(effects.Find(2).Number("type"), 0);
    TakeScreenshot("effect");
    Tap("kind");
    Type("search", "24:");
    TapRow(1);
    Type("filter", "race=3,type={1,\"a\"}");
    EXPECT_EQ(Text("filter"), "race=3,type={1,\"a\"}");
    EXPECT_EQ(effects.Selected().Sub("params").Sub("filter").Number("race"), 3);
    Type("filter", "race=");
    ASSERT_EQ(TakeErrors().size(), 1u);
    EXPECT_EQ(Text("filter"), "race=3,type={1,\"a\"}") << "an invalid input changes nothing";

    Tap("triggers");
    Tap("add");
    TapRow(1);
    Tap("kind");
    TapRow(2);
    Type("grouplist", "1001,1002");
    EXPECT_EQ(triggers.Selected().Sub("params").Sub("grouplist").Numbers(),
              (std::vector<double>{1001, 1002}));
    TakeScreenshot("trigger");
    Tap("save");
    battle::BuffTriggerTmpl trigger(Exported("buff/triggers/1"), 1);
    EXPECT_EQ(trigger.maxtimes, 1);
    Tap("effects");
    EXPECT_EQ(Text("kind"), "24");
}

// The editor has a field for every parameter in the game's tables, and a row for every kind of effect in
// battles.
TEST_F(EditorFightPages, TheCatalogueKnowsTheGamesEffects) {
    for (int kind = 0; kind < 50; ++kind)
        EXPECT_EQ(EffectTemplates.contains(kind), kind != static_cast<int>(battle::BUFFDEFINES::COUNTER_ATK))
            << kind;
    TemplateList& effects = ClearList(BuffEffects());
    AddGameTables(effects);
    ASSERT_GT(effects.m_tRecords.size(), 1000u);
    std::set<std::string> unknown;
    for (const Table& effect : effects.m_tRecords) {
        auto kind = static_cast<int>(effect.Int("type"));
        const TemplateDefine& define = EffectTemplates.at(kind).define;
        for (const auto& [name, value] : effect.Sub("params").Entries())
            if (std::none_of(define.begin(), define.end(),
                             [&](const TemplateField& field) { return field.name == name.Text(); }))
                unknown.insert(std::to_string(kind) + " " + name.Text());
        for (const char* several : {"1 addattrtype", "1 addattrlist"})
            unknown.erase(several);  // the page edits a single attribute
    }
    for (const std::string& name : unknown) ADD_FAILURE() << name;
    ClearList(effects);
}

TEST_F(EditorFightPages, StacksCanBeDragged) {
    TeamEditor& teams = GetManager<TeamEditor>();
    ClearList(teams.list);
    AddGameTables(ClearList(GetManager<SoldierEditor>().list));
    Open("editor.team.teameditview");
    auto slot = [&](int number) {
        battle::Layout layout{.size = {98, 79}, .origin = {-594, -297}};
        auto hex =
            battle::roffset_to_cube(battle::EVEN, battle::MAP_INIT_POS[static_cast<size_t>(number - 1)]);
        return Find("editor.team.preview").ToWorld(hex_to_pixel(layout, hex));
    };
    auto drag = [&](int from, int to) { Drag(slot(from), slot(to)); };
    Tap("add");
    TapRow(1);
    Tap("soldier");
    Tap("add");
    EXPECT_EQ(Text("count"), "5");
    Tap("id");
    Type("search", "1102");
    TapRow(1);
    TapAt(slot(3));
    EXPECT_EQ(teams.m_nSelPos, 3);
    EXPECT_EQ(Text("count"), "nil");
    Tap("add");
    teams.GetCurSelectSoldier().Set("id", 1101);
    NotifyEditor(NOTIFY_TAG::EDITOR_TEAM_DATA_CHANGE);
    TapAt(slot(9));
    EXPECT_EQ(teams.m_nSelPos, 3);
    drag(1, 9);
    drag(3, 9);
    drag(9, 9);
    Drag(slot(9), slot(9) + engine::Vec2{300, 0});
    Table soldiers = teams.list.Selected().Sub("soldiers");
    EXPECT_EQ(soldiers.Sub(1).Int("initpos"), 3);
    EXPECT_EQ(soldiers.Sub(2).Int("initpos"), 9);
    auto& touches = engine::TheEngine().touches;
    touches.Began(0, slot(9));
    touches.Moved(0, slot(4));
    touches.CancelAll();  // happens when another window comes to the front
    TapAt(slot(1));
    EXPECT_EQ(teams.m_nSelPos, 1);
    TakeScreenshot("team");
    ClearList(teams.list);
}
