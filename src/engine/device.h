// The device that the program runs on. Tests change it.
#pragma once
#include <string>

namespace engine {

struct Device {
    std::string languageCode;  // as the device writes it: "zh-Hans", "en", "th"
    std::string country;       // two capital letters
    std::string system;        // "linux", "android", "ios", "windows", "mac"
    bool isApple = false;
    // Width at the left and right edges of the screen that a cutout may cover, in design units.
    float cutout = 0;

    // True on phones and tablets, where the program fills the screen.
    bool IsPhone() const { return system == "android" || system == "ios"; }
};

Device& TheDevice();
std::string WritableFolder();  // the folder for the game's own files: GAME_DATA, or one in the user's home

}  // namespace engine
