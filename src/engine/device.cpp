#include "engine/device.h"

#include <cstdlib>

namespace engine {

Device& TheDevice() {
    static Device device = [] {
        Device found{"en", "", "linux"};
        for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
            const char* value = std::getenv(name);  // "zh_CN.UTF-8"
            std::string locale = value ? value : "";
            if (locale.size() < 2 || locale == "C" || locale.starts_with("C.") || locale == "POSIX") continue;
            found.languageCode = locale.substr(0, locale.find_first_of("_.@"));
            size_t country = locale.find('_');
            if (country != std::string::npos) found.country = locale.substr(country + 1, 2);
            break;
        }
        if (const char* cutout = std::getenv("CUTOUT")) found.cutout = std::strtof(cutout, nullptr);
        return found;
    }();
    return device;
}

}  // namespace engine
