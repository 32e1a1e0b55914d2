// A week of the arena: the choice of opponents and Monday's rewards.
#include "devserver/features/arena.h"
#include "devserver/features/combat.h"
#include "devserver/servertest.h"
#include "message/modes.h"
#include "record/army.h"
#include "record/mail.h"
#include "row/modes.h"

namespace {

using namespace dev;

struct ArenaWeek : ServerTest {
    Server server;
    static size_t CountMails(Lord& lord, const char* name) {
        return lord.All<record::mail>({.name = name}).size();
    }
};

}  // namespace

TEST_F(ArenaWeek, MeetsEveryOpponentOnceAndPaysOnMonday) {
    server.realm.Advance();
    Lord &first = server.FindOrCreateLord("lord first"), &second = server.FindOrCreateLord("lord second"),
         &idle = server.FindOrCreateLord("lord idle");
    row::lsarenaplayer& own = ArenaRow(first);
    EXPECT_EQ(own.refreshTime(), noon - 12 * 3600 + 5 * 86400)
        << "a run that begins on Wednesday ends on Monday";
    ArenaRow(second).Set({.score = 1150});
    ArenaRow(idle).Set({.score = 1400});
    server.realm.RunTransaction(first, [&] {
        for (int fight = 0; fight < 3; ++fight) FindOpponent(first);
    });
    EXPECT_EQ(own.opponentTeamTag(),
              std::to_string(second.playerId()) + "," + std::to_string(idle.playerId()) + ",0")
        << "nobody is left after two opponents";

    const auto rise = [&](Lord& lord, int64_t score) {
        server.realm.RunTransaction(lord, [&] {
            ArenaRow(lord).Set({.score = score});
            RewardNewScoreGroup(lord);
        });
    };
    own.Set({.scoreGrpId = 1, .winTimes = 7});
    for (int64_t score : {1190, 1210, 1190, 1220}) rise(first, score);
    EXPECT_EQ(CountMails(first, "竞技场晋级奖励"), 1u) << "a promotion is rewarded once in each group";
    const int64_t buff = own.arenaBuffId();
    clock.Advance(5 * 86400);
    server.realm.Advance();
    EXPECT_EQ(CountMails(first, "竞技场排名奖励") + CountMails(first, "竞技场段位奖励"), 2u);
    EXPECT_EQ(CountMails(idle, "竞技场排名奖励") + CountMails(idle, "竞技场段位奖励"), 0u)
        << "a player who didn't fight gets no reward";
    EXPECT_NE(own.arenaBuffId(), buff);
    EXPECT_EQ(own.refreshTime(), noon - 12 * 3600 + 12 * 86400);
}

TEST_F(ArenaWeek, AnAbandonedFightDoesntCountInTheNextRun) {
    Lord& lord = server.FindOrCreateLord("lord30");
    ASSERT_EQ(SendRequest(lord, request::Arena_FightBegan()), "");
    request::Arena_FightStart fight{.teamIds = {}, .buffs = {}};
    for (const auto* team : lord.All<record::team>()) fight.teamIds.push_back(team->id());
    ASSERT_EQ(SendRequest(lord, fight), "");
    ASSERT_EQ(SendRequest(lord, request::Arena_FightEnd()), "");
    StartFight(lord, {.teams = {1}});  // a fight outside the arena
    EXPECT_EQ(ArenaRow(lord).fightResult(), 0) << "the next run begins without a defeat";
}
