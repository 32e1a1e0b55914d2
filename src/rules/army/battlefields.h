// Creates the fields, armies and teams of battles from TeamInfo tables (combatteammgr.h).
#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "battle/field.h"
#include "config/names/fights.h"
#include "rules/army/fieldtables.h"
#include "rules/tables/config.h"

using FieldPtr = std::shared_ptr<battle::CombatField>;
using TeamInfoList = std::vector<script::Table>;

class BattleFields {
  public:
    static BattleFields& Instance();
    // Uses the templates of the game's managers, unless the setup has others.
    FieldPtr NewField(battle::FightSetup setup);
    std::vector<battle::TeamInfoPtr> Read(const TeamInfoList& teams);
    battle::FightSetup ReadCamera(const script::Table& camera);  // the setup of a recorded battle
    // Replaces template ids by the templates.
    script::Table BuildTeamInfo(const script::Table& stored, bool inPlace = false);
    script::Table TeamInfoForSaving(
        const script::Table& team);  // replaces templates by their ids, for saving

    // The levels and numbers of some monster teams depend on the player's level. The first function returns
    // the level of such a team's hero. The second one changes a TeamInfo to the values for this player level.
    int PlayerLvMonsterHeroLv(int64_t teamTmplId, int64_t playerLevel);
    void ApplyPlayerLvMonster(script::Table teamInfo, int64_t teamTmplId, int64_t playerLevel);

    // Values that GetForceScores() compares in addition to soldiers and hero.
    double GetPrivatebuildingSkillLevelSum(const script::Table& teamInfo);
    int GetInspireSkillCountSum(const script::Table& teamInfo);
    int GetSiegeBuffExist(const script::Table& teamInfo);

  private:
    config::guardlevel MonsterRowAtLevel(int64_t teamTmplId, int64_t playerLevel);
    const std::set<int64_t>& IdsInTable(const char* list);

    std::shared_ptr<FieldTables> tables_ = std::make_shared<FieldTables>();
    std::map<std::string, std::set<int64_t>> ids_;
};
inline BattleFields& Battles() { return BattleFields::Instance(); }
