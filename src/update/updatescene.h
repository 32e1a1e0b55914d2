// The screen shown during the update. The application doesn't exist yet, so this uses only the engine.
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/loadingbar.h"
#include "engine/text.h"
#include "engine/window.h"

namespace update {

class UpdateScene {
  public:
    UpdateScene();  // becomes the running scene
    ~UpdateScene();

    bool IsReady() const { return ready_; }           // the splash picture has been shown
    bool IsTouched() const { return !touches_.empty(); }  // a finger rests on the screen
    void SetPercent(double percent);
    void SetDescription(const std::string& text) { state_.SetText(text); }
    void SetVersion(const std::string& text) { version_.SetText(text); }
    // Shows a message with one button, or with two if there is a cancel action or title. The
    // texts are already translated.
    void Alert(const std::string& text, std::function<void()> confirm, std::function<void()> cancel = nullptr,
               const std::string& confirmTitle = {}, const std::string& cancelTitle = {});

  private:
    void ShowTip();
    bool HandleTouchBegin(int id);

    const std::shared_ptr<void> awake_ = engine::KeepAwake();
    engine::NodePtr scene_;
    engine::NodePtr layout_;
    engine::LoadingBar& bar_;
    engine::Text &tip_, &state_, &version_;
    engine::Node& blink_;
    std::shared_ptr<engine::TouchListener> listener_;
    std::set<int> touches_;
    bool ready_ = false;
    double tipSeconds_ = 0;
};

}  // namespace update
