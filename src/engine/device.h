// What the program knows of the device it runs on. Tests change it.
#pragma once
#include <string>

namespace engine {

struct Device {
    std::string languageCode;  // as the device writes it: "zh-Hans", "en", "th"
    std::string country;       // two capital letters
    std::string system;        // "linux", "android", "ios", "windows", "mac"
    bool isApple = false;
    bool hasCutout = false;    // part of the screen's edge is covered
};

Device& TheDevice();

}  // namespace engine
