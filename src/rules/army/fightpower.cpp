// Fight power: the strength of a team as one number, computed from records or from a TeamInfo.
#include <cmath>

#include "battle/skilltmpl.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "config/soldiers.h"
#include "record/army.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teamparts.h"
#include "rules/army/teamstrength.h"
#include "rules/hero/heromanager.h"
#include "rules/records/records.h"

double SoldierManager::GetSoldierFightPower(int64_t level, int64_t star) {
    return Config("soldier/fightpower").Sub(level).Number(star);
}

double SoldierManager::GetSoldierStarPower(int64_t star) { return Config("soldier/starpower").Number(star); }

namespace {

// The factor by which united skills increase a stack's power. `levels` holds the number of skills at levels 1
// to 3.
double UnitedSkillFactor(const int (&levels)[4]) {
    return 1 + (levels[1] / 50.0 + levels[2] / 20.0 + levels[3] / 10.0);
}

struct SkillPowerBonuses {
    double magic = 0, physical = 0;

    void Add(const config::skill& skill, double level) {
        (skill.type() == battle::SKILL_TYPE::ACTIVE ? magic : physical) += SkillPowerBonus(skill, level);
    }
    double HeroPowerMultiplier(const AttributeMap& hero) const {
        return (1 + (hero["attack"] + hero["defence"]) / 1000) * (1 + physical) +
               (1 + hero["magic"] / 500) * (1 + magic);
    }
};

double RoundedTeamPower(double soldiers, double multiplier) { return std::floor(soldiers * multiplier / 10); }

}  // namespace

double SoldierManager::GetTeamFightPower(int64_t teamId) {
    const auto team = GetRecord<record::team>(teamId);
    return team ? TeamPowerWithHero(GetRecord<record::hero>(team->heroId()), team) : 0;
}

double SoldierManager::TeamPowerWithHero(const PtrTo<record::hero>& hero, const PtrTo<record::team>& team,
                                         double mostInPlace) {
    double sum = 0;
    std::vector<CountedStack> stacks;
    for (const auto& slot : AllRecords<record::teamsoldier>({.teamId = team->dataId()})) {
        auto type = GetSoldierDataByTmplId(slot->tmplId());
        int64_t star = type ? type->star() : 0, level = slot->level();
        int united[4] = {};
        if (type)
            for (const auto& skill : AllRecords<record::soldierUniteSkill>({.soldierId = type->dataId()}))
                if (int64_t l = skill->level(); l >= 1 && l <= 3) ++united[l];
        double power = GetSoldierFightPower(level, star);
        sum +=
            (power ? power : 1) * std::min<double>(slot->amount(), mostInPlace) * UnitedSkillFactor(united);
        script::Table tmpl = slot->amount() > 0 ? GetSoldierTemplate(slot->tmplId()) : nullptr;
        if (tmpl) stacks.push_back({tmpl, level, star});
    }

    if (!hero) return sum;
    int64_t id = hero->dataId(), tmplId = hero->tmplId();
    int star = static_cast<int>(hero->star());
    const config::hero tmpl = Heroes().GetHeroTemplate(tmplId);
    SkillPowerBonuses bonuses;
    auto count = [&](int64_t skillId, int64_t level) {
        if (const config::skill skill = skillId > 0 ? Skills().GetSkillTmpl(skillId) : nullptr)
            bonuses.Add(skill, level + Heroes().GetHeroSkillExLevel(skillId, tmplId, star, id));
    };
    count(hero->exSkillTmplId(), hero->exSkillLv());
    for (const auto& skill : AllRecords<record::heroskill>({.heroId = id}))
        count(skill->tmplId(), skill->level());

    double multiplier =
        bonuses.HeroPowerMultiplier(Heroes().GetHeroAttrs(id, tmplId, star, static_cast<int>(hero->level())));
    int talentLevel = Heroes().GetTalentLv(tmpl.quality(), star);
    for (const config::talentplace& place : tmpl.talent().Rows())
        if (const config::skill talent = place.skill() ? Skills().GetSkillTmpl(place.skill()) : nullptr)
            multiplier *= 1 + TalentPowerBonus(talent, talentLevel, stacks, TalentBonusPerStack(tmpl));
    return RoundedTeamPower(sum, multiplier);
}

double SoldierManager::GetTeamInfoFightPower(const script::Table& info, const script::Value& countOverride) {
    double sum = 0;
    std::vector<CountedStack> stacks;
    for (const script::Entry& entry : info.Sub("soldiers").Entries()) {
        const script::Table row = entry.value.AsTable(), unit = row.Sub("info");
        const config::soldiertype tmpl = unit.Sub("template");
        // The united level (1 to 3) of each united skill. The key is the skill's id and its own level.
        std::map<std::pair<int64_t, int64_t>, int> levels;
        for (const script::Table& place : tmpl.uniteSkills().Rows())
            for (const script::Entry& level : place.Entries()) {
                const config::soldierskill skill = level.value.AsTable();
                levels[{skill.skId(), skill.skLv(1)}] = static_cast<int>(level.key.Int());
            }
        int united[4] = {};
        if (!levels.empty())
            for (const script::Table& held : unit.Sub("skills").Rows()) {
                auto found = levels.find({config::skill(held.Sub("template")).id(), held.Int("level", 1)});
                if (found != levels.end() && found->second >= 1 && found->second <= 3)
                    ++united[found->second];
            }
        double power = GetSoldierFightPower(unit.Int("level"), unit.Int("star"));
        double count = countOverride.IsNil() ? row.Number("count") : countOverride.Number();
        sum += (power ? power : 1) * count * UnitedSkillFactor(united);
        stacks.push_back({tmpl, unit.Int("level"), unit.Int("star")});
    }

    script::Table hero = info.Sub("heroInfo");
    if (!hero) return sum;
    const config::hero tmpl = Heroes().GetHeroTemplate(config::hero(hero.Sub("template")).tmplid());
    double multiplier = 1;
    SkillPowerBonuses bonuses;
    for (const script::Table& held : hero.Sub("skills").Rows()) {
        const config::skill skill = held.Sub("template");
        const int64_t source = SKILL_POS::SourceOf(held.Int("pos"));
        if (skill && (source == SKILL_POS::LEARNED || source == SKILL_POS::EXCLUSIVE))
            bonuses.Add(skill, held.Number("level"));
        if (skill && source == SKILL_POS::TALENT)
            multiplier *=
                1 + TalentPowerBonus(skill, held.Number("level"), stacks, TalentBonusPerStack(tmpl));
    }
    return RoundedTeamPower(sum,
                            multiplier * bonuses.HeroPowerMultiplier(AttributeMap(hero.Sub("attributes"))));
}

double SoldierManager::GetLordFightPower() {
    double sum = 0;
    for (const auto& team : AllRecords<record::team>()) sum += GetTeamFightPower(team->dataId());
    return std::floor(sum);
}

double SoldierManager::GetTotalFightPower() {
    double sum = 0;
    for (int pos = 1; pos <= 3; ++pos)
        for (const auto& team : AllRecords<record::team>({.pos = pos}))
            sum += GetTeamFightPower(team->dataId());
    return sum;
}
