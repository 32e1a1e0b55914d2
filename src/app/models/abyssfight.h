// The battles of the abyss, and the state of its layer screen.
#pragma once
#include "app/models/combat/modebattle.h"
#include "config/names/arena.h"
#include "rules/war/abyssmgr.h"

class AbyssBattle {
  public:
    static AbyssBattle& Instance();
    void setCurrentAbyss(int64_t tier) { currentAbyssID_ = tier; }
    int64_t getCurrentAbyss() const { return currentAbyssID_; }
    int64_t getCurrentLayer() {
        return currentAbyssID_ ? Abyss().GetTier(currentAbyssID_).CurrentLayer() : 1;
    }
    void setAlreadyAnime(bool done) { alreadyAnime_ = done; }
    bool getAlreadyAnime() const { return alreadyAnime_; }

    void battlePrepare(TeamInfoList guards, const config::abysslayer& layer, int64_t tier);
    void PumpCombatListener();
    void CombatSetAtkArmy(const TeamInfoList& teams, Kept<void(bool ok)> answer);
    void battleEnd() { Combats().field = nullptr; }

  private:
    int64_t currentAbyssID_ = 0;  // 0: none selected yet
    bool alreadyAnime_ = false;   // the entrance of the heroes was shown
    ModeBattle battle_;
    int64_t battleTier_ = 0;
};
inline AbyssBattle& AbyssFight() { return AbyssBattle::Instance(); }
