// What scripts can use of battles.
#include "app/controls/scriptmodule.h"
#include "app/controls/scriptreply.h"
#include "app/models/combat/combatlogs.h"
#include "app/models/combat/combatmanager.h"
#include "base/log.h"
#include "battle/buff/magicnumber.h"
#include "script/script.h"

namespace {

// Reports about the current battle to the server.
template <auto report>
constexpr script::Member Reports = script::Method<[] {
    const FieldPtr field = Combats().field;
    if (!field || !field->m_reports) return printError("no combat field!!!!");
    (field->m_reports->*report)(*field);
}>;

const ScriptModule magicNumbers{"magicnumber", {{"GetNum", script::Method<&battle::GetNum>}}};

}  // namespace

const script::Methods* CombatManager::ScriptMethods() const {
    using script::Field;
    using script::Method;
    using script::Results;
    using script::Table;
    using script::Value;
    static const script::Methods methods{
        {"field", Field<&CombatManager::field>},
        {"waitStartField", Field<&CombatManager::waitStartField>},
        {"callback", script::Variable<&CombatManager::callback>},

        // Fights that the server sets up.
        {"DoStartCombat",
         Method<[](int tag, const std::vector<Value>& values, const script::Function& reply) {
             if (!reply)
                 return Combats().DoStartCombat(values.empty() ? 0 : values[0].Int(),
                                                MessageDelegate::BuildMessage(tag, values));
             if (!Combats().waitStartField)
                 MsgDelegate.SendSimpleWaitingMsg(tag, values, true, MakeScriptReply(reply));
         }>},
        {"PumpCombatListener", Method<&CombatManager::PumpCombatListener>},
        {"CombatSetAtkArmy", script::Calling<Method<&CombatManager::CombatSetAtkArmy>, 1>},
        {"RoundStart", Reports<&battle::BattleReports::RoundStart>},
        {"CombatEnd", Reports<&battle::BattleReports::CombatEnd>},
        {"BattleEnd", Method<[](const Kept<void()>& done) { Combats().BattleEnd(done); }>},
        {"CheckRoundResult", Method<[] {}>},  // the server's results are compared as they arrive
        {"CombatResult", Method<[] { Combats().CombatResult(Combats().field); }>},

        // Recorded fights.
        {"BuildTeamInfo", Method<&BattleFields::BuildTeamInfo>},
        {"BuildFieldFromCamera", Method<&CombatManager::BuildFieldFromCamera>},
        {"PlayCombatCamera",  // scripts set `callback` before or after the call
         Method<[](const Table& camera) { return Combats().PlayCombatCamera(camera, Combats().callback); }>},
        {"PopWatchCombat", Method<[](int64_t city, int64_t atkTeam, int64_t defTeam) {
             return Combats().PopWatchCombat(city, atkTeam, defTeam);
         }>},
        {"CheckCombatLog", Method<&CombatManager::CheckCombatLog>},
        {"CheckCombatLogs",  // the numbers of lines, then the lines
         script::Calling<Method<[](int, int, const LogLines& server, const LogLines& client,
                                   const std::function<void(const std::string&)>& output) {
                             CheckCombatLogs(server, client, output);
                         }>,
                         4>},
        {"InitTemplate", Method<[](const Table& tmpl) { script::CompileFormulas(tmpl, "template"); }>},

        // The strength of a side.
        {"PlayerLvMonsterHeroLv", Method<&BattleFields::PlayerLvMonsterHeroLv>},
        {"ApplyPlayerLvMonster", Method<&BattleFields::ApplyPlayerLvMonster>},
        {"GetPrivatebuildingSkillLevelSum", Method<&BattleFields::GetPrivatebuildingSkillLevelSum>},
        {"GetInspireSkillCountSum", Method<&BattleFields::GetInspireSkillCountSum>},
        {"GetSiegeBuffExist", Method<&BattleFields::GetSiegeBuffExist>},

        // Data for the hints after a lost fight.
        {"CacheBattleTeam", Method<&CombatManager::CacheBattleTeam>},
        {"GetCachedBattleTeam", Method<[]() -> Results {
             const auto& [own, enemies] = Combats().GetCachedBattleTeam();
             return {own, enemies};
         }>},
        {"CacheBattleBuilding", Method<&CombatManager::CacheBattleBuilding>},
        {"GetCachedBattleBuilding", Method<&CombatManager::GetCachedBattleBuilding>}};
    return &methods;
}
