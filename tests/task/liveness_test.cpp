// Tests the chests for activity points, and the country's bonus.
#include "record/country.h"
#include "record/modes.h"
#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/war/livenessmgr.h"
#include "support/onlinegame.h"

namespace {
struct LivenessModel : OnlineGame {
    record::liveness& Score(int64_t value) {
        auto& score = World().FindOrThrow<record::liveness>();
        score.Set({.liveValue = value});
        return score;
    }
};
}  // namespace

TEST_F(LivenessModel, TheScoreEarnsChestsThatAreOpenedOnce) {
    LivenessMgr& live = TheLiveness();
    EXPECT_EQ(live.GetLivenessValue().value, 0);
    EXPECT_EQ(live.GetLivenessValue().ceiling, 800);
    EXPECT_FALSE(live.HasChestToOpen());
    auto& score = Score(250);  // reaches two tiers, which give 1 + 2 chests of the first kind
    World().Add<record::livenessBonus>({.livenessId = score.id(), .tmplId = 1, .takenAmt = 1});
    SyncWorld();
    EXPECT_EQ(live.ChestsToOpen(1), 2);
    EXPECT_EQ(live.ChestsToOpen(2), 0);
    EXPECT_TRUE(live.HasChestToOpen());
    score.Set({.guideLiveValue = 5000, .worldLv = 60});
    SyncWorld();
    EXPECT_EQ(live.GetLivenessValue().value, 800);
    EXPECT_EQ(live.ChestsToOpen(2), 3);
    EXPECT_EQ(live.ChestContent(1)[1].AsTable().Int("amount"), 2000);
}

TEST_F(LivenessModel, TheCountrysBonusOpensAgainAtEachBonusTime) {
    LivenessMgr& live = TheLiveness();
    int64_t time = live.GetForceBonusTime();
    EXPECT_LE(time, ServerTime());
    EXPECT_EQ(live.GetForceNextBonusTime(), time + 86400);
    LeaveWar();
    EXPECT_FALSE(live.ClaimableForceBonus());
    auto& member = World().Add<record::warjoiner>(
        {.bonusForceTakedTime = time, .warPlayerId = PlayerId(), .countryId = 2});
    auto& country = World().Add<record::warcountry>(
        {.force = 179, .bonusForce = 500, .bonusForceRefreshTime = time + 1, .countryId = 2});
    SyncWorld();
    ASSERT_TRUE(live.ClaimableForceBonus());
    EXPECT_EQ(live.ClaimableForceBonus()->tmpl.Int("force"), 400);
    member.Set({.bonusForceTakedTime = time + 2});
    SyncWorld();
    EXPECT_FALSE(live.ClaimableForceBonus());
    country.Set({.bonusForceRefreshTime =
                     time - 1});  // the last refresh is before the bonus time, so the current force counts
    SyncWorld();
    ASSERT_TRUE(live.ClaimableForceBonus());
    EXPECT_EQ(live.ClaimableForceBonus()->tmpl.Int("force"), 0);
}
