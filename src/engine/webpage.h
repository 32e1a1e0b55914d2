#pragma once
#include <string>

namespace engine {

// Shows a web page in the device's browser. False without one, and for anything but a web address.
bool OpenWebPage(const std::string& address);

}  // namespace engine
