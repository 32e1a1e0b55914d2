// The tavern: who is on show, and whether a recruitment may be asked for.
#pragma once
#include "rules/economy/cost.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class TavernMgr final : public ManagerBase {
  public:
    enum Style : int { NormalDraw = 1, CrystalDraw = 2, PremiumDraw = 3 };
    static constexpr int64_t drawsADay = 10,
                             drawsToCritical =
                                 9;  // with crystal; premium ones before one that is always a hero

    script::Table GetExhibitionTmpl(int64_t slot) { return Config("tavern/exhibition").Sub(slot); }
    script::Table GetTavernLvTmpl(int64_t level);
    script::Table GetTavernPowerTmpl(int64_t level) { return Config("home/tavernpower").Sub(level); }
    bool HaveFreeTimes() { return false; }
    int64_t DrawsLeft() const;  // with crystal, today
    // Why so many can't be drawn now; "" when they can, for that price (none: free).
    std::string Refusal(int style, int amount, Cost& cost);
    bool CanPayCrystals();  // for one, today

    const script::Methods* ScriptMethods() const override;

  private:
    Cost PremiumPrice(const RecordPtr& tavern, int amount);  // type 0: none
};

inline TavernMgr& Tavern() { return GetManager<TavernMgr>(); }
