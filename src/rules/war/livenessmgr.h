// The player's activity score in the country war, the chests that it earns, the country's daily bonus and the
// season's events. The server owns all of them.
#pragma once
#include <map>
#include <vector>

#include "rules/records/records.h"
#include "rules/tables/config.h"

// The season's events, as their table names them (`acType`).
enum ACT_TYPE : int64_t {
    ACT_TYPE_MONSTER = 1,
    ACT_TYPE_Holy = 2,
    ACT_TYPE_XunLuoJun = 3,
    ACT_TYPE_CampaignFight = 4,
    ACT_TYPE_CityJewel = 5,
};

class LivenessMgr final : public ManagerBase {
  public:
    struct Liveness {
        int64_t value, ceiling;
        operator script::Results() const { return {value, ceiling}; }
    };
    Liveness GetLivenessValue();
    const std::vector<script::Table>& GetLivenessTmpls();  // tiers: `liveValue`, `bonusId`, `bonusAmt`

    // Chests, by kind from 1.
    script::Table ChestKinds() { return Config("liveness/livebonus"); }
    script::Table GetLiveBonusTmpls(int64_t kind) { return ChestKinds().Sub(kind); }
    script::Table GetLiveBonusDropList(int64_t dropId);
    script::Table ChestContent(int64_t kind);  // a list of drops, for the player's world level
    int64_t ChestsToOpen(int64_t kind);
    bool HasChest();

    // The bonus for a country's force.
    const std::vector<script::Table>& ForceBonusTmpls();  // highest force first
    script::Table GetForceBonusDropTmpl(int64_t force);  // none below the lowest
    int64_t GetForceBonusTime();  // the latest one reached
    int64_t GetForceNextBonusTime();
    struct ForceBonus {
        int64_t force;  // that it is sized by
        script::Table tmpl;
    };
    std::optional<ForceBonus> OpenForceBonus();  // what the player may take now

    // Events of the season.
    std::vector<script::Table> GetLiveActivityList();
    script::Table GetLiveActivityTmpls(int64_t row);
    script::Table GetLiveActivityTmplByActype(int64_t type);
    static script::Table Season();  // none: no war runs

    const script::Methods* ScriptMethods() const override;

  private:
    std::map<int64_t, int64_t> EarnedChests();

    std::vector<script::Table> tiers_, forceTiers_;
    std::map<int64_t, script::Table> contents_;
};

inline LivenessMgr& TheLiveness() { return GetManager<LivenessMgr>(); }
