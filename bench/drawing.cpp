// The cost of a frame with many sprites, with many texts, and with a full screen.
#include <benchmark/benchmark.h>

#include "bench/sprites.h"
#include "engine/button.h"

using namespace engine;

namespace {

NodePtr Sprites() { return SpriteScene(32); }

NodePtr Labels() {
    auto scene = New<Scene>("labels");
    for (int i = 0; i < 2000; ++i) {
        auto text = New<Text>(i % 2 ? "获得金币x" + std::to_string(i) : "Level " + std::to_string(i), 20);
        text->SetPosition(RandomPlace());
        scene->AddChild(text);
    }
    return scene;
}

// 5,000 nodes in the structure of a real screen: nested panels, each with a button, a picture and a text.
NodePtr Screen() {
    auto scene = New<Scene>("screen");
    for (int i = 0; i < 1000; ++i) {
        auto panel = New<Node>();
        panel->SetPosition(RandomPlace());
        auto button = New<Button>("art/button.png");
        button->SetSize({90, 30});
        button->SetTitle("确定");
        auto icon = New<Image>("icon/currency/coin.png");
        icon->SetSize({24, 24});
        auto text = New<Text>(std::to_string(i), 18);
        panel->AddChild(button);
        panel->AddChild(icon);
        panel->AddChild(text);
        scene->AddChild(panel);
    }
    return scene;
}

void Show(NodePtr (*scene)()) {
    // Created before the scene's pictures, which need a graphics context.
    static Window window("bench", designSize);
    TheEngine().RunScene(scene());
    TheEngine().RunFrame();
    TheEngine().Draw();
}

template <NodePtr (*scene)()>
void Update(benchmark::State& state) {
    Show(scene);
    for (auto _ : state) TheEngine().RunFrame();
}

template <NodePtr (*scene)()>
void Draw(benchmark::State& state) {
    Show(scene);
    for (auto _ : state) {
        TheEngine().Draw();
        glFinish();
    }
    state.counters["calls"] = TheEngine().DrawCalls();
}

BENCHMARK(Update<Sprites>)->Unit(benchmark::kMillisecond);
BENCHMARK(Draw<Sprites>)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(Update<Labels>)->Unit(benchmark::kMillisecond);
BENCHMARK(Draw<Labels>)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(Update<Screen>)->Unit(benchmark::kMillisecond);
BENCHMARK(Draw<Screen>)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
