// Raids between lords, their allies and countries.
#include "devserver/features/alliance.h"
#include "devserver/features/raids.h"
#include "devserver/features/yields.h"
#include "devserver/grow.h"
#include "devserver/servertest.h"
#include "native/tags/lands.h"
#include "native/tags/people.h"
#include "rules/army/teammgr.h"
#include "rules/social/alliancemanager.h"

namespace {

// The lords join the three countries in turn.
struct RaidsOfLords : ServerTest {
    dev::Server server;
    dev::Lord &castle = server.LordOf("lord castle"), &ally = server.LordOf("lord ally"),
              &first = server.LordOf("lord first"), &compatriot = server.LordOf("lord near"),
              &second = server.LordOf("lord second");

    void SetUp() override {
        ServerTest::SetUp();
        server.realm.Do(castle, [&] {
            dev::Row& alliance = castle.Add("guild", {{"name", "Walls"}, {"level", 3}});
            for (dev::Lord* member : {&castle, &ally})
                dev::AddMember(*member, alliance, AllianceRank::Member);
        });
    }
    void Pass(int64_t seconds) {
        server.realm.timeOffset += seconds;
        server.realm.Advance();
    }
    std::string Raid(dev::Lord& raider) {
        server.realm.Do(raider, [&] { dev::AddRaidTarget(raider, castle); });
        const dev::Row* target = dev::TargetOf(raider, castle.playerId());
        if (!target) return "no target";
        return Ask(raider, MSG_TAG::Raid_Dispatch, 0, target->id(), raider.Must("team").id(), 0, 0);
    }
};

}  // namespace

TEST_F(RaidsOfLords, AnAllyStaysUntilTheRaidIsOver) {
    ASSERT_EQ(Raid(first), "");
    Pass(60);
    ASSERT_EQ(Raid(second), "");
    const dev::Row& team = ally.Must("team");
    const dev::Row& invitation = *ally.All("guildraiddefinvite").back();
    const int64_t call = invitation.id();
    EXPECT_FALSE(invitation.Text("defPlayerTitle").empty())
        << "the invitation names the title beside the player";
    EXPECT_EQ(ally.All("notice").size(), 2) << "the call for help runs over every screen";
    const size_t news = castle.All("guildtalk").size();
    ASSERT_EQ(Ask(ally, MSG_TAG::Raid_AssistDefend, 0, team.id(), call), "");
    EXPECT_GT(castle.All("guildtalk").size(), news) << "the alliance's messages report the helper";
    Pass(250);
    EXPECT_FALSE(first.One("raidarmy"));
    EXPECT_FALSE(IsIdle(team));
    Pass(60);
    EXPECT_FALSE(second.One("raidarmy"));
    EXPECT_FALSE(ally.One("notice"));
    EXPECT_TRUE(IsIdle(team));
}

TEST_F(RaidsOfLords, ATeamWithoutSoldiersCantRaidOrGuard) {
    const std::string refusal = "队伍没有士兵";
    first.DeleteAll("teamsoldier");
    EXPECT_EQ(Raid(first), refusal);
    EXPECT_EQ(Ask(first, MSG_TAG::Raid_SetDefenceTeam, 0, 1, first.Must("team").id()), refusal);
}

TEST_F(RaidsOfLords, ASpyReportsTheCurrentGuards) {
    const dev::Row& team = castle.Must("team");
    ASSERT_EQ(Ask(castle, MSG_TAG::Raid_SetDefenceTeam, 0, 1, team.id()), "");
    server.realm.Do(castle, [&] {
        castle.Must("hero", {{"dataId", team.Int("heroId")}}).Set("level", 40);
        for (dev::Row* stack : castle.All("teamsoldier", {{"teamId", team.id()}})) stack->Set("level", 41);
    });
    server.realm.Do(first, [&] { dev::AddRaidTarget(first, castle); });
    const int64_t target = dev::TargetOf(first, castle.playerId())->id();
    ASSERT_EQ(Ask(first, MSG_TAG::Raid_Investigate, 0, target), "");
    EXPECT_EQ(first.Must("dsArmyteam").Int("heroLevel"), 40);
    EXPECT_EQ(first.Must("dsArmyteamsoldier").Int("level"), 41);
}

TEST_F(RaidsOfLords, AlliesAndCompatriotsAreNoTargets) {
    EXPECT_EQ(Raid(ally), "no target");
    EXPECT_EQ(Raid(compatriot), "no target");
    ASSERT_EQ(Raid(first), "");
    server.realm.Do(second, [&] { dev::AddRaidTarget(second, castle); });
    ASSERT_TRUE(dev::TargetOf(second, castle.playerId()));
    server.realm.Do(second, [&] { dev::AddMember(second, *dev::AllianceOf(castle), AllianceRank::Member); });
    EXPECT_FALSE(dev::TargetOf(second, castle.playerId())) << "a player who has become an ally is no target";
}

TEST_F(RaidsOfLords, EasyCastlesAreOfferedFirst) {
    server.realm.Do(castle, [&] {
        dev::Grow(castle, 40);
        dev::RaiseTurret(castle, std::numeric_limits<double>::max());
        castle.Must("player").Set("level", first.Must("player").Int("level"));
    });
    const auto renewAfter = [&](int64_t raids) {
        server.realm.Do(first, [&] {
            dev::RaidStateOf(first).Set("raids", raids);
            first.DeleteAll("raidtarget");
        });
        return first.All("raidtarget");
    };
    const std::vector<dev::Row*> castles = renewAfter(0);
    ASSERT_GT(castles.size(), 1);
    EXPECT_EQ(castles.back()->Int("targetPlayerId"), castle.playerId());
    const std::vector<int64_t> best{first.Must("team").id()};
    EXPECT_TRUE(dev::WouldWin(first, *castles.front(), best));
    EXPECT_FALSE(dev::WouldWin(first, *castles.back(), best));

    EXPECT_NE(renewAfter(dev::learningRaids).back()->Int("targetPlayerId"), castle.playerId())
        << "after the first raids, castles aren't ordered by how easy they are";
}

TEST_F(RaidsOfLords, ARaidOnADebtorReturns) {
    constexpr int64_t coin = 2, market = 121, turret = 130;
    server.realm.Do(castle, [&] {
        castle.Must("player").Set("coin", 0);
        for (const char* field : {"amount", "ofLoans"}) dev::UpdateYield(castle, coin).Set(field, -1'000'000);
        castle.Must("homebuilding", {{"tmplId", market}}).Set("refreshTime", castle.Now() - 7200);
        castle.DeleteAll("homebuilding", {{"tmplId", turret}});
    });
    ASSERT_EQ(Raid(first), "");
    Pass(301);
    EXPECT_FALSE(first.One("raidarmy"));
    EXPECT_TRUE(IsIdle(first.Must("team")));
    EXPECT_GT(first.Must("raidtarget", {{"targetPlayerId", castle.playerId()}}).Int("targetPlayerWinTimes"),
              0);
}

TEST_F(RaidsOfLords, CallsForHelpEndWithTheRaid) {
    constexpr int leave = 1;
    ASSERT_EQ(Raid(first), "");
    ASSERT_EQ(Ask(castle, MSG_TAG::Guild_Member, castle.playerId(), leave), "");
    EXPECT_TRUE(ally.One("guildraiddefinvite"));
    Pass(301);
    EXPECT_FALSE(ally.One("guildraiddefinvite"));
}

TEST_F(RaidsOfLords, ProtectionCantBeEndedDuringTheTruce) {
    constexpr int64_t on = 1, off = 0, untilTruce = 12 * 3600;
    Pass(untilTruce - 1);
    ASSERT_EQ(Ask(first, MSG_TAG::Raid_SetProtect, 0, on), "");
    Pass(2);
    EXPECT_NE(Ask(first, MSG_TAG::Raid_SetProtect, 0, off), "");
    EXPECT_TRUE(dev::IsProtected(first));
}
