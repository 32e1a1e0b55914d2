// Fields, armies and teams of battles, made from TeamInfo tables (combatteammgr.h).
#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "battle/field.h"
#include "rules/army/fieldtables.h"
#include "rules/tables/config.h"

using FieldPtr = std::shared_ptr<battle::CombatField>;
using TeamInfoList = std::vector<script::Table>;

class BattleFields {
  public:
    static BattleFields& Instance();
    FieldPtr NewField(bool gatherLog, bool animate = true);
    battle::TeamPtr NewTeam(const script::Table& teamInfo, const battle::CombatField& field);
    battle::ArmyPtr NewArmy(const TeamInfoList& teams, const battle::CombatField& field);
    void SetMap(battle::CombatField& field, int mapId);  // stays without one when there is none

    // A recorded battle, ready to run.
    FieldPtr BuildFieldFromCamera(const script::Table& camera);
    void SetCamera(const FieldPtr& field, const script::Table& camera);
    script::Table BuildTeamInfo(const script::Table& stored, bool inPlace = false);  // ids become templates
    script::Table StoreTeamInfo(const script::Table& team);  // and templates ids, for a record

    // Monsters rise with the player's level.
    int PlayerLvMonsterHeroLv(int64_t teamTmplId, int64_t playerLevel);
    void ApplyPlayerLvMonster(script::Table teamInfo, int64_t teamTmplId, int64_t playerLevel);

    // What decides besides the numbers of soldiers.
    double GetPrivatebuildingSkillLevelSum(const script::Table& teamInfo);
    int GetInspireSkillCountSum(const script::Table& teamInfo);
    int GetSiegeBuffExist(const script::Table& teamInfo);

  private:
    script::Table MonsterRow(int64_t teamTmplId, int64_t playerLevel);
    const std::set<int64_t>& Ids(const char* list);

    std::shared_ptr<FieldTables> tables_ = std::make_shared<FieldTables>();
    std::map<std::string, std::set<int64_t>> ids_;
};
inline BattleFields& Battles() { return BattleFields::Instance(); }
