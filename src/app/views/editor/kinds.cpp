// The common views of each kind of templates: its list, the fields of the selected record, its tabs and its
// whole page. Views that only one kind has are in that kind's folder.
#include "app/models/editor/buffeditor.h"
#include "app/models/editor/heroeditor.h"
#include "app/models/editor/mapeditor.h"
#include "app/models/editor/prereqtemplate.h"
#include "app/models/editor/projectileeditor.h"
#include "app/models/editor/skilleditor.h"
#include "app/models/editor/skilltargets.h"
#include "app/models/editor/soldiereditor.h"
#include "app/models/editor/spelleditor.h"
#include "app/models/editor/spelltargets.h"
#include "app/models/editor/teameditor.h"
#include "app/views/editor/pageturner.h"
#include "app/views/editor/paramproperty.h"
#include "app/views/editor/templatelistview.h"
#include "app/views/editor/templateproperty.h"
#include "app/views/editor/templatetab.h"

namespace {

template <class Editor>
ViewPtr MakeListView() {
    return ViewPtr(new TemplateListView(ListOf<Editor>()));
}
const ViewClass lists[] = {
    {"editor.soldier.soldierlistview", {}, MakeListView<SoldierEditor>},
    {"editor.hero.herolistview", {}, MakeListView<HeroEditor>},
    {"editor.team.teamlistview", {}, MakeListView<TeamEditor>},
    {"editor.skill.skilllistview", {}, MakeListView<SkillEditor>},
    {"editor.spell.spelllistview", {}, MakeListView<SpellEditor>},
    {"editor.projectile.projectilelistview", {}, MakeListView<ProjectileEditor>},
    {"editor.map.maplistview", {}, MakeListView<MapEditor>},
    {"editor.buff.effectlistview", {}, [] { return ViewPtr(new TemplateListView(BuffEffects())); }},
    {"editor.buff.triggerlistview", {}, [] { return ViewPtr(new TemplateListView(BuffTriggers())); }},
};

// ---- fields of the selected record

template <class Editor>
ViewPtr MakePropertyView(const TemplateDefine& fields, float width = viewconfig::sideWidth) {
    return ViewPtr(new TemplateProperty(ListOf<Editor>(), fields, width));
}
const ViewClass fields[] = {
    {"editor.soldier.soldierproperty",
     {},
     [] { return MakePropertyView<SoldierEditor>(SoldierEditor::TemplateDefine); }},
    {"editor.hero.heroproperty",
     {},
     [] { return MakePropertyView<HeroEditor>(HeroEditor::TemplateDefine, 640); }},
    {"editor.team.teamproperty",
     {},
     [] {
         return MakePropertyView<TeamEditor>({RecordChoiceField(ListOf<HeroEditor>, "heroid", false),
                                              RecordChoiceField(ListOf<SpellEditor>, "spells", true),
                                              {.name = "herolevel"},
                                              {.name = "herostar"}});
     }},
    {"editor.skill.skillproperty",
     {},
     [] {
         return MakePropertyView<SkillEditor>(
             {{.name = "type", .issel = true, .list = {0, 1}, .showList = {"0:主动", "1:被动"}},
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
              RecordChoiceField(ListOf<ProjectileEditor>, "projectile", false),
              RecordChoiceField(BuffEffects, "bufflist", true),
              {.name = "range"},  // if set, the game uses it instead of maxrange
              {.name = "desc", .type = "string"},
              {.name = "icon"}});
     }},
    {"editor.spell.spellproperty",
     {},
     [] {
         return MakePropertyView<SpellEditor>({{.name = "name", .type = "string"},
                                               {.name = "initlevel"},
                                               {.name = "quality"},
                                               {.name = "cold"},
                                               {.name = "mana"},
                                               {.name = "fieldeffect"},
                                               RecordChoiceField(BuffEffects, "bufflist", true)});
     }},
    {"editor.projectile.projectileproperty",
     {},
     [] {
         return MakePropertyView<ProjectileEditor>({{.name = "resid"},
                                                    {.name = "startoffset", .type = "point"},
                                                    {.name = "endoffset", .type = "point"},
                                                    {.name = "controloffset1", .type = "point"},
                                                    {.name = "controloffset2", .type = "point"},
                                                    {.name = "startangle"},
                                                    {.name = "endangle"}});
     }},
    {"editor.map.mapproperty",
     {},
     [] {
         return MakePropertyView<MapEditor>({{.name = "cols"},
                                             {.name = "rows"},
                                             {.name = "bgimage"},
                                             {.name = "hexsize", .type = "point"},
                                             {.name = "centeroffset", .type = "point"}});
     }},
};

template <class Editor>
ViewPtr MakeParamView(const char* part, const KindCatalogue& kinds) {
    return ViewPtr(new ParamProperty(ListOf<Editor>(), part, kinds));
}
const ViewClass parts[] = {
    {"editor.skill.prereqparam", {}, [] { return MakeParamView<SkillEditor>("prereq", PreReqTemplates); }},
    {"editor.skill.targetparam", {}, [] { return MakeParamView<SkillEditor>("target", TargetTemplates); }},
    {"editor.spell.targetparam",
     {},
     [] { return MakeParamView<SpellEditor>("target", SpellTargetTemplates); }},
};

ViewPtr MakePageTurner(std::vector<NamedPage> pages) { return ViewPtr(new PageTurner(std::move(pages))); }
const ViewClass turners[] = {
    {"editor.skill.proppage",
     {},
     [] {
         return MakePageTurner({{"property", "editor.skill.skillproperty"},
                                {"pre require", "editor.skill.prereqparam"},
                                {"target", "editor.skill.targetparam"}});
     }},
    {"editor.spell.proppage",
     {},
     [] {
         return MakePageTurner(
             {{"property", "editor.spell.spellproperty"}, {"target", "editor.spell.targetparam"}});
     }},
};

// ---- whole pages

ViewPtr MakeTabView(std::vector<NamedPage> pages) { return ViewPtr(new TemplateTab(std::move(pages))); }
const ViewClass tabs[] = {
    {"editor.soldier.soldiertab",
     {},
     [] {
         return MakeTabView(
             {{"soldier", "editor.soldier.soldierlistview"}, {"prop", "editor.soldier.soldierproperty"}});
     }},
    {"editor.hero.herotab",
     {},
     [] {
         return MakeTabView({{"hero", "editor.hero.herolistview"}, {"prop", "editor.hero.heroproperty"}});
     }},
    {"editor.team.teamtab",
     {},
     [] {
         return MakeTabView({{"team", "editor.team.teamlistview"},
                             {"prop", "editor.team.teamproperty"},
                             {"soldier", "editor.team.soldierprop"}});
     }},
    {"editor.skill.skilltab",
     {},
     [] {
         return MakeTabView(
             {{"skill", "editor.skill.skilllistview"}, {"skill prop", "editor.skill.proppage"}});
     }},
    {"editor.spell.spelltab",
     {},
     [] {
         return MakeTabView(
             {{"spell", "editor.spell.spelllistview"}, {"spell prop", "editor.spell.proppage"}});
     }},
    {"editor.projectile.projectiletab",
     {},
     [] {
         return MakeTabView({{"projectile", "editor.projectile.projectilelistview"},
                             {"prop", "editor.projectile.projectileproperty"}});
     }},
    {"editor.map.propertytab",
     {},
     [] {
         return MakeTabView({{"maps", "editor.map.maplistview"},
                             {"map prop", "editor.map.mapproperty"},
                             {"tile prop", "editor.map.tileproperty"}});
     }},
};

template <class Editor>
ViewPtr MakeEditView(const char* tab, float tabX = 960) {
    return ViewPtr(new TemplateEditView(tab, tabX, [] { GetManager<Editor>().Save(); }));
}
const ViewClass kindPages[] = {
    {"editor.soldier.soldiereditview",
     {.autoLayout = true},
     [] { return MakeEditView<SoldierEditor>("editor.soldier.soldiertab"); }},
    {"editor.hero.heroeditview",
     {.autoLayout = true},
     [] { return MakeEditView<HeroEditor>("editor.hero.herotab", 640); }},
    {"editor.skill.skilleditview",
     {.autoLayout = true},
     [] { return MakeEditView<SkillEditor>("editor.skill.skilltab"); }},
    {"editor.spell.spelleditview",
     {.autoLayout = true},
     [] { return MakeEditView<SpellEditor>("editor.spell.spelltab"); }},
    {"editor.projectile.projectileeditview",
     {.autoLayout = true},
     [] { return MakeEditView<ProjectileEditor>("editor.projectile.projectiletab"); }},
    {"editor.buff.buffeditview",
     {.autoLayout = true},
     [] { return MakeEditView<BuffEditor>("editor.buff.bufftab", 0); }},
};

}  // namespace
