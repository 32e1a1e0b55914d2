// Raids between lords, their allies and countries.
#include "devserver/features/alliance.h"
#include "devserver/features/raids.h"
#include "devserver/features/yields.h"
#include "devserver/grow.h"
#include "devserver/servertest.h"
#include "message/alliance.h"
#include "message/raids.h"
#include "record/city.h"
#include "record/player.h"
#include "row/alliance.h"
#include "row/army.h"
#include "row/city.h"
#include "rules/army/teammgr.h"
#include "rules/social/alliancemanager.h"

namespace {

// The lords join the three countries in turn.
struct RaidsOfLords : ServerTest {
    dev::Server server;
    dev::Lord &castle = server.FindOrCreateLord("lord castle"), &ally = server.FindOrCreateLord("lord ally"),
              &first = server.FindOrCreateLord("lord first"),
              &compatriot = server.FindOrCreateLord("lord near"),
              &second = server.FindOrCreateLord("lord second");

    void SetUp() override {
        ServerTest::SetUp();
        server.realm.RunTransaction(castle, [&] {
            auto& alliance = castle.Add<record::guild>({.name = "Walls", .level = 3});
            for (dev::Lord* member : {&castle, &ally})
                dev::AddMember(*member, alliance, AllianceRank::Member);
        });
    }
    void Pass(int64_t seconds) {
        server.realm.timeOffset += seconds;
        server.realm.Advance();
    }
    std::string Raid(dev::Lord& raider) {
        server.realm.RunTransaction(raider, [&] { dev::AddRaidTarget(raider, castle); });
        const auto* target = dev::FindRaidTarget(raider, castle.playerId());
        if (!target) return "no target";
        return SendRequest(raider, request::Raid_Dispatch{.playerId = 0,
                                                          .targetId = target->id(),
                                                          .team1 = raider.FindOrThrow<record::team>().id(),
                                                          .team2 = 0,
                                                          .team3 = 0});
    }
};

}  // namespace

TEST_F(RaidsOfLords, AnAllyStaysUntilTheRaidIsOver) {
    ASSERT_EQ(Raid(first), "");
    Pass(60);
    ASSERT_EQ(Raid(second), "");
    const auto& team = ally.FindOrThrow<record::team>();
    const auto& invitation = *ally.All<record::guildraiddefinvite>().back();
    const int64_t call = invitation.id();
    EXPECT_FALSE(invitation.defPlayerTitle().empty()) << "the invitation names the title beside the player";
    EXPECT_EQ(ally.All<record::notice>().size(), 2) << "the call for help runs over every screen";
    const size_t news = castle.All<row::guildtalk>().size();
    ASSERT_EQ(SendRequest(
                  ally, request::Raid_AssistDefend{.playerId = 0, .teamId = team.id(), .invitationId = call}),
              "");
    EXPECT_GT(castle.All<row::guildtalk>().size(), news) << "the alliance's messages report the helper";
    Pass(250);
    EXPECT_FALSE(first.FindOne<record::raidarmy>());
    EXPECT_FALSE(IsIdle(team));
    Pass(60);
    EXPECT_FALSE(second.FindOne<record::raidarmy>());
    EXPECT_FALSE(ally.FindOne<record::notice>());
    EXPECT_TRUE(IsIdle(team));
}

TEST_F(RaidsOfLords, ATeamWithoutSoldiersCantRaidOrGuard) {
    const std::string refusal = "队伍没有士兵";
    first.DeleteAll<record::teamsoldier>();
    EXPECT_EQ(Raid(first), refusal);
    EXPECT_EQ(SendRequest(first,
                          request::Raid_SetDefenceTeam{
                              .playerId = 0, .pos = 1, .teamId = first.FindOrThrow<record::team>().id()}),
              refusal);
}

TEST_F(RaidsOfLords, ASpyReportsTheCurrentGuards) {
    const auto& team = castle.FindOrThrow<record::team>();
    ASSERT_EQ(SendRequest(castle, request::Raid_SetDefenceTeam{.playerId = 0, .pos = 1, .teamId = team.id()}),
              "");
    server.realm.RunTransaction(castle, [&] {
        castle.FindOrThrow<record::hero>({.dataId = team.heroId()}).Set({.level = 40});
        for (auto* stack : castle.All<record::teamsoldier>({.teamId = team.id()})) stack->Set({.level = 41});
    });
    server.realm.RunTransaction(first, [&] { dev::AddRaidTarget(first, castle); });
    const int64_t target = dev::FindRaidTarget(first, castle.playerId())->id();
    ASSERT_EQ(SendRequest(first, request::Raid_Investigate{.playerId = 0, .targetId = target}), "");
    EXPECT_EQ(first.FindOrThrow<row::dsArmyteam>().heroLevel(), 40);
    EXPECT_EQ(first.FindOrThrow<record::dsArmyteamsoldier>().level(), 41);
}

TEST_F(RaidsOfLords, AlliesAndCompatriotsAreNoTargets) {
    EXPECT_EQ(Raid(ally), "no target");
    EXPECT_EQ(Raid(compatriot), "no target");
    ASSERT_EQ(Raid(first), "");
    server.realm.RunTransaction(second, [&] { dev::AddRaidTarget(second, castle); });
    ASSERT_TRUE(dev::FindRaidTarget(second, castle.playerId()));
    server.realm.RunTransaction(
        second, [&] { dev::AddMember(second, *dev::AllianceOf(castle), AllianceRank::Member); });
    EXPECT_FALSE(dev::FindRaidTarget(second, castle.playerId()))
        << "a player who has become an ally is no target";
}

TEST_F(RaidsOfLords, EasyCastlesAreOfferedFirst) {
    server.realm.RunTransaction(castle, [&] {
        dev::RaiseToLevel(castle, 40);
        dev::RaiseTurret(castle, std::numeric_limits<double>::max());
        castle.FindOrThrow<record::player>().Set({.level = first.FindOrThrow<record::player>().level()});
    });
    const auto renewAfter = [&](int64_t raids) {
        server.realm.RunTransaction(first, [&] {
            dev::RaidStateOf(first).Set({.raids = raids});
            first.DeleteAll<record::raidtarget>();
        });
        return first.All<record::raidtarget>();
    };
    const std::vector<record::raidtarget*> castles = renewAfter(0);
    ASSERT_GT(castles.size(), 1);
    EXPECT_EQ(castles.back()->targetPlayerId(), castle.playerId());
    const std::vector<int64_t> best{first.FindOrThrow<record::team>().id()};
    EXPECT_TRUE(dev::WouldWinRaid(first, *castles.front(), best));
    EXPECT_FALSE(dev::WouldWinRaid(first, *castles.back(), best));

    EXPECT_NE(renewAfter(dev::learningRaids).back()->targetPlayerId(), castle.playerId())
        << "after the first raids, castles aren't ordered by how easy they are";
}

TEST_F(RaidsOfLords, ARaidOnADebtorReturns) {
    constexpr int64_t coin = 2, market = 121, turret = 130;
    server.realm.RunTransaction(castle, [&] {
        castle.FindOrThrow<record::player>().Set({.coin = 0});
        dev::UpdateYield(castle, coin).Set({.amount = -1'000'000, .ofLoans = -1'000'000});
        castle.FindOrThrow<record::homebuilding>({.tmplId = market})
            .Set({.refreshTime = castle.Now() - 7200});
        castle.DeleteAll<record::homebuilding>({.tmplId = turret});
    });
    ASSERT_EQ(Raid(first), "");
    Pass(301);
    EXPECT_FALSE(first.FindOne<record::raidarmy>());
    EXPECT_TRUE(IsIdle(first.FindOrThrow<record::team>()));
    EXPECT_GT(
        first.FindOrThrow<record::raidtarget>({.targetPlayerId = castle.playerId()}).targetPlayerWinTimes(),
        0);
}

TEST_F(RaidsOfLords, CallsForHelpEndWithTheRaid) {
    constexpr int leave = 1;
    ASSERT_EQ(Raid(first), "");
    ASSERT_EQ(SendRequest(castle, request::Guild_Member{.playerId = castle.playerId(), .operation = leave}),
              "");
    EXPECT_TRUE(ally.FindOne<record::guildraiddefinvite>());
    Pass(301);
    EXPECT_FALSE(ally.FindOne<record::guildraiddefinvite>());
}

TEST_F(RaidsOfLords, ProtectionCantBeEndedDuringTheTruce) {
    constexpr int64_t untilTruce = 12 * 3600;
    Pass(untilTruce - 1);
    ASSERT_EQ(SendRequest(first, request::Raid_SetProtect{.playerId = 0, .isOn = true}), "");
    Pass(2);
    EXPECT_NE(SendRequest(first, request::Raid_SetProtect{.playerId = 0, .isOn = false}), "");
    EXPECT_TRUE(dev::IsProtected(first));
}
