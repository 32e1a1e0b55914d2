#pragma once
#include <string>

namespace engine {

// Opens a web page in the device's browser. False without a browser, and for anything but a web address.
bool OpenWebPage(const std::string& address);

}  // namespace engine
