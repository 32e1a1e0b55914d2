// Loads what the first game scene needs behind a progress bar and then enters it. Shared by the login and the reconnect
// scene, whose layouts have the same bar.
#pragma once
#include "engine/loadingbar.h"
#include "packages/mvc/viewbase.h"

class FirstSceneLoader {
  public:
    FirstSceneLoader(ViewBase& view, engine::LoadingBar& bar, engine::Node& blink)
        : view_(view), bar_(bar), blink_(blink) {}
    void Start(std::function<void()> beforeEntering = nullptr);
    void ShowPercent(float percent);

  private:
    void Frame(double elapsed);
    ViewBase& view_;
    engine::LoadingBar& bar_;
    engine::Node& blink_;
    std::function<void()> before_;
    double loaded_ = 0, shown_ = 0;
    bool running_ = false;
};

// The channel's loading art, behind everything.
void ShowLoadingArt(engine::Node& layout);
