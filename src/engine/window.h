#pragma once
#include <map>
#include <memory>
#include <string>

#include "base/geometry.h"

namespace engine {

class EditBox;

// The program's window; on a phone, the whole screen. It also exists on a machine without a display
// (SDL_VIDEODRIVER=offscreen).
class Window {
  public:
    Window(const std::string& title, base::Size wished);
    ~Window();
    Window(const Window&) = delete;

    void SetIcon(const std::string& picture);
    // Hands touches, keys and text to the engine; sets its `ending` when the window is closed.
    void HandleInput();
    void WaitForInput();  // waits a second at most
    void Draw();          // draws the running scene, unless the program is in the background

  private:
    void FitScreen();
    void ShowKeyboard();
    void HandleFinger(unsigned type, int id, base::Vec2 place);

    // For each finger, the distance from where it came down to the place that was meant (fingertip.h).
    std::map<int, base::Vec2> aimed_;
    const EditBox* typed_ = nullptr;   // the text field for which the keyboard was opened
    base::Rect cursor_;
    bool hasKeyboard_ = true;
};

// Keeps the screen from turning off by itself, as long as any caller keeps the returned object.
[[nodiscard]] std::shared_ptr<void> KeepAwake();

// Called by the phone-specific code when the system takes over the touches, before SDL reports them as
// lifted. May be called on any thread.
void PostTouchCancellation();

void SetWindowTitle(const std::string& title);

// Shows an error when no window can be opened.
void ShowMessageBox(const std::string& title, const std::string& text);

}  // namespace engine
