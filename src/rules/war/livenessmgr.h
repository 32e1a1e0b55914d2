// The player's activity score in the country war, the chests for it, the country's daily bonus and the events
// of the season. All of them are managed by the server.
#pragma once
#include <map>
#include <vector>

#include "config/liveness.h"
#include "config/names/country.h"
#include "config/names/season.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

// Types of the season's events: `acType` in their table.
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
    const std::vector<config::activitytier>& GetLivenessTmpls();

    // Chests. `kind` starts at 1.
    ConfigTable<config::activitychest> ChestKinds() { return Config<config::activitychest>(); }
    config::activitychest GetLiveBonusTmpls(int64_t kind) { return ChestKinds().Sub(kind); }
    config::activitychestcontent GetLiveBonusDropList(int64_t dropId);
    script::Table ChestContent(int64_t kind);  // list of drops for the player's world level
    int64_t ChestsToOpen(int64_t kind);
    bool HasChestToOpen();

    // The bonus for the country's force.
    const std::vector<config::countrybonus>& ForceBonusTmpls();  // highest force first
    config::countrybonus GetForceBonusDropTmpl(int64_t force);  // null below the lowest tier
    int64_t GetForceBonusTime();  // time of the latest bonus
    int64_t GetForceNextBonusTime();
    struct ForceBonus {
        int64_t force;  // the force that determines the bonus
        script::Table tmpl;
    };
    std::optional<ForceBonus> ClaimableForceBonus();  // the bonus that the player can take now

    // Events of the season.
    std::vector<config::eventcard> GetLiveActivityList();
    config::eventcard GetLiveActivityTmpls(int64_t row);
    config::eventcard GetLiveActivityTmplByActype(int64_t type);
    static config::season Season();  // null if there is no war

    const script::Methods* ScriptMethods() const override;

  private:
    std::map<int64_t, int64_t> EarnedChests();

    std::vector<config::activitytier> tiers_;
    std::vector<config::countrybonus> forceTiers_;
    std::map<int64_t, config::activitychestcontent> contents_;
};

inline LivenessMgr& TheLiveness() { return GetManager<LivenessMgr>(); }
