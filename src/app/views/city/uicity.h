// Interface of the home city for other screens.
#pragma once
#include <cstdint>
#include <functional>

// Shows the building in the city and opens its dialog. Enters the city first if another scene is running.
void GoToCityBuilding(int64_t building);

// Moves the camera to buildings. Implemented by the city's scene; guides and tasks use it, too.
class CityFocus {
  public:
    struct Options {
        bool openDialog = false, instant = false;
        std::function<void()> done = nullptr;
    };
    virtual ~CityFocus() = default;
    virtual void FocusToBuilding(int64_t building, Options options) = 0;
};
