// The home city with all its buildings, markers and bars: frames apart from drawing, standing still and
// panned by a finger.
#include <benchmark/benchmark.h>

#include "app/controls/app.h"
#include "app/controls/common/settings.h"
#include "app/models/city/citymgr.h"
#include "app/models/playerdata/playerdatamgr.h"
#include "app/views/base/modelscreens.h"
#include "base/log.h"
#include "devserver/world.h"
#include "engine/engine.h"
#include "engine/gl.h"
#include "engine/window.h"
#include "native/network.h"

using engine::TheEngine;

namespace {

void OpenCity() {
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
    for (const script::Entry& entry : City().GetBuildingTmpls().Entries())
        if (!world->One("homebuilding", {{"tmplId", entry.key.Int()}}))
            world->Add("homebuilding", {{"tmplId", entry.key.Int()}, {"level", 5}});
    NetWork::getInstance()->Deliver(*world->TakeChanges(true));
    AppStatic->enterScene("city.uicity");
    for (int i = 0; i < 600; ++i) {  // the camera has come down, everything is loaded
        TheEngine().Frame();
        window->Draw();
    }
}

// One frame's move of a finger, back and forth.
void Pan(int frame) {
    auto& touches = TheEngine().touches;
    constexpr int way = 60;
    int step = frame % way;
    float x = 300 + 5.f * static_cast<float>(step);
    if (step == 0) touches.Began(1, {x, 300});
    touches.Moved(1, {x, 300});
    if (step == way - 1) touches.Ended(1, {x, 300});
}

void Update(benchmark::State& state, bool pans) {
    OpenCity();
    int frame = 0;
    for (auto _ : state) {
        if (pans) Pan(frame++);
        TheEngine().Frame();
    }
    TheEngine().touches.CancelAll();
}

void Draw(benchmark::State& state, bool pans) {
    OpenCity();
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

}  // namespace

BENCHMARK_CAPTURE(Update, still, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Update, panned, true)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Draw, still, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Draw, panned, true)->Unit(benchmark::kMicrosecond);
