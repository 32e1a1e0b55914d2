#include "rules/tables/settings.h"

#include "base/files.h"
#include "script/script.h"

void LoadSettings() {
    for (const char* name : {"config.lua", "platformcfg.lua"}) {
        auto text = base::TheFiles().Read(name);
        if (text)
            script::Compile(*text, name)();
        else if (std::string_view(name) == "config.lua")
            throw std::runtime_error("the settings file config.lua is missing");
    }
    if (base::TheFiles().Exists("icon/loading/bg_quessa.jpg")) {
        script::Table map = Setting("PLATFORM_RESPATHMAP").AsTable();
        map.Set("icon/loading/bg.jpg", "icon/loading/bg_quessa.jpg");
        map.Set("skeleton/loading", "skeleton/loading_quessa");
    }
}

script::Value Setting(const std::string& name) { return script::GetGlobal(name); }

std::string PlatformResPath(const std::string& path) {
    return Setting("PLATFORM_RESPATHMAP").AsTable().Text(path, path);
}
