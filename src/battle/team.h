// One team of an army: a hero, its stacks, its siege weapons.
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
    // Sorts the soldier entries, so that stack i belongs to entry i. Without a log, lines are dropped.
    explicit CombatTeam(TeamInfoPtr teamInfo, std::shared_ptr<CombatLog> log = nullptr);
    ~CombatTeam() override;

    const TeamInfoPtr info;
    HeroPtr m_tHero;                      // may be none
    std::vector<SoldierPtr> m_tSoldiers;  // dead ones stay; summoned ones follow until the next round
    std::vector<WeaponPtr> m_tWeapons;

    bool isOut = false;  // lost its round
    int winTimes = 0;    // rounds that it survived
    int cbtArmyPos = 0;  // place in its army, from 1
    int summonTag = 0;

    double InfoCount() const;  // soldiers as the description has them
    bool AllDead() const;

    // A new round: every unit of both teams is reset, then each team is set up in turn.
    void Reset(CombatField& field, bool isDefend);
    void SetUp(const std::vector<int>& startSlots);  // wanted ones, by stack
    void StartFight();
    void ReStart();  // a new battle: counts as described, marks cleared

    CombatSoldier& AddSummoned(const SoldierInfo& soldierInfo, double count);

    // Stacks on the two start slots of the attacking side change places.
    void ChangeSoldierInitPos(int fromSlot, int toSlot, bool animated);

    const script::Methods* ScriptMethods() const override;
    bool ScriptHoldsWeakly() const override { return true; }
    std::string ScriptName() const override { return "team"; }

  private:
    void Join(BuffOwner& unit, int place);
    void PlaceStack(CombatSoldier& soldier, int wantedSlot);

    const std::shared_ptr<CombatLog> m_log;
    CombatField* m_field = nullptr;
    bool m_isDefend = false;
};
using TeamPtr = std::shared_ptr<CombatTeam>;

}  // namespace battle
