// Everything that the main bars query every second, for a player who has played for a long time.
#include <benchmark/benchmark.h>

#include "base/log.h"
#include "record/army.h"
#include "record/city.h"
#include "record/goods.h"
#include "record/player.h"
#include "tests/support/playerrecords.h"
#include "native/network.h"
#include "rules/army/barrackmgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/hero/heromanager.h"
#include "rules/records/playerdatamgr.h"

namespace {

// A player who owns a lot but has little coin. So each red dot has to check all of it before it knows its
// state.
struct Player {
    PlayerRecords world;

    Player() {
        base::SetPrintFunc([](const std::string&) {});
        world.Add<record::player>({.level = 60, .trainer = 2});
        constexpr int heroes[] = {111, 211, 221, 311, 312, 411, 421, 451, 513, 514, 521, 611};
        for (int i = 0; i < 100; ++i) {
            int64_t hero =
                world.Add<record::hero>({.tmplId = heroes[i % 12], .level = 10 + i % 50, .star = i % 3}).id();
            for (int pos = 1; pos <= 4; ++pos)
                world.Add<record::heroskill>(
                    {.heroId = hero, .pos = pos, .tmplId = 63000 + 100 * pos + 1, .level = 1 + i % 9});
        }
        for (int i = 0; i < 300; ++i) world.Add<record::item>({.tmplId = 5000 + i, .stack = 1});
        auto buildings = City().GetBuildingTmpls().Entries();
        for (size_t i = 0; i < 60; ++i)
            world.Add<record::homebuilding>(
                {.tmplId = buildings[i % buildings.size()].key.Int(), .level = 5});
        for (int pos = 1; pos <= 4; ++pos) {
            int64_t team = world.Add<record::team>({.pos = pos, .heroId = pos}).id();
            for (int slot = 1; slot <= 5; ++slot)
                world.Add<record::teamsoldier>(
                    {.teamId = team, .pos = slot, .tmplId = 1101 + slot % 4, .level = 20, .amount = 9999});
        }
        for (int type : {1101, 1102, 1103, 1104, 1201, 1202, 1203, 1301, 1302, 1303, 1401, 1402, 1403})
            world.Add<record::soldier>({.tmplId = type, .level = 20, .star = 1});
        for (int i = 0; i < 30; ++i)
            world.Add<record::homesoldier>({.tmplId = 1101 + i % 4, .level = 21 + i, .amount = 100});
        SendChanges();
    }
    void SendChanges() {
        for (const TqrNetMsg& changes : world.TakeChanges()) NetWork::getInstance()->Deliver(changes);
    }
};

Player& ThePlayer() {
    GetManager<PlayerDataMgr>();
    static Player player;
    return player;
}

int AllDots() {
    return Heroes().HaveHeroCanUpStar() + Heroes().HaveHeroCanUpSkill() + Heroes().HaveHeroCanTrain() +
           Heroes().HaveHeroNew() + Soldiers().HaveSoldierCanUpgrade() +
           Soldiers().HaveSoldierCanUpgradeUniteSkill() + Soldiers().HaveSoldierUnlockRare() +
           Teams().HaveTeamAddSoldier() + Teams().HavaSoldierCanUpgrade() + City().HaveBuildingCanBuild() +
           Barracks().HaveFreeTimes();
}

void NothingChanged(benchmark::State& state) {
    ThePlayer();
    for (auto _ : state) benchmark::DoNotOptimize(AllDots());
}
BENCHMARK(NothingChanged)->Unit(benchmark::kMicrosecond);

// Measures all red dots after one record has changed. The time for the change itself isn't counted.
void OneRecordChanged(benchmark::State& state, const char* tag, const char* field) {
    Player& player = ThePlayer();
    dev::Row* row = player.world.FindOne(tag);
    if (!row) row = &player.world.Add(tag, {});
    for (auto _ : state) {
        state.PauseTiming();
        row->Add(field, 1);
        player.SendChanges();
        state.ResumeTiming();
        benchmark::DoNotOptimize(AllDots());
    }
}
BENCHMARK_CAPTURE(OneRecordChanged, Player, "player", "exp")
    ->Unit(benchmark::kMicrosecond);  // every price reads this record
BENCHMARK_CAPTURE(OneRecordChanged, Item, "item", "stack")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(OneRecordChanged, Hero, "hero", "exp")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(OneRecordChanged, Other, "attrschool", "tmplId")->Unit(benchmark::kMicrosecond);

}  // namespace
