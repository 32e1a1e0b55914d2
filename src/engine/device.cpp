#include "engine/device.h"

#include <SDL.h>

#include <cstdlib>

namespace engine {
namespace {

std::string SystemName() {
    const std::string name = SDL_GetPlatform();
    if (name == "Mac OS X") return "mac";
    std::string lower;
    for (const char c : name) lower += static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    return lower;
}

}  // namespace

std::string WritableFolder() {
    if (const char* folder = std::getenv("GAME_DATA")) return folder;
    char* own = SDL_GetPrefPath(nullptr, "game");  // null when the user has no home folder
    const std::string folder = own ? own : ".local/share/game";
    SDL_free(own);
    return folder;
}

Device& TheDevice() {
    static Device device = [] {
        Device found{"", "", SystemName()};
        found.isApple = found.system == "ios" || found.system == "mac";
        for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
            const char* value = std::getenv(name);  // "zh_CN.UTF-8"
            std::string locale = value ? value : "";
            if (locale.size() < 2 || locale == "C" || locale.starts_with("C.") || locale == "POSIX") continue;
            found.languageCode = locale.substr(0, locale.find_first_of("_.@"));
            size_t country = locale.find('_');
            if (country != std::string::npos) found.country = locale.substr(country + 1, 2);
            break;
        }
        if (found.languageCode.empty()) {  // phones don't set these variables
            SDL_Locale* locales = SDL_GetPreferredLocales();
            found.languageCode = locales && locales->language ? locales->language : "en";
            if (locales && locales->country) found.country = locales->country;
            SDL_free(locales);
        }
        if (const char* cutout = std::getenv("CUTOUT")) found.cutout = std::strtof(cutout, nullptr);
        return found;
    }();
    return device;
}

}  // namespace engine
