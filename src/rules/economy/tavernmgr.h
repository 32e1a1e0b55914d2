// The tavern: the heroes on display, and whether a recruitment is possible.
#pragma once
#include "config/names/city.h"
#include "config/names/heroes.h"
#include "record/names/goods.h"
#include "rules/economy/cost.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class TavernMgr final : public ManagerBase {
  public:
    enum Style : int { NormalDraw = 1, CrystalDraw = 2, PremiumDraw = 3 };
    // drawsADay limits crystal draws. drawsToCritical is the number of premium draws before one that always
    // gives a hero.
    static constexpr int64_t drawsADay = 10, drawsToCritical = 9;

    config::tavernpage GetExhibitionTmpl(int64_t slot);
    config::recruitlevel GetTavernLvTmpl(int64_t level);
    config::tavern GetTavernPowerTmpl(int64_t level);
    bool HaveFreeTimes() { return false; }
    int64_t CrystalDrawsLeft() const;  // crystal draws left today
    // Returns why the draws aren't possible, or "" and their price. A price with type 0 means free.
    std::string WhyNotDraw(int style, int amount, Cost& cost);
    bool CanAffordCrystalDraw();  // true if one crystal draw is possible and affordable today

    const script::Methods* ScriptMethods() const override;

  private:
    // Type 0: free.
    Cost PremiumDrawPrice(const PtrTo<record::tavern>& tavern, int amount);
};

inline TavernMgr& Tavern() { return GetManager<TavernMgr>(); }
