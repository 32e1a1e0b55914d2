// The choice of the language.
#pragma once
#include <string>

void DefaultLanguage();  // the player's last choice, or else the device's language
std::string GetDeviceLanguageTag();
void SetMultiLanguage(const std::string& tag);  // is remembered on the device
