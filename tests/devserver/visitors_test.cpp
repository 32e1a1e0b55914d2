// Demo accounts begin in the middle of the game and can continue from there.
#include "config/lands.h"
#include "devserver/grow.h"
#include "devserver/features/combat.h"
#include "devserver/features/fights.h"
#include "devserver/servertest.h"
#include "record/army.h"
#include "record/guide.h"
#include "record/world.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/tables/config.h"
#include "rules/world/buildingmanager.h"

namespace {

struct DemoAccounts : ServerTest {
    static double Power(const script::Table& team) {
        return team ? Soldiers().GetTeamInfoFightPower(team) : 0;
    }
    static double Best(dev::Lord& lord) {
        double best = 0;
        for (const auto* team : lord.All<record::team>())
            best = std::max(best, Power(CombatTeams().GetTeamInfoByData(team->id())));
        return best;
    }
    // Returns the power of the first team that guards the weakest outpost open to the lord.
    static double WeakestGuards(dev::Lord& lord) {
        double weakest = std::numeric_limits<double>::max();
        for (const auto* place : lord.All<record::building>()) {
            const auto row = Config<config::landplace>(place->tmplId());
            if (row.buildingtype() != "outpost" || place->status() & BUILDING_STATUS::OCCUPIED) continue;
            const auto guards = dev::FightAgainstGuards(row, row.monsterId()).teams;
            weakest = std::min(weakest, Power(CombatTeams().GetTeamInfoByTmpl(guards.front())));
        }
        return weakest;
    }
};

}  // namespace

TEST_F(DemoAccounts, CanWinTheirNextFightWithSomeEffort) {
    dev::Server server;
    for (const char* account : {"lord", "lord15", "lord20", "lord30", "lord45", "lord60", "lord99"}) {
        dev::Lord& lord = server.FindOrCreateLord(account);
        ScopedRecordSource scope(lord);
        const double odds = Best(lord) / WeakestGuards(lord);
        EXPECT_GT(odds, 0.8) << account;
        EXPECT_LT(odds, 4) << account;
    }
}

// A lord who is sent to the war keeps the current task, so that authors of tasks can look at a late one.
TEST_F(DemoAccounts, KeepALateTask) {
    constexpr int64_t late = 50208;
    dev::Server server;
    dev::Lord& lord = server.FindOrCreateLord("new late");
    lord.FindOrThrow<record::task>().Set({.tmplId = late});
    server.realm.RunTransaction(lord, [&] { dev::GoToWar(lord, 30, 1); });
    EXPECT_TRUE(lord.FindOne<record::task>({.tmplId = late}));
}
