// The player's season: the progress towards the next war level, the rewards on the way, and the promotion.
#pragma once
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "packages/mvc/viewbase.h"
#include "rules/war/seasonscore.h"

class SeasonBlock {
  public:
    explicit SeasonBlock(ViewBase& profile) : profile_(profile) {}
    void Start();  // call this when the profile's members are bound

  private:
    struct Reward : Scope {
        Maybe<engine::Button> btReward{*this, "btReward"};  // the end of the bar has no button
        Member<engine::Text> lbScore{*this, "lbScore"};
    };
    void Refresh();
    void ShowRewards(const SeasonScore& season);
    void ShowTarget(const SeasonScore& season, int slot, int64_t score);

    ViewBase& profile_;
    Member<engine::Node> lySeason_{profile_, "lySeason"}, lyPromotion_{profile_, "lyPromotion"};
    Member<engine::Text> lbSeason_{profile_, "lbSeason"}, lbSeasonScore_{profile_, "lbSeasonScore"},
        lbScore_{profile_, "lbScore"}, lbTarget_{profile_, "lbTarget"}, lbWaiting_{profile_, "lbWaiting"};
    Member<engine::LoadingBar> barSeason_{profile_, "barSeason"};
    Member<engine::Button> btSeasonHint_{profile_, "btSeasonHint"}, btPromote_{profile_, "btPromote"};
    Members<Reward> reward_{profile_, "reward"};
    Members<engine::Node> imgTarget_{profile_, "imgTarget"};
};
