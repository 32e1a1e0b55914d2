#include "app/controls/languages.h"

#include "app/controls/localconfig.h"
#include "engine/device.h"
#include "engine/fontforms.h"
#include "engine/window.h"
#include "rules/tables/localization.h"
#include "rules/tables/settings.h"

void DefaultLanguage() {
    // Designers edit the source texts, so the editor shows no translation.
    if (!localization.FindLanguages() || IsEditor()) return;
    script::Value saved = LocalConfig.GetConfig("currentLanguage");
    std::string tag = saved.IsNil() ? GetDeviceLanguageTag() : saved.Text();
    bool isOffered = std::ranges::count(Localization::LANGUAGES, tag, &Localization::Language::tag) > 0;
    if (!tag.empty() && isOffered) SetMultiLanguage(tag);
}

std::string GetDeviceLanguageTag() {
    const engine::Device& device = engine::TheDevice();
    const std::string& code = device.languageCode;
    if (code.starts_with("zh")) {
        const bool traditional = device.isApple ? code.starts_with("zh-Hant") : device.country == "TW";
        return traditional ? "__tw" : "";
    }
    if (code.starts_with("th")) return "__th";
    return code.starts_with("ko") ? "__kr" : "__en";
}

void SetMultiLanguage(const std::string& tag) {
    localization.SwitchTo(tag);
    engine::UseTraditionalForms(tag == "__tw");
    engine::SetWindowTitle(GetDesc("霜铁王冠记"));
    LocalConfig.SetConfig("currentLanguage", tag);
}
