#include "engine/webpage.h"

#include <SDL.h>

namespace engine {

bool OpenWebPage(const std::string& address) {
    if (!address.starts_with("https://") && !address.starts_with("http://")) return false;
    const char* driver = SDL_GetCurrentVideoDriver();
    bool hasScreen = driver && std::string(driver) != "offscreen" && std::string(driver) != "dummy";
    return hasScreen && SDL_OpenURL(address.c_str()) == 0;
}

}  // namespace engine
