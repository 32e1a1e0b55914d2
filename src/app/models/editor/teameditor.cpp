#include "app/models/editor/teameditor.h"

#include <set>

#include "app/models/editor/editor.h"
#include "app/models/editor/gamecopy.h"
#include "app/models/editor/heroeditor.h"
#include "base/files.h"
#include "config/heroes.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/config.h"
#include "rules/tables/serialize.h"

using script::Table;

namespace {

const ManagerClass<TeamEditor> teamEditor{"editor.team.teameditor"};

constexpr int positions = 5;

void SetIfMissing(Table& table, const char* name, const script::Value& value) {
    if (!table.Has(name)) table.Set(name, value);
}

// The hero's fields on the pages, and their names in the game's table.
constexpr std::pair<const char*, const char*> heroFields[] = {
    {"heroid", "tmplId"}, {"herolevel", "level"}, {"herostar", "star"}};

// Marks the table of a team whose hero has only their talents as skills. These skills follow the hero's
// talents when they change.
constexpr const char* followsHero = "followshero";

// Updates the hero's skills after a change on the page. A new hero's talents replace all skills of the
// previous hero. With another star the talents get another level.
void SetTalents(Table hero, const script::Value& formerHero, const script::Value& formerStar) {
    const bool isOther = !(hero["tmplId"] == formerHero);
    if (!isOther && hero["star"] == formerStar) return;
    const TemplateList* heroes = ReadableList<HeroEditor>();
    const config::hero tmpl =
        heroes ? heroes->Find(hero.Number("tmplId")) : Config<config::hero>(hero.Int("tmplId"));
    const int level = Heroes().GetTalentLv(tmpl.quality(), static_cast<int>(hero.Int("star")));
    std::set<int64_t> talents;
    for (const config::talentplace& talent : tmpl.talent().Rows())
        if (talent.Has("skill")) talents.insert(talent.skill());  // other talents are chosen at random
    if (isOther) {
        hero.Set("skills", Table::New());
        for (const int64_t talent : talents) hero.Sub("skills").Append(Table::New({{"tmplId", talent}}));
    }
    for (Table skill : hero.Sub("skills").Rows())
        if (talents.contains(skill.Int("tmplId"))) skill.Set("level", level);
}

// The game's table refers to templates by `tmplId` and requires levels and stars.
void TeamToGame(Table& team) {
    if (team.Has("heroid")) SetIfMissing(team, "hero", Table::New({{"level", 1}, {"star", 0}}));
    if (Table hero = team.Sub("hero")) {
        const script::Value formerHero = hero["tmplId"], formerStar = hero["star"];
        for (auto [shown, name] : heroFields)
            if (team.Has(shown)) hero.Set(name, team[shown]);
        SetTalents(hero, formerHero, formerStar);
        if (!(hero["tmplId"] == formerHero)) team.Set(followsHero, true);
    }
    for (Table soldier : team.Sub("soldiers").Rows()) {
        if (soldier.Has("id")) soldier.Set("tmplId", soldier["id"]);
        SetIfMissing(soldier, "level", 1);
        SetIfMissing(soldier, "star", 0);
    }
}

bool HasOnlyTalents(const Table& hero) {
    const Table chosen = Table::New({{"tmplId", hero["tmplId"]}, {"star", hero["star"]}});
    SetTalents(chosen, {}, {});
    return Serialize.serialize(chosen["skills"]) == Serialize.serialize(hero["skills"]);
}

void TeamFromGame(Table& team) {
    if (Table hero = team.Sub("hero")) {
        for (auto [shown, name] : heroFields) team.Set(shown, hero[name]);
        // Without these fields, TeamToGame treats the hero as newly chosen and takes the skills from the
        // talents.
        if (team.IsTrue(followsHero) || HasOnlyTalents(hero))
            for (const char* name : {"tmplId", "skills"}) hero.Set(name, {});
    }
    team.Set(followsHero, {});
    SetIfMissing(team, "spells", Table::New());
    SetIfMissing(team, "soldiers", Table::New());
    for (Table soldier : team.Sub("soldiers").Rows()) soldier.Set("id", soldier["tmplId"]);
}

const TemplateKind teamKind{
    .configFolder = "team/",
    .exportFolder = "res/config/combatteam/",
    .listChanged = NOTIFY_TAG::EDITOR_TEAM_LIST_CHANGE,
    .selectionChanged = NOTIFY_TAG::EDITOR_TEAM_SELECT_CHANGE,
    .dataChanged = NOTIFY_TAG::EDITOR_TEAM_DATA_CHANGE,
    .make = [] { return Table::New({{"soldiers", Table::New()}, {"spells", Table::New()}}); },
    .toGame = TeamToGame,
    .fromGame = TeamFromGame,
};

}  // namespace

TeamEditor::TeamEditor() : TemplateEditor(teamKind) {
    list.selecting = [this](const std::function<void()>& tell) {
        m_nSelPos = 1;
        tell();
    };
}

void TeamEditor::UpdateTalents() {
    const auto alone = list.LockList();
    for (const auto& [id, team] : list.m_tByID) {
        const Table hero = team.Sub("hero");
        if (!team.Has("heroid") || (hero && hero["tmplId"] == team["heroid"]))
            continue;  // the hero's skills come from the game's table
        const std::string text = list.TableOf(team);
        RewriteTable(list, id, text, [&text](const std::string& there) {
            Table former = Serialize.unserialize(there).AsTable();
            if (!former || !former.Sub("hero")) return false;
            former.Set(followsHero, true);
            former.Sub("hero").Set("skills", Serialize.unserialize(text).AsTable().Sub("hero")["skills"]);
            return Serialize.serialize(former) == text;
        });
    }
}

void TeamEditor::ChangeSelPos(int pos) {
    if (pos < 1 || pos > positions || pos == m_nSelPos) return;
    m_nSelPos = pos;
    NotifyEditor(NOTIFY_TAG::EDITOR_TEAM_POS_SELECT_CHANGE);
}

Table TeamEditor::SoldierAt(int slot) const {
    Table team = list.Selected(), soldiers = team ? team.Sub("soldiers") : Table();
    for (int i = 1; soldiers && i <= soldiers.Length(); ++i)
        if (soldiers.Sub(i).Int("initpos") == slot) return soldiers.Sub(i);
    return {};
}

Table TeamEditor::GetCurSelectSoldier() const { return SoldierAt(m_nSelPos); }

void TeamEditor::AddSoldier() {
    Table team = list.Selected();
    if (!team || m_nSelPos == 0 || SoldierAt(m_nSelPos)) return;
    if (!team.Has("soldiers")) team.Set("soldiers", Table::New());
    if (team.Sub("soldiers").Length() >= positions) return;
    team.Sub("soldiers").Append(Table::New({{"count", 5}, {"initpos", m_nSelPos}}));
    NotifyEditor(NOTIFY_TAG::EDITOR_TEAM_DATA_CHANGE);
}

void TeamEditor::MoveSoldierPos(int from, int to) {
    Table moved = SoldierAt(from), other = SoldierAt(to);
    if (!moved || from == to) return;
    moved.Set("initpos", to);
    if (other) other.Set("initpos", from);
    NotifyEditor(NOTIFY_TAG::EDITOR_TEAM_DATA_CHANGE);
}
