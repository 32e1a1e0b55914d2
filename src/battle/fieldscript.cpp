// Gives scripts access to battles, armies and teams.
#include "battle/field.h"

namespace battle {

using script::Field;
using script::Method;

const script::Methods* CombatField::ScriptMethods() const {
    static const script::Methods methods{
        // Settings.
        {"m_source", Field<&CombatField::m_source>},
        {"m_rules", Field<&CombatField::m_rules>},
        {"m_protect", Field<&CombatField::m_protect>},
        {"m_fMaxTime", Field<&CombatField::m_fMaxTime>},
        {"m_bSyncRecord", Field<&CombatField::m_bSyncRecord>},
        {"isCamera", Field<&CombatField::isCamera>},
        {"m_bAnimate", Field<&CombatField::m_bAnimate>},
        {"m_tMap",  // a table with the board's table in `m_tConfig`
         {[](script::Object& self, script::Args) -> script::Results {
              const auto& map = static_cast<CombatField&>(self).m_tMap;
              return map ? script::Table::New({{"m_tConfig", map->m_tConfig->table}}) : script::Table();
          },
          true}},

        // State.
        {"m_nFieldStatus", Field<&CombatField::m_nFieldStatus>},
        {"m_nCurRound", Field<&CombatField::m_nCurRound>},
        {"m_nResult", Field<&CombatField::m_nResult>},
        {"m_nResults", Field<&CombatField::m_nResults>},
        {"m_bCombatEnd", Field<&CombatField::m_bCombatEnd>},
        {"m_bBattleEnd", Field<&CombatField::m_bBattleEnd>},
        {"svrRoundRes", Field<&CombatField::svrRoundRes>},
        {"m_bAllTimeOut", Field<&CombatField::m_bAllTimeOut>},
        {"notStart", Field<&CombatField::notStart>},
        {"m_tReward", Field<&CombatField::m_tReward>},
        {"m_nCombatUseTime", Field<&CombatField::m_nCombatUseTime>},
        {"m_fCombatUseTime", Field<&CombatField::m_fCombatUseTime>},
        {"m_fCombatLogicTime", Field<&CombatField::m_fCombatLogicTime>},
        {"m_nCombatTime", Field<&CombatField::m_nCombatTime>},
        {"m_nCombatLogicTime", Field<&CombatField::m_nCombatLogicTime>},
        {"m_nShapeCount", Field<&CombatField::m_nShapeCount>},
        {"CheckValid", Method<&CombatField::CheckValid>},
        {"CheckBattleEnd", Method<&CombatField::CheckBattleEnd>},
        {"IsHaveTimeOut", Method<&CombatField::IsHaveTimeOut>},

        // Participants.
        {"m_tAtkArmy", Field<&CombatField::m_tAtkArmy>},
        {"m_tDefArmy", Field<&CombatField::m_tDefArmy>},
        {"m_tAtkTeam", Field<&CombatField::m_tAtkTeam>},
        {"m_tDefTeam", Field<&CombatField::m_tDefTeam>},
        {"GetTeam", Method<&CombatField::GetTeam>},
        {"GetTeamHero", Method<&CombatField::GetTeamHero>},

        // Control.
        {"Reset", Method<&CombatField::Reset>},
        {"PrepareCombat", Method<&CombatField::PrepareCombat>},
        {"StartCombat", Method<&CombatField::StartCombat, true>},
        {"ReStart", Method<&CombatField::ReStart>},
        {"BattleEnd", Method<&CombatField::BattleEnd>},
        {"m_nTimeScale", Field<&CombatField::m_nTimeScale>},
        {"SetTimeScale", Method<&CombatField::SetTimeScale>},
        {"Pause", Method<&CombatField::Pause>},
        {"Resume", Method<&CombatField::Resume>}};
    return &methods;
}

const script::Methods* CombatArmy::ScriptMethods() const {
    static const script::Methods methods{{"m_tTeamList", Field<&CombatArmy::m_tTeamList>},
                                         {"m_tCombatQueue", Field<&CombatArmy::m_tCombatQueue>},
                                         {"m_tDeadQueue", Field<&CombatArmy::m_tDeadQueue>},
                                         {"m_lastTeam", Field<&CombatArmy::m_lastTeam>},
                                         {"ReStart", Method<&CombatArmy::ReStart>},
                                         {"GetCombatTeam", Method<&CombatArmy::GetCombatTeam>},
                                         {"NextTeam", Method<&CombatArmy::NextTeam>},
                                         {"IsAllDead", Method<&CombatArmy::IsAllDead>},
                                         {"livingCount", Method<&CombatArmy::livingCount>},
                                         {"totalCount", Method<&CombatArmy::totalCount>},
                                         {"GetWinTimes", Method<&CombatArmy::GetWinTimes>}};
    return &methods;
}

const script::Methods* CombatTeam::ScriptMethods() const {
    static const script::Methods methods{{"info",
                                          {[](script::Object& self, script::Args) -> script::Results {
                                               return static_cast<CombatTeam&>(self).info->table;
                                           },
                                           true}},
                                         {"m_tHero", Field<&CombatTeam::m_tHero>},
                                         {"m_tSoldiers", Field<&CombatTeam::m_tSoldiers>},
                                         {"m_tWeapons", Field<&CombatTeam::m_tWeapons>},
                                         {"isOut", Field<&CombatTeam::isOut>},
                                         {"winTimes", Field<&CombatTeam::winTimes>},
                                         {"cbtArmyPos", Field<&CombatTeam::cbtArmyPos>}};
    return &methods;
}

}  // namespace battle
