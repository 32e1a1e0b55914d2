// Loads the resources of the first game scene behind a progress bar and then enters the scene. Used by the
// login scene and the reconnect scene, whose layouts have the same bar.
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
    void UpdateProgress(double elapsed);
    ViewBase& view_;
    engine::LoadingBar& bar_;
    engine::Node& blink_;
    std::function<void()> beforeEntering_;
    double loaded_ = 0, shown_ = 0;
    bool running_ = false;
};

// Adds the channel's loading picture behind everything else.
void ShowLoadingArt(engine::Node& layout);
