#include "config/soldiers.h"
#include "skillworth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <map>
#include <regex>
#include <set>

#include "base/files.h"
#include "battle/fight.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/fieldtables.h"
#include "rules/hero/heromanager.h"
#include "script/script.h"

using namespace battle;

namespace {

constexpr int heroId = 513;
constexpr int heroStar = 4, heroLevel = 50;
constexpr double soldierLevel = 40, soldierStar = 5;

Attributes HeroAttributes() {
    return Attributes(script::Value(Heroes().GetHeroAttrs(0, heroId, heroStar, heroLevel, false)).AsTable());
}

// ---- what the descriptions promise

// A phrase in skill descriptions, and the worth of its effect. A worth of 3 means: the skill helps as much as
// 3 % more damage of the whole team.
struct Wording {
    const char* words;
    double worth;  // for each percent in the description
};
// For each line of a description, the first of these phrases that it contains counts. Effects that come from
// soldiers' skills, happen by chance or help only some troops have a smaller worth accordingly.
constexpr Wording wordings[] = {
    {"critical damage", 0.1},
    {"riposte damage", 0.05},
    {"critical chance of attacks", 0.35},
    {"critical chance of skills", 0.12},
    {"critical chance", 0.5},
    {"streak chance", 0.7},
    {"pursuit chance", 0.7},
    {"riposte chance", 0.25},
    {"chance to use skills", 0.4},
    {"chance to cast", 0.1},
    {"cast chance", 0.1},
    {"base damage", 0.035},  // for each point of a number that grows with the hero
    {"magic damage taken", -0.25},
    {"damage taken", -1},
    {"reflects", 0.7},
    {"life drain", 0.7},
    {"healing", 0.03},
    {"damage over time", 0.05},
    {"skill damage", 0.25},
    {"attack damage", 0.7},
    {"magic damage", 0.25},
    {"magic", 0.25},
    {"skill cooldown", -2},  // for each second
    {"move speed", 0.1},
    {"damage to", 0.6},
    {"dodge", 1},
    {"accuracy", 0.7},
    {"defence", 0.7},
    {"attack", 0.7},
    {"damage", 1},
    {"life", 1},
    {"soldiers led", 2},
};

class Texts {
  public:
    Texts() {
        const char* name = "language/__en/skills.lua";
        const std::optional<std::string> file = base::TheFiles().Read(name);
        if (!file) throw std::runtime_error(std::string("there is no ") + name);
        english_ = script::Evaluate(*file, name).AsTable();
    }
    std::string Name(const SkillTmpl& skill) const { return Of(skill.name); }
    std::vector<std::string> Lines(const SkillTmpl& skill, double level) const {
        static const std::regex markup("<[^>]*>");
        std::string text = std::regex_replace(Of(skill.table.Text("desc")), markup, "");
        for (size_t open; (open = text.find("${")) != std::string::npos;) {
            const size_t start = text.find('#', open) + 1, close = text.find('}', open);
            const std::string formula =
                base::Format("(function(lv) return %s end)(%g)", text.substr(start, close - start), level);
            text.replace(open, close + 1 - open,
                         base::Format("%g", script::Evaluate(formula, "description").Number()));
        }
        std::vector<std::string> lines;
        for (size_t from = 0; from <= text.size();) {
            const size_t end = std::min(text.find('\n', from), text.size());
            lines.push_back(text.substr(from, end - from));
            from = end + 1;
        }
        return lines;
    }

  private:
    std::string Of(const std::string& chinese) const {
        const std::string text = english_.Text(chinese);
        return text.empty() ? chinese : text;
    }
    script::Table english_;
};

double FindNumber(const std::string& line, const char* pattern, double otherwise) {
    std::smatch match;
    return std::regex_search(line, match, std::regex(pattern)) ? std::stod(match[1]) : otherwise;
}

struct Promise {
    double worth = 0;
    bool isClear = true;  // false: the text contains no number that can be weighed
};

// Returns the worth that one line of a description promises. Bonuses for a school or a kind of troops count
// for the whole team, since the tested teams are drawn accordingly.
Promise ReadPromise(std::string line, const Attributes& usual, const SkillTmpl& skill, double level) {
    std::ranges::transform(line, line.begin(),
                           [](unsigned char letter) { return static_cast<char>(std::tolower(letter)); });
    static const std::regex changes(R"(([+-])([\d.]+)(%?))"), reflects(R"((reflects )([\d.]+)(%))");
    std::smatch amount;
    if (!std::regex_search(line, amount, changes) && !std::regex_search(line, amount, reflects))
        return {0, false};
    std::string what = amount.prefix().str() + amount[1].str();
    const std::string when = what.substr(0, what.find_last_of(":,") + 1);
    what.erase(0, when.size());
    const Wording* kind = nullptr;
    for (const Wording& wording : wordings)
        if (!kind && what.find(wording.words) != std::string::npos) kind = &wording;
    if (!kind) return {0, false};

    double value = std::stod(amount[2]) * (amount[1] == "-" ? -1 : 1);
    for (const auto& [name, type] : {std::pair("attack", ATTR_TYPE::ATK),
                                     {"defence", ATTR_TYPE::DEF},
                                     {"damage", ATTR_TYPE::DMGMIN},
                                     {"life", ATTR_TYPE::HP}})
        if (amount[3] == "" && std::string(kind->words) == name) value = value / usual[type] * 100;
    // `fight`: usual length in seconds. `growing`: average of a growing effect, as a
    // share of its final value.
    constexpr double fight = 35, growing = 0.4;
    const double lasts = FindNumber(line, R"(for ([\d.]+) s)", 0);
    value *= kind->worth;
    if (lasts < fight / 2) value *= FindNumber(line, R"(([\d.]+)% chance:)", 100) / 100;
    if (when.find("against") == 0 || when.find("with a skill") == 0 ||
        when.find("critical hit") != std::string::npos || when.find("riposte") != std::string::npos)
        value *= 0.2;
    if (when.find("on death") == 0) value *= 0.2;
    if (const double times = FindNumber(line, R"(at most ([\d.]+) times)", 0)) value *= times * growing;
    if (const double pause = FindNumber(when, R"(every ([\d.]+) s for)", 0)) value *= fight / pause * growing;
    if (when.empty() && lasts > 0) value *= std::min(1.0, lasts / fight);
    if (when.find("for each") == 0) value *= level;
    const bool forFriends =
        skill.target.type == TARGET_TYPE::RANDOM_FRIEND || skill.target.type == TARGET_TYPE::DEADMAX_FRIEND;
    const bool isEnemys =
        when.find("an enemy") != std::string::npos || when.find("one random enemy") != std::string::npos;
    const bool helpsEnemies = isEnemys || what.find("enemy") != std::string::npos ||
                              (what.find("target") != std::string::npos && !forFriends);
    if (!skill.passive) value *= 0.15;  // active skills only work now and then, and on few stacks
    return {helpsEnemies ? -value : value};
}

// ---- who has the skill, and in which fights it counts

struct SkillCase {
    int skill = 0;
    double level = 1;
    int type = 0;  // soldier type; 0: a hero's skill
    std::string who;
};

int Int(const script::Table& table, script::Key key) { return static_cast<int>(table.Int(key)); }

class RandomTeams {
  public:
    // The kinds of teams: with the skill, without it, with 10 % more damage instead, or of the troops against
    // which the skill does more damage.
    enum Side { Has, Lacks, Stronger, Prey };

    RandomTeams(CombatTables& tables, const SkillCase& test, const SkillTmpl& skill, const std::string& text)
        : isHunt(test.type && text.find("damage to") != std::string::npos), tables_(tables), test_(test) {
        const auto tells = [&text](const char* word) { return text.find(word) != std::string::npos; };
        // A bonus for one of the four races also counts for rare troops.
        const auto race = [](int wanted) {
            return [wanted](const SoldierInfo& info) { return info.race == wanted || info.race == 5; };
        };
        const std::vector<std::pair<const char*, std::function<bool(const SoldierInfo&)>>> words{
            {"ground", [](const SoldierInfo& info) { return info.type == 1; }},
            {"ranged", [](const SoldierInfo& info) { return info.type == 2; }},
            {"flying", [](const SoldierInfo& info) { return info.type == 3; }},
            {"uman", race(1)},
            {"ndead", race(2)},
            {"lf ", race(3)},
            {"rc ", race(4)},
            {"elite", [](const SoldierInfo& info) { return info.grade == 2; }},
            {"rare troops", [](const SoldierInfo& info) { return info.race == 5; }},
        };
        const auto word =
            std::find_if(words.begin(), words.end(), [&](const auto& entry) { return tells(entry.first); });
        for (int id = 1101; id < 1600; ++id)
            if (std::optional<SoldierInfo> info = tables.GetSoldierInfo(id, soldierStar, soldierLevel))
                if (word == words.end() || word->second(*info)) types_.push_back(*info);
        const std::vector<const char*> schools{"ight magic", "ark magic", "lemental magic", "pirit magic"};
        const auto school = std::ranges::find_if(schools, tells);
        for (int spell :
             {64102, 64202, 64302, 64402, 54001, 54003, 54301, 54302, 54401, 54402, 54403, 54502}) {
            if (spell > 64000 && school != schools.end())
                spell =
                    64000 + 100 * static_cast<int>(school - schools.begin() + 1) + spell / 100 % 10 % 3 + 1;
            if (spell % 1000 != skill.id % 1000)
                shared_.push_back({.tmpl = tables.GetSoldierSkillTmpl(spell), .level = 5});
        }
    }
    const bool isHunt;

    // Returns a random team for the fight with this number. Both sides of a fight get the same
    // troops, except in a hunt.
    TeamInfoPtr Team(int fight, Side side) {
        auto team = std::make_shared<TeamInfo>();
        HeroInfo& hero = team->heroInfo.emplace();
        hero.tmplid = heroId;
        hero.level = heroLevel;
        hero.star = heroStar;
        hero.tmpl = tables_.GetHeroTemplate(hero.tmplid);
        hero.attributes = HeroAttributes();
        hero.skills = shared_;
        if (side == Has && !test_.type) {
            hero.skills.push_back({.tmpl = tables_.GetSoldierSkillTmpl(test_.skill), .level = test_.level});
            for (ATTR_TYPE type : {ATTR_TYPE::ATK, ATTR_TYPE::DEF, ATTR_TYPE::MAG})
                hero.attributes.Set(type, hero.attributes[type] + 0.01);
        }
        uint32_t lot = static_cast<uint32_t>(fight) * 2654435761u;
        for (int place = 1; place <= 5; ++place) {
            lot = lot * 1664525u + 1013904223u;
            StackInfo stack{.info = types_[(lot >> 8) % types_.size()],
                            .sort = static_cast<double>(place),
                            .initpos = place};
            if (test_.type && side != Prey && (isHunt || place % 2 == 0)) stack.info = Carrier(side == Has);
            stack.count = 200 / std::array{1.0, 1.15, 1.75}.at(static_cast<size_t>(stack.info.grade - 1));
            if (side == Stronger)
                for (ATTR_TYPE type : {ATTR_TYPE::DMGMIN, ATTR_TYPE::DMGMAX})
                    stack.info.attributes.Set(type, stack.info.attributes[type] * 1.1);
            team->soldiers.push_back(stack);
        }
        return team;
    }

    static constexpr int carriers = 2;  // number of stacks with the skill, out of five

  private:
    SoldierInfo Carrier(bool has) {
        SoldierInfo info = *tables_.GetSoldierInfo(test_.type, soldierStar, soldierLevel);
        std::erase_if(info.skills, [this](const SkillEntry& held) { return held.tmpl->id == test_.skill; });
        if (has)
            info.skills.push_back({.tmpl = tables_.GetSoldierSkillTmpl(test_.skill), .level = test_.level});
        return info;
    }

    CombatTables& tables_;
    const SkillCase& test_;
    std::vector<SoldierInfo> types_;
    std::vector<SkillEntry> shared_;
};

double SurvivingShare(const CombatTeam& team) {
    double left = 0, all = 0;
    for (size_t i = 0; i < team.info->soldiers.size(); ++i) {
        const StackInfo& stack = team.info->soldiers[i];
        const double hp = stack.info.attributes[ATTR_TYPE::HP];
        left += team.m_tSoldiers[i]->count * hp;
        all += stack.count * hp;
    }
    return left / all;
}

struct Lead {
    double mean = 0, error = 0;
};
double MeasureLead(RandomTeams& drawn, CombatTables& tables, int fight, RandomTeams::Side own,
                   RandomTeams::Side other) {
    const bool attacks = fight % 2;
    const TeamInfoPtr team = drawn.Team(fight / 2, own), against = drawn.Team(fight / 2, other);
    const FightSetup setup{.map = CombatMaps().GetMapTemplate(1),
                           .seed = static_cast<uint32_t>(fight + 1) * 2654435761u,
                           .attack = {attacks ? team : against},
                           .defence = {attacks ? against : team}};
    double ahead = 0;
    RunFight(setup, tables, false, [&](CombatField&, const CombatTeam& attack, const CombatTeam& defence) {
        ahead = (SurvivingShare(attack) - SurvivingShare(defence)) * (attacks ? 1 : -1);
    });
    return ahead;
}

// Returns by which share of its soldiers the team of that side is ahead at the end, on average.
Lead Measure(RandomTeams& drawn, CombatTables& tables, int fights, RandomTeams::Side side) {
    double sum = 0, squares = 0;
    for (int fight = 0; fight < fights; ++fight) {
        const double ahead =
            drawn.isHunt ? MeasureLead(drawn, tables, fight, side, RandomTeams::Prey) -
                               MeasureLead(drawn, tables, fight, RandomTeams::Lacks, RandomTeams::Prey)
                         : MeasureLead(drawn, tables, fight, side, RandomTeams::Lacks);
        sum += ahead;
        squares += ahead * ahead;
    }
    const double mean = sum / fights;
    return {mean, std::sqrt((squares / fights - mean * mean) / fights)};
}

// True if the skill has an effect during fights. Other skills raise attributes or levels before the fight.
bool ActsInFights(const SkillTmpl& skill) {
    return skill.type != SKILL_TYPE::SCHOOL_LEVEL && !(skill.passive && skill.bufflist.empty());
}

std::vector<SkillCase> SkillCases(CombatTables& tables) {
    std::vector<SkillCase> cases;
    std::set<int> ofSoldiers;
    for (int id = 1101; id < 1600; ++id) {
        const config::soldiertype type = tables.GetSoldierTemplate(id);
        if (!type) continue;
        const std::function<void(const script::Table&, const std::string&)> add =
            [&](const script::Table& forms, const std::string& who) {
                if (!forms.Has("skId")) {
                    for (const script::Entry& form : forms.Entries())
                        if (const script::Table inner = form.value.AsTable()) add(inner, who);
                    return;
                }
                ofSoldiers.insert(Int(forms, "skId"));
                cases.push_back({.skill = Int(forms, "skId"),
                                 .level = forms.Number("skLv", 1),
                                 .type = id,
                                 .who = base::Format("%d %s", id, who)});
            };
        for (const script::Entry& entry : type.skills().Entries())
            if (entry.key.Int() >= 0) add(entry.value.AsTable(), "stars");
        if (type.uniteSkills()) add(type.uniteSkills(), "united");
    }
    for (const std::string& name : base::TheFiles().List("config/skills")) {
        const int id = std::atoi(name.c_str());
        // Only heroes that players can't get have these.
        const bool isEnemys = (id >= 70000 && id < 90000) || id >= 93200;
        if (id < 30000 || isEnemys || id / 1000 == 91 || ofSoldiers.contains(id) ||
            !ActsInFights(*tables.GetSoldierSkillTmpl(id)))
            continue;
        const double level = id < 40000   ? 3
                             : id < 70000 ? 10
                             : id < 92000 ? 5
                             : id < 93000 ? 4
                                          // In this order: talents, learned skills, skills of
                                          // equipment, of sets, others.
                                          : 1;
        cases.push_back({.skill = id, .level = level, .who = "hero"});
    }
    std::ranges::stable_sort(cases, {}, &SkillCase::skill);
    return cases;
}

}  // namespace

void MeasureSkills(int fightsEach, bool all, int first, int last) {
    FieldTables tables;
    const Texts texts;
    const SkillCase nobody;
    RandomTeams usualTeams(tables, nobody, *tables.GetSoldierSkillTmpl(92001), "");
    const Lead tenth = Measure(usualTeams, tables, 2000, RandomTeams::Stronger);
    std::map<char, int> verdicts;
    for (SkillCase test : SkillCases(tables)) {
        if (test.skill < first || test.skill > last) continue;
        const SkillTmplPtr skill = tables.GetSoldierSkillTmpl(test.skill);
        Attributes usual = tables.GetSoldierInfo(1101, soldierStar, soldierLevel)->attributes;
        const Attributes hero = HeroAttributes();
        for (ATTR_TYPE type : {ATTR_TYPE::ATK, ATTR_TYPE::DEF}) usual.Set(type, usual[type] + hero[type]);
        std::string text;
        const auto promised = [&] {
            Promise whole;
            text.clear();
            for (const std::string& line : texts.Lines(*skill, test.level)) {
                const Promise part = ReadPromise(line, usual, *skill, test.level);
                const auto of = [&line](const char* whose) { return line.find(whose) != std::string::npos; };
                whole.worth += part.worth * (!test.type || of("troops'") ? 1
                                             : of("our hero")            ? RandomTeams::carriers
                                                                         : RandomTeams::carriers / 5.0);
                whole.isClear = whole.isClear && part.isClear;
                text += (text.empty() ? "" : " | ") + line;
            }
            return whole;
        };
        Promise promise = promised();
        // Raises the tested level of a skill whose effect is below `plain` percent, since a small
        // effect is hard to measure.
        constexpr double plain = 8, highest = 40;
        while (skill->passive && !skill->hasSoldierMatch && promise.isClear && promise.worth < plain &&
               test.level < highest && text.find("chance to") == std::string::npos) {
            ++test.level;
            const Promise more = promised();
            if (more.worth > promise.worth) {
                promise = more;
                continue;
            }
            --test.level;
            promise = promised();
            break;
        }
        RandomTeams drawn(tables, test, *skill, text);
        const Lead lead = Measure(drawn, tables, fightsEach, RandomTeams::Has);
        const double worth = lead.mean / tenth.mean * 10, margin = 2 * lead.error / tenth.mean * 10;
        enum : char { asPromised = ' ', tooLittleToTell = '?', wrong = '!' } verdict = asPromised;
        const double about = drawn.isHunt ? 5 : 3;  // tolerated factor between promise and effect
        if (worth + margin < promise.worth / about || worth < -margin ||
            (promise.isClear && worth - margin > about * promise.worth + 1))
            verdict = wrong;
        else if (worth < margin)
            verdict = tooLittleToTell;
        ++verdicts[verdict];
        if (all || verdict != asPromised)
            std::printf("%c %d %-12s %6.1f +- %.1f, promised %s%.1f  %s %g: %s\n", verdict, test.skill,
                        test.who.c_str(), worth, margin, promise.isClear ? "" : "more than ", promise.worth,
                        texts.Name(*skill).c_str(), test.level, text.c_str());
        std::fflush(stdout);
    }
    std::printf("%d as promised, %d too little to tell (?), %d wrong (!)\n", verdicts[' '], verdicts['?'],
                verdicts['!']);
}
