// A full battle on the screen, ten stacks and two heroes: its frames apart from their drawing.
#include <benchmark/benchmark.h>

#include "app/controls/app.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/base/modelscreens.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/gl.h"
#include "engine/window.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatteammgr.h"
#include "rules/tables/settings.h"
#include "script/script.h"

using engine::TheEngine;

namespace {

constexpr const char* left =
    "{name='', weapons={}, hero={tmplId=514, level=30, star=4, soldiers=500, skills={{tmplId=63101, "
    "level=5}, {tmplId=65801, level=5}}}, soldiers={"
    "{tmplId=1101, count=90000, level=30, star=4, initpos=1}, {tmplId=1102, count=90000, level=30, star=4, "
    "initpos=2}, {tmplId=1203, count=90000, level=30, "
    "star=4, initpos=3}, {tmplId=1301, count=90000, level=30, star=4, initpos=4}, {tmplId=1103, count=90000, "
    "level=30, star=4, initpos=5}}}";
constexpr const char* right =
    "{name='', weapons={}, hero={tmplId=421, level=30, star=5, soldiers=500, skills={{tmplId=63201, "
    "level=5}, {tmplId=63301, level=5}}}, soldiers={"
    "{tmplId=1401, count=90000, level=30, star=4, initpos=1}, {tmplId=1402, count=90000, level=30, star=4, "
    "initpos=2}, {tmplId=1503, count=90000, level=30, "
    "star=4, initpos=3}, {tmplId=1201, count=90000, level=30, star=4, initpos=4}, {tmplId=1303, count=90000, "
    "level=30, star=4, initpos=5}}}";

void StartBattle() {
    const FieldPtr field = Combats().NewField(false);
    const auto army = [&](const char* team) {
        return Battles().NewArmy({CombatTeams().GetTeamInfoByTmpl(script::ReadLiteral(team))}, *field);
    };
    Battles().SetMap(*field, 3);
    field->SetAtkArmy(army(left));
    field->SetDefArmy(army(right));
    field->SetRandomSeed(7);
    field->m_fMaxTime = 3600;
    Combats().field = field;
    AppStatic->createView("combat.combatscene")->showWithScene();
}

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
    while (!Combats().field->Fights()) TheEngine().Frame();
    for (int i = 0; i < 240; ++i) {  // they have met
        TheEngine().Frame();
        if (i % 8 == 0) window->Draw();
    }
    glFinish();
}

void Update(benchmark::State& state) {
    OpenBattle();
    double fighting = 0;
    for (auto _ : state) {
        TheEngine().Frame();
        fighting += Combats().field->m_nFieldStatus == battle::FIELD_STATUS::COMBAT;
        if (!Combats().field->Fights() || Combats().field->m_bCombatEnd) {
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
        TheEngine().Frame();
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
