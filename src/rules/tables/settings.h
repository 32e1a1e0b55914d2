// The settings file "config.lua", and "platformcfg.lua" that may change it for one build. Read by name.
#pragma once
#include <string>

#include "script/value.h"

void LoadSettings();
void GiveSetting(const std::string& name,
                 const script::Value& value);  // known to "config.lua" whenever it is loaded
script::Value Setting(const std::string& name);  // nil when absent
inline std::string SettingText(const std::string& name) {
    script::Value value = Setting(name);
    return value.IsNil() ? std::string() : value.Text();
}
inline bool IsEditor() { return Setting("IS_EDITOR").Truth(); }
std::string PlatformResPath(const std::string& path);  // the channel's own picture in place of the game's
