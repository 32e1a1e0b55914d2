#include "app/controls/messagedelegate.h"
#include "app/models/facebookmgr.h"
#include "app/models/leveloffers.h"
#include "devserver/economy.h"
#include "native/tags/goods.h"
#include "record/activity.h"
#include "record/player.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/playermgr.h"
#include "rules/records/playerdatamgr.h"
#include "support/onlinegame.h"

namespace {

struct Players : OnlineGame {
    PlayerMgr& players = GetManager<PlayerMgr>();
};

}  // namespace

TEST_F(Players, NewLevelsPrepareOffers) {
    PopCardView(5, 9);
    EXPECT_EQ(PendingOffer(), LevelOffer::None);
    PopCardView(9, 10);
    EXPECT_EQ(PendingOffer(), LevelOffer::GrowPlan);
    PopCardView(4, 6);
    EXPECT_EQ(PendingOffer(), LevelOffer::MonthlyCard);
    PopCardView(6, 7);
    EXPECT_EQ(PendingOffer(), LevelOffer::MonthlyCard);  // the offer waits until a map is shown

    int64_t card = Activities().payments.MonthCards().front().id();
    World().Add<record::paydailyreward>({.tmplId = card, .endTime = server.FirstLord()->Now() + 1000});
    SyncWorld();
    PopActivityTypeView();
    EXPECT_EQ(PendingOffer(), LevelOffer::None) << "no offer for a card that the player has bought meanwhile";
    PopCardView(4, 12);
    EXPECT_EQ(PendingOffer(), LevelOffer::GrowPlan);
    DispatchPlayerDataChangeImmediately("playerReset");
    EXPECT_EQ(PendingOffer(), LevelOffer::None)
        << "a level of the last player arms no offer for the next one";
}

TEST_F(Players, LevelsNeedEverMoreExperience) {
    ASSERT_GT(players.MaxLevel(), 28);  // the great hall's highest level requires it
    for (int level = 1; level < players.MaxLevel(); ++level)
        EXPECT_LT(players.GetLevelMaxExp(level).Int(), players.GetLevelMaxExp(level + 1).Int()) << level;
    EXPECT_TRUE(players.GetLevelMaxExp(players.MaxLevel() + 1).IsNil());
}

TEST_F(Players, ExperienceRaisesTheLevel) {
    auto& player = World().FindOrThrow<record::player>();
    int64_t next = players.GetLevelMaxExp(12).Int(), after = players.GetLevelMaxExp(13).Int();
    player.Set({.exp = 0});
    dev::GainPlayerExp(*server.FirstLord(), next - 1);
    EXPECT_EQ(player.level(), 12);
    dev::GainPlayerExp(*server.FirstLord(), 1 + after + 5);
    EXPECT_EQ(player.level(), 14);
    EXPECT_EQ(player.exp(), 5);
    SyncWorld();
    EXPECT_EQ(OneRecord<record::player>()->level(), 14);
}

TEST_F(Players, ALikeIsRewardedOnceAndAShareOnceADay) {
    auto& social = GetManager<FacebookManager>();
    auto claims = [&] { return server.requests[MSG_TAG::Activity_FaceBookReward]; };
    auto claim = [&](int type) {
        int before = claims();
        social.GetReward(type);
        RunUntil([&] { return claims() > before; }, 0.2);
        RunUntil([] { return !MsgDelegate.IsWaiting(MSG_TAG::Activity_FaceBookReward); }, 1);
        return claims() > before;
    };
    EXPECT_TRUE(claim(FacebookManager::LIKE));
    EXPECT_FALSE(claim(FacebookManager::LIKE));
    EXPECT_TRUE(claim(FacebookManager::SHARE));
    EXPECT_FALSE(claim(FacebookManager::SHARE));
    World().FindOrThrow<record::facebookreward>().Set({.refreshTime = server.FirstLord()->Now() - 86400});
    SyncWorld();
    EXPECT_TRUE(claim(FacebookManager::SHARE));
    EXPECT_FALSE(claim(FacebookManager::LIKE));
    EXPECT_FALSE(claim(9));
}
