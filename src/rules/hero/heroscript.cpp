// Methods of the hero manager for data scripts.
#include "config/heroes.h"
#include "config/lands.h"
#include "config/skills.h"
#include "record/army.h"
#include "rules/hero/heromanager.h"

const script::Methods* HeroManager::ScriptMethods() const {
    using script::Field;
    using script::ListMethod;
    using script::Method;
    constexpr AttributeMap (HeroManager::*attrs)(int64_t, int64_t, int, int, bool) =
        &HeroManager::GetHeroAttrs;
    static const script::Methods methods{
        {"STRENGTH", Field<&HeroManager::STRENGTH>},
        {"CONSTITUTION", Field<&HeroManager::CONSTITUTION>},
        {"INTELLIGENCE", Field<&HeroManager::INTELLIGENCE>},
        {"LEADERSHIP", Field<&HeroManager::LEADERSHIP>},
        {"MAX_HERO", Field<&HeroManager::MAX_HERO>},
        {"GetHeroTemplate", Method<&HeroManager::GetHeroTemplate>},
        {"GetHeroAttrs", Method<attrs, true>},
        {"GetTalentLv", Method<&HeroManager::GetTalentLv>},
        {"GetLevelMaxExp", Method<&HeroManager::GetLevelMaxExp>},
        {"GetLevelMax", Method<&HeroManager::GetLevelMax>},
        {"GetHeroList", Method<&HeroManager::GetHeroList>},
        {"SortHeroAry", ListMethod<&HeroManager::SortHeroAry>},
        {"GetHeroSoulList", Method<&HeroManager::GetHeroSoulList>},
        {"heroExpAddItem", Field<&HeroManager::ExperienceItemRows>},
        {"HaveHeroNew", Method<&HeroManager::HaveHeroNew>},
        {"GetPlayerAttr", Method<&HeroManager::GetPlayerAttr>},
        {"HasVisitAttrSchool", Method<&HeroManager::HasVisitAttrSchool>},
        {"GetSchoolAttrTmpl", Method<&HeroManager::GetSchoolAttrTmpl>},
        {"GetSkillPosOpenTmpl", Method<&HeroManager::GetSkillPosOpenTmpl>},
        {"GetSkillPosStarOpenTmpl", Method<&HeroManager::GetSkillPosStarOpenTmpl>},
        {"GetSkillUpgradeTmpl", Method<&HeroManager::GetSkillUpgradeTmpl>},
        {"GetExSkillUpgradeTmpl", Method<&HeroManager::GetExSkillUpgradeTmpl>},
        {"GetSkillUpgradeCost", Method<&HeroManager::GetSkillUpgradeCost>},
        {"GetSkillUpgradeRevertCost", Method<&HeroManager::GetSkillUpgradeRevertCost>},
        {"GetHeroSkillExLevel", Method<&HeroManager::GetHeroSkillExLevel>},
        {"GetHeroSkillHasMatch", Method<&HeroManager::GetHeroSkillHasMatch>},
        {"GetStarUpgradeTmpl", Method<&HeroManager::GetStarUpgradeTmpl>},
        {"GetMaxStar", Method<&HeroManager::GetMaxStar>},
        {"CanHeroUpgradeStar", Method<&HeroManager::CanHeroUpgradeStar>},
        {"CanHeroUpgradeSkill", Method<&HeroManager::CanHeroUpgradeSkill>},
        {"HaveHeroCanUpStar", Method<&HeroManager::HaveHeroCanUpStar>},
        {"HaveHeroCanUpSkill", Method<&HeroManager::HaveHeroCanUpSkill>},
        {"HaveHeroCanTrain", Method<&HeroManager::HaveHeroCanTrain>},
        {"GetTrainTmpl", Method<&HeroManager::GetTrainTmpl, -1>},
        {"GetHallLvByTrainQueue", Method<&HeroManager::GetHallLvByTrainQueue>},
        {"GetTrainCrashTimes", Method<&HeroManager::GetTrainCrashTimes>},
        {"GetTrainCrashTmpl", Method<&HeroManager::GetTrainCrashTmpl>},
    };
    return &methods;
}
