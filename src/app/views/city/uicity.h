// The home city as other screens see it.
#pragma once
#include <cstdint>
#include <functional>

// Shows the building in the city and opens its dialog; enters the city first when another scene runs.
void GoToCityBuilding(int64_t building);

// Of the city scene, also for guides and tasks.
class CityFocus {
  public:
    struct Options {
        bool openDialog = false, instant = false;
        std::function<void()> done = nullptr;
    };
    virtual ~CityFocus() = default;
    virtual void FocusToBuilding(int64_t building, Options options) = 0;
};
