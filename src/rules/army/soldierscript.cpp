// Methods of the soldier manager for data scripts.
#include "record/army.h"
#include "rules/army/soldiermanager.h"
#include "rules/records/mergeinfo.h"

const script::Methods* SoldierManager::ScriptMethods() const {
    using script::Field;
    using script::Method;
    using script::Value;
    static const script::Methods methods{
        {"SpRace", Field<&SoldierManager::SpRace>},
        {"GetSoldierTemplate", Method<&SoldierManager::GetSoldierTemplate>},
        {"GetSoldierAttrs", Method<&SoldierManager::GetSoldierAttrs, true>},
        {"GetSoldierActiveSkills", Method<&SoldierManager::GetSoldierActiveSkills>},
        {"GetSoldierUpLvTmpl", Method<&SoldierManager::GetSoldierUpLvTmpl>},
        {"GetSoldierLevelTag", Method<&SoldierManager::GetSoldierLevelTag>},
        {"GetSoldierExLevel", Method<&SoldierManager::GetSoldierExLevel>},
        {"checkUniteSkillCondition", Method<&SoldierManager::checkUniteSkillCondition>},
        {"CanSoldierUpgradeUniteSkill", Method<&SoldierManager::CanSoldierUpgradeUniteSkill>},
        {"CanSoldierUpgrade", Method<&SoldierManager::CanSoldierUpgrade>},
        {"CanSoldierUnlock", Method<&SoldierManager::CanSoldierUnlock>},
        {"GetBarrackTmpl", Method<&SoldierManager::GetBarrackTmpl, -1>},
        {"GetAllBarrackTmpl", Method<&SoldierManager::GetAllBarrackTmpl>},
        {"GetSoldierBuildLimit", Method<&SoldierManager::GetSoldierBuildLimit, -1>},
        {"GetSoldierNeedBarrack", Method<&SoldierManager::GetSoldierNeedBarrack>},
        {"GetSoldierStarNeedBarrack", Method<&SoldierManager::GetSoldierStarNeedBarrack>},
        {"GetSoldierBuildNeedBarrack", Method<&SoldierManager::GetSoldierBuildNeedBarrack>},
        {"GetSoldierBuildQueue", Method<&SoldierManager::GetSoldierBuildQueue>},
        {"HaveSoldierTrain", Method<&SoldierManager::HaveSoldierTrain>},
        {"GetFastTrainCostGold", Method<&SoldierManager::GetFastTrainCostGold>},
        {"GetSoldierPreBuildAmount", Method<&SoldierManager::GetSoldierPreBuildAmount>},
        {"GetSoldierLvLimit", Method<&SoldierManager::GetSoldierLvLimit>},
        {"GetSoldierDataByTmplId", Method<&SoldierManager::GetSoldierDataByTmplId>},
        {"GetMaxLevel", Method<&SoldierManager::GetMaxLevel>},
        {"GetSoldierFightPower",  // nil if the table has no value
         Method<[](int64_t level, int64_t star) {
             const double power = Soldiers().GetSoldierFightPower(level, star);
             return power ? Value(power) : Value();
         }>},
        {"GetSoldierStarPower", Method<&SoldierManager::GetSoldierStarPower>},
        {"GetTeamFightPower", Method<&SoldierManager::GetTeamFightPower>},
        {"GetTeamInfoFightPower", Method<&SoldierManager::GetTeamInfoFightPower>},
        {"GetTotalFightPower", Method<&SoldierManager::GetTotalFightPower>},
        {"GetRaceSoldiers", Method<&SoldierManager::GetRaceSoldiers>},
        {"GetRaceHaveNewSoldiers", Method<&SoldierManager::GetRaceHaveNewSoldiers>},
        {"HaveSoldierUnlockRare", Method<&SoldierManager::HaveSoldierUnlockRare>},
        {"SoldierIsOnTeam", Method<&SoldierManager::SoldierIsOnTeam>},
        {"HaveSoldierCanUpgrade", Method<&SoldierManager::HaveSoldierCanUpgrade>},
        {"HaveSoldierCanUpgradeUniteSkill", Method<&SoldierManager::HaveSoldierCanUpgradeUniteSkill>},
        {"GetAllSoldiers", Method<&SoldierManager::GetAllSoldiers>},
        {"HaveSoldierNew", Method<&SoldierManager::HaveSoldierNew>},
    };
    return &methods;
}

SoldierManager::Entry::operator script::Value() const {
    script::Table own =
        script::Table::New({{"istmpl", owned() ? 0 : 1}, {"keyId", keyId}, {"raceId", raceId}});
    if (owned()) return MergeInfo({own, record, tmpl});
    own.Set("new", 0);
    own.Set("star", 0);
    own.Set("tmplId", tmplId);
    own.Set("level", level);
    own.Set("dataId", dataId);
    return MergeInfo({own, tmpl});
}
