#include "app/models/editor/simulator/skilltests.h"

#include "app/models/editor/editor.h"
#include "app/models/editor/simulator/kepttables.h"
#include "app/models/editor/simulator/teamtables.h"
#include "app/models/editor/simulator/worktemplates.h"
#include "base/files.h"
#include "base/log.h"
#include "battle/skilltmpl.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "rules/hero/heromanager.h"

using script::Table;

namespace {

constexpr uint32_t testSeed = 1000000;
constexpr int heroSkillPlace = 256;

using Lines = std::map<std::string, std::string>;  // lines of a fight's log by their number
using Report = std::map<std::string, Lines>;  // logs of the fights by "template_skill"

Table Team(const char* setting, bool heroKeepsSkills) {
    Table team = Simulator().Team(setting);
    for (const auto& [place, stack] : team.Sub("soldiers").Entries())
        stack.AsTable().Sub("info").Set("skills", Table::New());
    if (Table hero = team.Sub("heroInfo"); hero && !heroKeepsSkills) hero.Set("skills", Table::New());
    return team;
}

Lines TestFight(const Table& attack, const Table& defence) {
    CombatSimulator& simulator = Simulator();
    simulator.Prepare(simulator.Read({attack}), simulator.Read({defence}));
    battle::FightSetup setup = simulator.setup;
    setup.seed = testSeed;
    setup.gathersLog = true;
    setup.editorTest = std::make_shared<battle::EditorTest>();
    Battles().NewField(setup)->FightToTheEnd();
    return setup.editorTest->log;
}

std::string EscapeXml(const std::string& text) {
    std::string out;
    for (char c : text) out += c == '<' ? "&lt;" : c == '>' ? "&gt;" : c == '&' ? "&amp;" : std::string(1, c);
    return out;
}

void WriteReport(const char* name, const Report& report) {
    std::string path = base::TheFiles().WritablePath() + name;
    printInfo("save path : %s", path);
    std::string text = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\">\n<dict>\n";
    for (const auto& [fight, lines] : report) {
        text += "    <key>" + fight + "</key>\n    <dict>\n";
        for (const auto& [number, line] : lines)
            text += "        <key>" + number + "</key>\n        <string>" + EscapeXml(line) + "</string>\n";
        text += "    </dict>\n";
    }
    WriteEditorFile(path, text + "</dict>\n</plist>\n");
}

// The attack team with only its first stack. The stack's soldiers are replaced by this type, which has only
// the tested skill and the skills that always work.
Table TeamWithSkill(int64_t soldier, int64_t tested) {
    Table team = Team("m_sAtkArmy", true), stack = team.Sub("soldiers").Sub(1), info = stack.Sub("info");
    int star = static_cast<int>(info.Int("star")), level = static_cast<int>(info.Int("level"));
    Table skills = Table::New();
    for (const auto& [id, skillLevel] : Soldiers().GetSoldierActiveSkills(soldier, star, true)) {
        config::skill tmpl = Skills().GetSkillTmpl(id);
        int64_t type = tmpl.type();
        if ((type >= battle::SKILL_TYPE::PASSIVE && type <= battle::SKILL_TYPE::HERO_ATTRIBUTES) ||
            id == tested)
            skills.Append(SkillRow(tmpl, static_cast<double>(skillLevel)));
    }
    info.Set("template", Soldiers().GetSoldierTemplate(soldier));
    info.Set("skills", skills);
    info.Set("attributes", Soldiers().GetSoldierAttrs(soldier, star, level, false));
    team.Set("soldiers", Table::List({stack}));
    return team;
}

Lines TestHeroSkill(int64_t hero, const config::skill& skill) {
    printInfo("hero heroId_skillId tmpl id ====== %d_%d", hero, skill.id());
    Table attack = Team("m_sAtkArmy", false);
    attack.Sub("heroInfo").Set("skills", Table::List({SkillRow(skill, 1, heroSkillPlace)}));
    return TestFight(attack, Team("m_sDefArmy", false));
}

std::string Name(int64_t tmpl, int64_t skill) { return std::to_string(tmpl) + "_" + std::to_string(skill); }

}  // namespace

LongTask TestSoldierSkills() {
    KeptTables tables;
    Report report;
    int star = static_cast<int>(Team("m_sAtkArmy", true).Sub("soldiers").Sub(1).Sub("info").Int("star"));
    for (int64_t soldier : WorkTemplateIds("soldiers"))
        for (const auto& [skill, level] : Soldiers().GetSoldierActiveSkills(soldier, star, true)) {
            if (Skills().GetSkillTmpl(skill).type() != battle::SKILL_TYPE::ACTIVE) continue;
            report[Name(soldier, skill)] = TestFight(TeamWithSkill(soldier, skill), Team("m_sDefArmy", true));
            co_await Pause();
        }
    WriteReport(soldierTestFile, report);
}

LongTask TestHeroSkills() {
    KeptTables tables;
    Report report;
    std::vector<config::skill> skills;
    for (int64_t id : WorkTemplateIds("skills"))
        if (config::skill skill = Skills().GetSkillTmpl(id);
            skill.type() == battle::SKILL_TYPE::ACTIVE && skill.book() > 0)
            skills.push_back(skill);
    for (int64_t hero : WorkTemplateIds("heros")) {
        // Adds the hero's talents to the tested skills. The following heroes test them, too.
        for (const config::talentplace& talent : Heroes().GetHeroTemplate(hero).talent().Rows())
            if (talent.skill())
                if (config::skill skill = Skills().GetSkillTmpl(talent.skill());
                    skill.type() == battle::SKILL_TYPE::ACTIVE)
                    skills.push_back(skill);
        for (const config::skill& skill : skills) {
            report[Name(hero, skill.id())] = TestHeroSkill(hero, skill);
            co_await Pause();
        }
    }
    WriteReport(heroTestFile, report);
}
