#pragma once
#include <string>

#include "base/geometry.h"

namespace engine {

// The program's window. On a machine without a display (SDL_VIDEODRIVER=offscreen) it exists all the same.
class Window {
  public:
    Window(const std::string& title, base::Size pixels);
    ~Window();
    Window(const Window&) = delete;

    void TakeInput();  // hands touches, keys and text to the engine; sets its `ending` when the window is closed
    void Draw();       // the running scene
};

}  // namespace engine
