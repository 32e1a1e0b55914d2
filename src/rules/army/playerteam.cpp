// Builds the TeamInfo of the player's own teams.
#include "config/heroes.h"
#include "record/army.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teamparts.h"
#include "rules/hero/bonussources.h"
#include "rules/hero/heromanager.h"
#include "rules/records/sortby.h"

namespace {

script::Table BuildHeroSkills(const PtrTo<record::hero>& hero, const config::hero& tmpl) {
    const int64_t heroId = hero->dataId(), tmplId = hero->tmplId();
    const int star = static_cast<int>(hero->star());
    SkillList skills;
    auto learned = [&](int64_t skill, int64_t level, int64_t pos) {
        if (skill > 0)
            skills.Add(skill,
                       static_cast<double>(level) + Heroes().GetHeroSkillExLevel(skill, tmplId, star, heroId),
                       pos);
    };
    learned(hero->exSkillTmplId(), hero->exSkillLv(), SKILL_POS::EXCLUSIVE);
    for (const auto& skill : AllRecords<record::heroskill>({.heroId = heroId}))
        learned(skill->tmplId(), skill->level(), skill->pos());

    const int talentLevel = Heroes().GetTalentLv(tmpl.quality(), star);
    for (const script::Entry& place : tmpl.talent().Entries())
        skills.Add(config::talentplace(place.value.AsTable()).skill(), talentLevel,
                   SKILL_POS::TALENT + place.key.Int());
    int64_t rolledPos = SKILL_POS::ROLLED_TALENT;
    for (const auto& rolled : AllRecords<record::herotalent>({.heroId = heroId}))
        for (const char* which : {"tmplId", "hTmplId"})
            skills.Add(rolled->Int(which), talentLevel, ++rolledPos);
    int64_t wornPos = SKILL_POS::EQUIPMENT;
    VisitEquipmentBonuses(heroId, {{}, [&](const AttrEntry& entry) {
                                       if (entry.type == AttrEntry::Skill)
                                           skills.Add(entry.param, entry.value, wornPos++);
                                   }});
    return skills.Sorted();
}

}  // namespace

script::Table CombatTeamMgr::GetTeamInfoByData(int64_t teamId, bool includeEmpty) {
    const auto team = GetRecord<record::team>(teamId);
    if (!team) return {};
    const auto hero = GetRecord<record::hero>(team->heroId());
    const int heroStar = hero ? static_cast<int>(hero->star()) : 0;

    auto slots = AllRecords<record::teamsoldier>({.teamId = teamId});
    SortBy(slots, &record::teamsoldier::pos);
    script::Table soldiers = script::Table::New();
    for (const auto& slot : slots) {
        if (slot->amount() <= 0 && !includeEmpty) continue;
        const int64_t tmplId = slot->tmplId(), level = slot->level();
        const auto type = Soldiers().GetSoldierDataByTmplId(tmplId);
        const double extra =
            hero ? Soldiers().GetSoldierExLevel(tmplId, level, hero->tmplId(), heroStar, hero->dataId()) : 0;
        soldiers.Append(BuildSoldierEntry({.tmplId = tmplId,
                                           .star = type ? type->star() : 0,
                                           .level = static_cast<double>(level) + extra,
                                           .count = static_cast<double>(slot->amount()),
                                           .sort = slot->pos(),
                                           .initpos = Soldiers().GetSoldierTemplate(tmplId).initpos(),
                                           .withPlayerBonuses = true}));
    }
    if (soldiers.Length() == 0) return {};

    script::Table info =
        script::Table::New({{"teamId", teamId}, {"playerId", PlayerId()}, {"soldiers", soldiers}});
    if (const config::hero tmpl = hero ? Heroes().GetHeroTemplate(hero->tmplId()) : nullptr)
        info.Set(
            "heroInfo",
            script::Table::New({{"template", tmpl},
                                {"star", heroStar},
                                {"level", hero->level()},
                                {"attributes", Heroes().GetHeroAttrs(hero->dataId(), hero->tmplId(), heroStar,
                                                                     static_cast<int>(hero->level()))},
                                {"skills", BuildHeroSkills(hero, tmpl)}}));
    info.Set("fightPower", Soldiers().GetTeamInfoFightPower(info));
    return info;
}
