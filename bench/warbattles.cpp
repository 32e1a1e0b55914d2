// The gate of a besieged city with 300 attackers, of which about twelve are visible. Measures its frames,
// their drawing, and the cost of one changed record.
#include <benchmark/benchmark.h>

#include <thread>

#include "bench/client.h"
#include "devserver/features/citybattle.h"
#include "engine/gl.h"
#include "native/network.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/battles.h"
#include "tests/support/playerrecords.h"

using engine::TheEngine;

namespace {

constexpr int64_t city = 201, player = 7;
constexpr int attackers = 300;

PlayerRecords& World() {
    static PlayerRecords world;
    return world;
}

void SendChanges() {
    for (const TqrNetMsg& changes : World().TakeChanges()) NetWork::getInstance()->Deliver(changes);
}

void OpenGate() {
    static bool open = false;
    if (std::exchange(open, true)) return;
    StartClient(player);
    World().Add<record::wartime>({.warTmplId = 1, .oreLevel = 5});
    World().Add<record::warjoiner>({.warPlayerId = player, .countryId = 1});
    World().Add<record::warcity>({.cityId = city, .countryId = 2, .attackCountry = 1, .durable = 4000});
    SendChanges();
    AppStatic->createView("war.uiwaroutwardmain", city)->showWithScene();
    for (int place = 1; place <= attackers; ++place)
        dev::AddBattleTeam(World(), {.cityId = city, .country = 1, .name = "攻方"}).Set({.showPos = place});
    World().Add<row::warcitygatebattle>({.cityId = city, .attackAmt = attackers, .posamount = attackers});
    SendChanges();
    for (int i = 0; i < 200; ++i) {  // until the figures have been loaded in the background
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        TheEngine().RunFrame();
    }
}

void Frame(benchmark::State& state) {
    OpenGate();
    for (auto _ : state) TheEngine().RunFrame();
    state.counters["nodes"] = engine::Node::Count();
}

void Draw(benchmark::State& state) {
    OpenGate();
    for (auto _ : state) {
        TheEngine().Draw();
        glFinish();
    }
    state.counters["calls"] = TheEngine().DrawCalls();
}

void Refresh(benchmark::State& state) {
    OpenGate();
    auto& team = World().FindOrThrow<row::warbattleteam>({.showPos = 200});
    int64_t level = 0;
    for (auto _ : state) {
        team.Set({.level = ++level});
        SendChanges();
        TheEngine().RunFrame();
    }
}

BENCHMARK(Frame)->Unit(benchmark::kMicrosecond);
BENCHMARK(Draw)->Unit(benchmark::kMicrosecond);
BENCHMARK(Refresh)->Unit(benchmark::kMicrosecond);

}  // namespace
