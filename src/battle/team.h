// One team of an army: a hero, soldier stacks and siege weapons.
#pragma once
#include <memory>
#include <vector>

#include "battle/hero.h"
#include "battle/log.h"
#include "battle/soldier.h"
#include "battle/teaminfo.h"
#include "battle/weapon.h"

namespace battle {

class CombatField;

class CombatTeam : public script::Object {
  public:
    // Sorts the soldier entries, so that stack i belongs to entry i. Without a log, log lines are discarded.
    explicit CombatTeam(TeamInfoPtr teamInfo, std::shared_ptr<CombatLog> log = nullptr);
    ~CombatTeam() override;

    const TeamInfoPtr info;
    HeroPtr m_tHero;  // may be null
    // All stacks of the current round. Dead stacks stay in the list. Summoned stacks are added at its end and
    // removed before the next round.
    std::vector<SoldierPtr> m_tSoldiers;
    std::vector<WeaponPtr> m_tWeapons;

    bool isOut = false;  // lost its latest round
    int winTimes = 0;  // rounds that it survived
    int cbtArmyPos = 0;  // position in its army, from 1
    int summonTag = 0;

    double InitialSoldierCount() const;  // number of soldiers in the description
    bool AllDead() const;

    // Starts a new round. Both teams are reset before SetUp is called for either.
    void Reset(CombatField& field, bool isDefend);
    void SetUp(const std::vector<int>& startSlots);  // wanted start slots, by stack; 0: any
    void StartFight();
    // Starts a new battle: restores the described soldier counts and clears isOut and winTimes.
    void ReStart();

    CombatSoldier& AddSummoned(const SoldierInfo& soldierInfo, double count);

    // Swaps the stacks on two start slots of the attacking side.
    void ChangeSoldierInitPos(int fromSlot, int toSlot, bool animated);

    const script::Methods* ScriptMethods() const override;
    bool IsHeldWeaklyByScripts() const override { return true; }
    std::string ScriptName() const override { return "team"; }

  private:
    void AssignToSide(BuffOwner& unit, int place);
    void PlaceStack(CombatSoldier& soldier, int wantedSlot);

    const std::shared_ptr<CombatLog> m_log;
    CombatField* m_field = nullptr;
    bool m_isDefend = false;
};
using TeamPtr = std::shared_ptr<CombatTeam>;

}  // namespace battle
