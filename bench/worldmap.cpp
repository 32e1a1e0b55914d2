// The whole first world map without its fog, from as far as the camera goes: frames apart from drawing,
// standing still and panned by a finger.
#include <benchmark/benchmark.h>

#include "app/controls/common/settings.h"
#include "app/controls/component/baseutil.h"
#include "app/models/playerdata/playerdatamgr.h"
#include "app/views/base/modelscreens.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "base/log.h"
#include "devserver/world.h"
#include "engine/engine.h"
#include "engine/gl.h"
#include "engine/window.h"
#include "native/network.h"

using engine::TheEngine;

namespace {

void OpenMap() {
    static engine::Window* window = nullptr;
    if (window) return;
    constexpr int64_t playerId = 1001;
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    base::SetPrintFunc([](const std::string&) {});
    window = new engine::Window("bench", engine::designSize);
    LoadSettings();
    MyApp::Start();
    InstallModelScreens();
    PlayerDataMgr& data = GetManager<PlayerDataMgr>();
    data._createSwap();
    data._doSwap();
    data.m_nPlayerID = playerId;
    auto world = dev::World::Load(playerId, "bench");
    for (const auto& [id, building] : Maps().GetMapConfig(1)->build)
        if (building.id != 1010001) world->Add("building", {{"tmplId", building.id}, {"status", 1}});
    world->Must("map").Set("posX", 2050);
    world->Must("map").Set("posY", 1000);
    NetWork::getInstance()->Deliver(*world->TakeChanges(true));
    AppStatic->enterScene("worldmap.mapscene");
    for (int i = 0; i < 600; ++i) {  // everything is loaded
        TheEngine().Frame();
        window->Draw();
    }
    auto& map = dynamic_cast<MapScene&>(*FindSceneView("worldmap.mapscene"));
    map.Camera().SetCameraViewPort({{1900, 1280}, MapCamera::lowest}, true);
    for (int i = 0; i < 60; ++i) {
        TheEngine().Frame();
        window->Draw();
    }
}

// One frame's move of a finger, back and forth.
void Pan(int frame) {
    auto& touches = TheEngine().touches;
    constexpr int way = 120;
    const int step = frame % way;
    const float x = 900 - 6.f * static_cast<float>(std::abs(step - way / 2));
    if (step == 0) touches.Began(1, {x, 300});
    touches.Moved(1, {x, 300});
    if (step == way - 1) touches.Ended(1, {x, 300});
}

void Update(benchmark::State& state, bool pans) {
    OpenMap();
    int frame = 0;
    for (auto _ : state) {
        if (pans) Pan(frame++);
        TheEngine().Frame();
    }
    TheEngine().touches.CancelAll();
}

void Draw(benchmark::State& state, bool pans) {
    OpenMap();
    int frame = 0;
    for (auto _ : state) {
        state.PauseTiming();
        if (pans) Pan(frame++);
        TheEngine().Frame();
        state.ResumeTiming();
        TheEngine().Draw();
        glFinish();
    }
    state.counters["calls"] = TheEngine().DrawCalls();
    TheEngine().touches.CancelAll();
}

void FindWay(benchmark::State& state) {  // along the whole river
    OpenMap();
    PathFinder finder(Maps().GetMapConfig(1));
    for (auto _ : state) benchmark::DoNotOptimize(finder.FindPath({500, 500}, {1600, 2300}));
    if (!finder.FindPath({500, 500}, {1600, 2300})) state.SkipWithError("no way");
}

}  // namespace

BENCHMARK_CAPTURE(Update, still, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Update, panned, true)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Draw, still, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Draw, panned, true)->Unit(benchmark::kMicrosecond);
BENCHMARK(FindWay)->Unit(benchmark::kMicrosecond);
