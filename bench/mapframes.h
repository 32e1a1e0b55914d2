// The frames of a large map without their drawing, while it stands still and while a finger pans it.
#pragma once
#include <benchmark/benchmark.h>

#include "bench/client.h"
#include "devserver/newlord.h"
#include "engine/gl.h"
#include "native/network.h"
#include "tests/support/playerrecords.h"

using engine::TheEngine;

// Starts the whole client in the scene. `prepare` changes the player's records first.
inline void EnterMap(const char* scene, const std::function<void(dev::RealmView& world)>& prepare) {
    constexpr int64_t playerId = 1001;
    engine::Window& window = StartClient(playerId);
    PlayerRecords records(playerId);
    dev::SetUpNewLord(records);
    prepare(records);
    for (const TqrNetMsg& changes : records.TakeChanges()) NetWork::getInstance()->Deliver(changes);
    AppStatic->enterScene(scene);
    for (int i = 0; i < 600; ++i) {  // until the camera has come down and everything is loaded
        TheEngine().RunFrame();
        window.Draw();
    }
}

// Moves a finger by one frame's distance, back and forth.
inline void Pan(int frame) {
    auto& touches = TheEngine().touches;
    constexpr int way = 120;
    const int step = frame % way;
    const float x = 900 - 6.f * static_cast<float>(std::abs(step - way / 2));
    if (step == 0) touches.Began(1, {x, 300});
    touches.Moved(1, {x, 300});
    if (step == way - 1) touches.Ended(1, {x, 300});
}

inline void Update(benchmark::State& state, void (*open)(), bool pans) {
    open();
    int frame = 0;
    for (auto _ : state) {
        if (pans) Pan(frame++);
        TheEngine().RunFrame();
    }
    TheEngine().touches.CancelAll();
}

inline void Draw(benchmark::State& state, void (*open)(), bool pans) {
    open();
    int frame = 0;
    for (auto _ : state) {
        state.PauseTiming();
        if (pans) Pan(frame++);
        TheEngine().RunFrame();
        state.ResumeTiming();
        TheEngine().Draw();
        glFinish();
    }
    state.counters["calls"] = TheEngine().DrawCalls();
    TheEngine().touches.CancelAll();
}

#define MAP_BENCHMARKS(open)                                                      \
    BENCHMARK_CAPTURE(Update, still, open, false)->Unit(benchmark::kMicrosecond); \
    BENCHMARK_CAPTURE(Update, panned, open, true)->Unit(benchmark::kMicrosecond); \
    BENCHMARK_CAPTURE(Draw, still, open, false)->Unit(benchmark::kMicrosecond);   \
    BENCHMARK_CAPTURE(Draw, panned, open, true)->Unit(benchmark::kMicrosecond)
