#pragma once
#include <map>
#include <memory>
#include <string>

#include "base/geometry.h"

namespace engine {

class EditBox;

// The program's window, on a phone its whole screen. On a machine without a display (SDL_VIDEODRIVER=offscreen) it exists all the same.
class Window {
  public:
    Window(const std::string& title, base::Size wished);
    ~Window();
    Window(const Window&) = delete;

    void SetIcon(const std::string& picture);
    void TakeInput();  // hands touches, keys and text to the engine; sets its `ending` when the window is closed
    void WaitForInput();  // at most a second
    void Draw();          // the running scene, while the player is there

  private:
    void FitScreen();
    void ShowKeyboard();
    void Finger(unsigned type, int id, base::Vec2 place);

    std::map<int, base::Vec2> aimed_;  // how far beside their buttons fingers came down
    const EditBox* typed_ = nullptr;   // for which the keyboard was opened
    base::Rect cursor_;
    bool hasKeyboard_ = true;
};

// While anybody keeps what he gets the screen doesn't go dark though nobody touches it.
std::shared_ptr<void> KeepAwake();

// A phone's project tells that the system takes the fingers away, before SDL reports them as lifted. From any thread.
void TellTouchesLost();

void SetWindowTitle(const std::string& title);

// For what must be said where no window can be opened.
void ShowMessageBox(const std::string& title, const std::string& text);

}  // namespace engine
