// Measures a full battle on the screen with ten stacks and two heroes: first its frames without the drawing,
// then the drawing alone.
#include <benchmark/benchmark.h>

#include "app/views/base/modelscreens.h"
#include "base/log.h"
#include "bench/battlescene.h"
#include "engine/engine.h"
#include "engine/gl.h"
#include "engine/window.h"
#include "rules/tables/settings.h"

using engine::TheEngine;

namespace {

void OpenBattle() {
    static engine::Window* window = nullptr;
    if (!window) {
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        setenv("SDL_AUDIODRIVER", "dummy", 0);
        base::SetPrintFunc([](const std::string&) {});
        window = new engine::Window("bench", engine::designSize);
        LoadSettings();
        MyApp::Start();
        InstallModelScreens();
    }
    StartBattle();
    while (!Combats().field->IsFighting()) TheEngine().RunFrame();
    for (int i = 0; i < 240; ++i) {  // until the two sides have met
        TheEngine().RunFrame();
        if (i % 8 == 0) window->Draw();
    }
    glFinish();
}

void Update(benchmark::State& state) {
    OpenBattle();
    double fighting = 0;
    for (auto _ : state) {
        TheEngine().RunFrame();
        fighting += Combats().field->m_nFieldStatus == battle::FIELD_STATUS::COMBAT;
        if (!Combats().field->IsFighting() || Combats().field->m_bCombatEnd) {
            state.PauseTiming();
            OpenBattle();
            state.ResumeTiming();
        }
    }
    state.counters["fighting"] = fighting / static_cast<double>(state.iterations());
}

void Draw(benchmark::State& state) {
    OpenBattle();
    for (auto _ : state) {
        state.PauseTiming();
        TheEngine().RunFrame();
        if (Combats().field->m_bCombatEnd) OpenBattle();
        state.ResumeTiming();
        TheEngine().Draw();
        glFinish();
    }
    state.counters["calls"] = TheEngine().DrawCalls();
}

}  // namespace

BENCHMARK(Update)->Unit(benchmark::kMicrosecond);
BENCHMARK(Draw)->Unit(benchmark::kMicrosecond);
