// What data texts ask of heroes.
#include "rules/hero/heromanager.h"
#include "rules/records/scripted.h"

const script::Methods* HeroManager::ScriptMethods() const {
    using Me = Scripted<HeroManager>;
    using script::Args;
    using script::Method;
    using script::Object;
    using script::Value;
    static const script::Methods methods{
        {"GetHeroTemplate", Method<&HeroManager::GetHeroTemplate>},
        {"GetHeroAttrs",
         [](Object& o, Args a) {
             return Value(Me::Self(o).GetHeroAttrs(a[0].Int(), a[1].Int(), static_cast<int>(a[2].Int()),
                                                   static_cast<int>(a[3].Int()),
                                                   a[4].IsNil() || a[4].Truth()));
         }},
        {"GetHeroList", Me::Records<&HeroManager::GetHeroList>},
        {"GetTalentLv", Method<&HeroManager::GetTalentLv>},
        {"GetLevelMaxExp", Method<&HeroManager::GetLevelMaxExp>},
        {"GetLevelMax", Method<&HeroManager::GetLevelMax>},
        {"GetMaxStar", Method<&HeroManager::GetMaxStar>},
        {"GetStarUpgradeTmpl", Method<&HeroManager::GetStarUpgradeTmpl>},
        {"CanHeroUpgradeStar", Method<&HeroManager::CanHeroUpgradeStar>},
        {"CanHeroUpgradeSkill", Method<&HeroManager::CanHeroUpgradeSkill>},
        {"HaveHeroCanUpStar", Method<&HeroManager::HaveHeroCanUpStar>},
        {"HaveHeroCanUpSkill", Method<&HeroManager::HaveHeroCanUpSkill>},
        {"HaveHeroCanTrain", Method<&HeroManager::HaveHeroCanTrain>},
        {"HaveHeroNew", Method<&HeroManager::HaveHeroNew>},
        {"HasVisitAttrSchool", Method<&HeroManager::HasVisitAttrSchool>},
    };
    return &methods;
}

script::Value HeroManager::ScriptGet(std::string_view name) {
    if (name == "STRENGTH") return STRENGTH;
    if (name == "CONSTITUTION") return CONSTITUTION;
    if (name == "INTELLIGENCE") return INTELLIGENCE;
    if (name == "LEADERSHIP") return LEADERSHIP;
    if (name == "MAX_HERO") return MAX_HERO;
    return {};
}
