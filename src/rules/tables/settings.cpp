#include "rules/tables/settings.h"

#include "base/files.h"
#include "script/script.h"

namespace {
std::map<std::string, script::Value>& PresetSettings() {
    static auto* given = new std::map<std::string, script::Value>;
    return *given;
}
}  // namespace

void PresetSetting(const std::string& name, const script::Value& value) { PresetSettings()[name] = value; }

void LoadSettings() {
    for (const auto& [name, value] : PresetSettings()) script::SetGlobal(name, value);
    const auto run = [](const char* name) {
        return base::TheFiles().ReadWithFallback(name, [name](const std::string& text) {
            script::Compile(text, name)();
            if (!Setting("PLATFORM_RESPATH").AsFunction())
                throw base::Mismatch("%s lacks the game's settings", name);
        });
    };
    if (!run("config.lua")) throw std::runtime_error("the settings file config.lua is missing");
    if (base::TheFiles().Exists("icon/loading/bg_quessa.jpg")) {
        script::Table map = Setting("PLATFORM_RESPATHMAP").AsTable();
        map.Set("icon/loading/bg.jpg", "icon/loading/bg_quessa.jpg");
        map.Set("skeleton/loading", "skeleton/loading_quessa");
    }
    run("platformcfg.lua");
}

script::Value Setting(const std::string& name) { return script::GetGlobal(name); }

std::string PlatformResPath(const std::string& path) {
    return Setting("PLATFORM_RESPATH").AsFunction()(path).Text();
}
