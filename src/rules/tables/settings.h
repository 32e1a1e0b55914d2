// Settings from "config.lua" and the optional "platformcfg.lua", which overrides them for a single build.
#pragma once
#include <string>

#include "script/value.h"

void LoadSettings();
// Defines a value that "config.lua" can use. Call it before LoadSettings().
void PresetSetting(const std::string& name, const script::Value& value);
script::Value Setting(const std::string& name);  // nil if absent
inline std::string SettingText(const std::string& name) {
    script::Value value = Setting(name);
    return value.IsNil() ? std::string() : value.Text();
}
inline bool IsEditor() { return Setting("IS_EDITOR").IsTrue(); }
std::string PlatformResPath(const std::string& path);  // replaces a picture by the channel's own version
