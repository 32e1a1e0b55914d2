// What the program knows of the device it runs on. Tests change it.
#pragma once
#include <string>

namespace engine {

struct Device {
    std::string languageCode;  // as the device writes it: "zh-Hans", "en", "th"
    std::string country;       // two capital letters
    std::string system;        // "linux", "android", "ios", "windows", "mac"
    bool isApple = false;
    float cutout = 0;          // units at the left and right edge of the screen that may be covered

    bool IsPhone() const { return system == "android" || system == "ios"; }  // or a tablet: the program has the whole screen
};

Device& TheDevice();
std::string WritableFolder();  // the game's own; made when absent

}  // namespace engine
