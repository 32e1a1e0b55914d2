// The arena's fights, shown or computed without a scene.
#pragma once
#include "app/models/combat/modebattle.h"
#include "base/scheduler.h"

class ArenaBattle {
  public:
    static ArenaBattle& Instance();
    void battlePrepare(const TeamInfoList& opponents, std::vector<int64_t> buffs);
    void PumpCombatListener();
    void CombatSetAtkArmy(const TeamInfoList& teams, Kept<void(bool ok)> answer);
    void battleEnd() { Combats().field = nullptr; }

    bool isAuto =
        false;  // if true, fights are computed without being shown; stays set until the program ends

  private:
    void Start(const TeamInfoList& teams, bool unseen, const script::Function& answer);
    void FightWithoutScene();

    ModeBattle battle_;
    std::vector<int64_t> buffList_;
    base::Scheduler::Id backgroundTimer_ = 0;
};
inline ArenaBattle& ArenaFight() { return ArenaBattle::Instance(); }
