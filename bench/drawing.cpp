// What a frame costs: many sprites, many texts, a full screen. `bench/compare-sprites` sets the sprites
// against another engine.
#include <benchmark/benchmark.h>

#include <random>

#include "engine/action.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/gl.h"
#include "engine/scene.h"
#include "engine/window.h"

using namespace engine;

namespace {

float Any(float from, float to) {
    static std::minstd_rand numbers(1);
    return std::uniform_real_distribution<float>(from, to)(numbers);
}

Vec2 AnyPlace() { return {Any(0, designSize.width), Any(0, designSize.height)}; }

// The same as bench/love draws.
PicturePtr Coin() {
    Pixels coin(64, 64);
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x)
            if ((x - 32) * (x - 32) + (y - 32) * (y - 32) < 30 * 30)
                std::copy_n(std::initializer_list<uint8_t>{255, 204, 51, 255}.begin(), 4, coin.At(x, y));
    static Atlas atlas;
    return atlas.Pack(coin);
}

NodePtr SpritesOf(float size) {
    auto scene = New<Scene>("sprites");
    PicturePtr picture = Coin();
    for (int i = 0; i < 10000; ++i) {
        auto sprite = New<Sprite>(picture);
        sprite->SetSize({size, size});
        sprite->SetPosition(AnyPlace());
        sprite->Run(Forever(Sequence({MoveTo(1, AnyPlace()), MoveTo(1, AnyPlace())})));
        scene->AddChild(sprite);
    }
    return scene;
}

NodePtr Sprites() { return SpritesOf(32); }

NodePtr Labels() {
    auto scene = New<Scene>("labels");
    for (int i = 0; i < 2000; ++i) {
        auto text = New<Text>(i % 2 ? "获得金币x" + std::to_string(i) : "Level " + std::to_string(i), 20);
        text->SetPosition(AnyPlace());
        scene->AddChild(text);
    }
    return scene;
}

// 5,000 nodes as a screen has them: panels in panels, each with a button, a picture and a text.
NodePtr Screen() {
    auto scene = New<Scene>("screen");
    for (int i = 0; i < 1000; ++i) {
        auto panel = New<Node>();
        panel->SetPosition(AnyPlace());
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

Window& TheWindow() {
    static Window window("bench", designSize);
    return window;
}

void Show(const NodePtr& scene) {
    TheWindow();
    TheEngine().RunScene(scene);
    TheEngine().Frame();
    TheEngine().Draw();
}

template <NodePtr (*scene)()>
void Update(benchmark::State& state) {
    Show(scene());
    for (auto _ : state) TheEngine().Frame();
}

template <NodePtr (*scene)()>
void Draw(benchmark::State& state) {
    Show(scene());
    for (auto _ : state) {
        TheEngine().Draw();
        glFinish();
    }
    state.counters["calls"] = TheEngine().DrawCalls();
}

void SpriteFrames(benchmark::State& state) {
    Show(SpritesOf(static_cast<float>(state.range(0))));
    uint8_t pixel[4];
    for (auto _ : state) {
        TheEngine().Frame();
        TheWindow().Draw();
        glReadPixels(0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE,
                     pixel);  // or a software renderer skips what nobody sees
    }
    state.counters["fps"] =
        benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
}

BENCHMARK(Update<Sprites>)->Unit(benchmark::kMillisecond);
BENCHMARK(Draw<Sprites>)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(Update<Labels>)->Unit(benchmark::kMillisecond);
BENCHMARK(Draw<Labels>)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(Update<Screen>)->Unit(benchmark::kMillisecond);
BENCHMARK(Draw<Screen>)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(SpriteFrames)->Arg(32)->Arg(12)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
