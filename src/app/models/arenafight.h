// The arena's fights, shown or unseen.
#pragma once
#include "app/models/combat/modebattle.h"
#include "base/scheduler.h"

class ArenaBattle {
  public:
    static ArenaBattle& Instance();
    void battlePrepare(const TeamInfoList& opponents, std::vector<int64_t> buffs);
    void PumpCombatListener();
    void CombatSetAtkArmy(const TeamInfoList& teams, std::function<void(bool ok)> answer);
    void battleEnd() { Combats().field = nullptr; }

    bool isAuto = false;  // fights run unseen, for the rest of the program's run

  private:
    void Start(const TeamInfoList& teams, bool unseen, const script::Function& answer);
    void RunUnseen();

    ModeBattle battle_;
    std::vector<int64_t> buffList_;
    base::Scheduler::Id unseen_ = 0;
};
inline ArenaBattle& ArenaFight() { return ArenaBattle::Instance(); }
