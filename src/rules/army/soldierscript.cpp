// What data texts ask of soldier types.
#include "rules/army/soldiermanager.h"
#include "rules/records/scripted.h"

const script::Methods* SoldierManager::ScriptMethods() const {
    using Me = Scripted<SoldierManager>;
    using script::Args;
    using script::Method;
    using script::Object;
    using script::Value;
    static const script::Methods methods{
        {"GetSoldierTemplate", Method<&SoldierManager::GetSoldierTemplate>},
        {"GetSoldierDataByTmplId", Method<&SoldierManager::GetSoldierDataByTmplId>},
        {"GetSoldierAttrs",
         [](Object& o, Args a) {
             return Value(Me::Self(o).GetSoldierAttrs(a[0].Int(), static_cast<int>(a[1].Int()),
                                                      static_cast<int>(a[2].Int()),
                                                      a[3].IsNil() || a[3].Truth()));
         }},
        {"GetSoldierFightPower", Method<&SoldierManager::GetSoldierFightPower>},
        {"GetSoldierStarPower", Method<&SoldierManager::GetSoldierStarPower>},
        {"GetTeamFightPower", Method<&SoldierManager::GetTeamFightPower>},
        {"GetTotalFightPower", Method<&SoldierManager::GetTotalFightPower>},
        {"GetMaxLevel", Method<&SoldierManager::GetMaxLevel>},
        {"GetBarrackTmpl", Me::Level<&SoldierManager::GetBarrackTmpl>},
        {"GetSoldierBuildLimit", Me::Level<&SoldierManager::GetSoldierBuildLimit>},
        {"SoldierIsOnTeam", Method<&SoldierManager::SoldierIsOnTeam>},
        {"CanSoldierUnlock", Method<&SoldierManager::CanSoldierUnlock>},
        {"HaveSoldierTrain", Method<&SoldierManager::HaveSoldierTrain>},
        {"HaveSoldierCanUpgrade", Method<&SoldierManager::HaveSoldierCanUpgrade>},
        {"HaveSoldierCanUpgradeUniteSkill", Method<&SoldierManager::HaveSoldierCanUpgradeUniteSkill>},
        {"HaveSoldierUnlockRare", Method<&SoldierManager::HaveSoldierUnlockRare>},
    };
    return &methods;
}

script::Value SoldierManager::ScriptGet(std::string_view name) {
    return name == "SpRace" ? script::Value(SpRace) : script::Value();
}
