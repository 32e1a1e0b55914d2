// The choice of the language, and the files that differ from language to language.
#include "app/controls/localconfig.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/device.h"
#include "engine/fontforms.h"
#include "engine/window.h"
#include "rules/tables/config.h"
#include "rules/tables/localization.h"
#include "rules/tables/serialize.h"
#include "rules/tables/settings.h"

namespace {
std::string LanguageFilePath(const std::string& tag) { return "multi_language/info" + tag + ".lua"; }
}  // namespace

void Localization::DefaultLanguage() {
    multi_ = true;
    for (const Language& language : LANGUAGES) {
        if (language.tag.empty() || base::TheFiles().Exists(LanguageFilePath(language.tag))) continue;
        printInfo("LANGUAGE File not found %s", language.tag);
        multi_ = false;
        return;
    }
    if (IsEditor()) return;  // designers edit the source texts, so the editor shows no translation
    script::Value saved = LocalConfig.GetConfig("currentLanguage");
    std::string tag = saved.IsNil() ? GetDeviceLanguageTag() : saved.Text();
    bool isOffered = std::any_of(LANGUAGES.begin(), LANGUAGES.end(),
                                 [&](const Language& language) { return language.tag == tag; });
    if (!tag.empty() && isOffered) SetMultiLanguage(tag);
}

std::string Localization::GetDeviceLanguageTag() const {
    const engine::Device& device = engine::TheDevice();
    const std::string& code = device.languageCode;
    if (code.starts_with("zh")) {
        const bool traditional = device.isApple ? code.starts_with("zh-Hant") : device.country == "TW";
        return traditional ? "__tw" : "";
    }
    if (code.starts_with("th")) return "__th";
    return code.starts_with("ko") ? "__kr" : "__en";
}

void Localization::SetMultiLanguage(const std::string& tag) {
    tag_ = tag;
    engine::UseTraditionalForms(tag == "__tw");
    files_.clear();
    if (!tag.empty())
        for (const script::Entry& entry : Serialize.ReadFile(LanguageFilePath(tag)).AsTable().Entries())
            files_[entry.key.Text()] = entry.value.Text();
    auto variants = files_;
    // The original file of texts stays in use: it has the fallback for texts that a language lacks.
    variants.erase(LanguageFile());
    base::TheFiles().SetVariants(std::move(variants));
    InitLanguage();
    TranslateConfigs();
    engine::SetWindowTitle(GetDesc("霜铁王冠记"));
    LocalConfig.SetConfig("currentLanguage", tag);
}

int Localization::GetLanguageIndex() const {
    for (size_t i = 0; i < LANGUAGES.size(); ++i)
        if (LANGUAGES[i].tag == tag_) return static_cast<int>(i + 1);
    return 0;
}

std::string Localization::GetLanguageName() const {
    int index = GetLanguageIndex();
    return index ? LANGUAGES[index - 1].name : std::string();
}
