// What data texts ask of the home city.
#include "rules/city/citymgr.h"
#include "rules/records/scripted.h"

const script::Methods* CityMgr::ScriptMethods() const {
    using Me = Scripted<CityMgr>;
    using script::Method;
    static const script::Methods methods{
        {"GetBuildingTmpls", Method<&CityMgr::GetBuildingTmpls>},
        {"GetBuildingTmpl", Method<&CityMgr::GetBuildingTmpl>},
        {"GetBuildingTmplOne", Method<&CityMgr::GetBuildingTmplOne>},
        {"GetBuildingLevel", Method<&CityMgr::GetBuildingLevel>},
        {"GetWorkingAmount", Method<&CityMgr::GetWorkingAmount>},
        {"HaveBuildingCanBuild", Method<&CityMgr::HaveBuildingCanBuild>},
        {"GetMaxTeam", Me::Level<&CityMgr::GetMaxTeam>},
        {"GetSpRaceLimit", Me::Level<&CityMgr::GetSpRaceLimit>},
        {"GetTeamSoldierTmplLimit", Me::Level<&CityMgr::GetTeamSoldierTmplLimit>},
        {"GetSkillLevelLimit", Me::Level<&CityMgr::GetSkillLevelLimit>},
        {"GetChurchProtectSource", Method<&CityMgr::GetChurchProtectSource>},
        {"PreCalcOreAmount", Method<&CityMgr::PreCalcOreAmount>},
    };
    return &methods;
}

script::Value CityMgr::ScriptGet(std::string_view name) {
    static const std::map<std::string, int, std::less<>> constants{
        {"Normal", Normal},
        {"Storage", Storage},
        {"Ore", Ore},
        {"OreIncrease", OreIncrease},
        {"BuildingFunc_Hall", BuildingFunc_Hall},
        {"BuildingFunc_Tavern", BuildingFunc_Tavern},
        {"BuildingFunc_Barrack", BuildingFunc_Barrack},
        {"BuildingFunc_Hero", BuildingFunc_Hero},
        {"BuildingFunc_Academy", BuildingFunc_Academy},
        {"BuildingFunc_Soldier", BuildingFunc_Soldier},
        {"BuildingFunc_Team", BuildingFunc_Team},
        {"BuildingFunc_Storage", BuildingFunc_Storage},
        {"BuildingFunc_HeadQuarter", BuildingFunc_HeadQuarter},
        {"BuildingFunc_Church", BuildingFunc_Church},
        {"BuildingFunc_SoldierSchoolTp1", BuildingFunc_SoldierSchoolTp1},
        {"BuildingFunc_SoldierSchoolTp2", BuildingFunc_SoldierSchoolTp2},
        {"BuildingFunc_SoldierSchoolTp3", BuildingFunc_SoldierSchoolTp3},
        {"BuildingFunc_Embassy", BuildingFunc_Embassy},
        {"BuildingFunc_Vault", BuildingFunc_Vault},
        {"BuildingFunc_Wall", BuildingFunc_Wall},
        {"BuildingFunc_MagicTower", BuildingFunc_MagicTower},
        {"BuildingFunc_Recruit", BuildingFunc_Recruit},
        {"BuildingFunc_Blacksmith", BuildingFunc_Blacksmith},
        {"BuildingFunc_Turret", BuildingFunc_Turret},
    };
    auto found = constants.find(name);
    return found == constants.end() ? script::Value() : script::Value(found->second);
}
