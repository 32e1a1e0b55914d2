// 10,000 sprites that move all the time. bench/love draws the same with another engine.
#pragma once
#include <random>

#include "engine/action.h"
#include "engine/engine.h"
#include "engine/gl.h"
#include "engine/image.h"
#include "engine/scene.h"
#include "engine/window.h"

inline float RandomFloat(float from, float to) {
    static std::minstd_rand numbers(1);
    return std::uniform_real_distribution<float>(from, to)(numbers);
}

inline base::Vec2 RandomPlace() {
    return {RandomFloat(0, engine::designSize.width), RandomFloat(0, engine::designSize.height)};
}

inline engine::PicturePtr DrawCoin() {
    engine::Pixels coin(64, 64);
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x)
            if ((x - 32) * (x - 32) + (y - 32) * (y - 32) < 30 * 30)
                std::copy_n(std::initializer_list<uint8_t>{255, 204, 51, 255}.begin(), 4, coin.At(x, y));
    static engine::Atlas atlas;
    return atlas.Pack(coin);
}

inline engine::NodePtr SpriteScene(float size) {
    auto scene = engine::New<engine::Scene>("sprites");
    engine::PicturePtr picture = DrawCoin();
    for (int i = 0; i < 10000; ++i) {
        auto sprite = engine::New<engine::Sprite>(picture);
        sprite->SetSize({size, size});
        sprite->SetPosition(RandomPlace());
        sprite->Run(engine::Forever(
            engine::Sequence({engine::MoveTo(1, RandomPlace()), engine::MoveTo(1, RandomPlace())})));
        scene->AddChild(sprite);
    }
    return scene;
}

inline void DrawFrame(engine::Window& window) {
    uint8_t pixel[4];
    engine::TheEngine().RunFrame();
    window.Draw();
    // Reading a pixel forces the drawing, which a software renderer skips otherwise.
    glReadPixels(0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
}
