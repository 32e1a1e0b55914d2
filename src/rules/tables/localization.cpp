#include "rules/tables/localization.h"

#include <nlohmann/json.hpp>

#include "base/files.h"
#include "base/log.h"
#include "base/markup.h"
#include "base/mismatch.h"
#include "base/text.h"
#include "rules/records/recordsource.h"
#include "rules/tables/config.h"
#include "rules/tables/serialize.h"
#include "rules/tables/settings.h"
#include "script/json.h"
#include "script/script.h"

const std::vector<Localization::Language> Localization::LANGUAGES{
    {"简体中文", ""}, {"繁体中文", "__tw"}, {"ENGLISH", "__en"}, {"泰文", "__th"}, {"韩文", "__kr"}};

Localization& Localization::Instance() {
    static auto* localization = new Localization;
    return *localization;
}

void Localization::InitLanguage() {
    texts_.clear();
    if (const std::string setting = SettingText("LANGUAGE"); !setting.empty()) sourceLanguage = setting;
    std::vector<std::string> names{DoApplyPicResourceObject(LanguageFile())};
    for (const char* tag : {"__en", ""})  // fallbacks for missing translations
        if (!tag_.empty() && tag_ != tag) names.push_back(LanguageFile(tag));
    // If the setting names a translation ("zh_cn__en"), the source language ("zh_cn") is the last
    // fallback.
    if (const size_t tag = sourceLanguage.find("__"); tag != std::string::npos)
        names.push_back("config/language/" + sourceLanguage.substr(0, tag) + ".json");
    for (const std::string& name : names) {
        nlohmann::json file;
        bool isThere = true;
        base::RunGuarded("language", [&] {
            isThere = base::TheFiles().ReadWithFallback(name, [&](const std::string& text) {
                file = nlohmann::json::parse(text, nullptr, false);
                if (!file.is_object()) throw base::Mismatch("%s isn't a language file", name);
            });
        });
        if (!isThere && name == names.front()) printMismatch("%s isn't a language file", name);
        if (!file.is_object()) continue;
        for (const auto& [key, value] : file.items()) {
            if (texts_.contains(key)) continue;
            Entry entry{value.is_string() ? value.get<std::string>() : value.dump(), {}, {}};
            if (value.is_array()) entry.list = script::ReadJson(entry.text, name).AsTable();
            if (entry.text.starts_with("function")) {
                try {
                    entry.function = script::Evaluate(entry.text, name + " " + key).AsFunction();
                } catch (const script::Error& error) {
                    printMismatch("can't convert language func of %s: %s", entry.text, error.what());
                    continue;
                }
            }
            texts_.emplace(key, std::move(entry));
        }
    }
}

script::Value Localization::Describe(const std::string& key,
                                     const std::vector<script::Value>& arguments) const {
    auto found = texts_.find(key);
    if (found != texts_.end() && found->second.list) return found->second.list;
    if (found != texts_.end() && found->second.function)
        return found->second.function.TryCallWith(script::Args(arguments.data(), arguments.size()));
    const std::string& text = found == texts_.end() ? key : found->second.text;
    return arguments.empty() ? text : TheRecordSource().DescribeForPlayer(key, text, arguments);
}

std::string Localization::FillIn(std::string text, const std::vector<script::Value>& arguments) {
    char placeholder[] = "{1}";
    for (const script::Value& argument : arguments) {
        if (argument.IsNil()) break;
        if (argument.type() >= script::Type::Table)
            throw std::invalid_argument(base::Format(
                "localization GetDesc text %s can't use param of type %s", text, TypeName(argument.type())));
        base::ReplaceAll(text, placeholder, argument.Text());
        ++placeholder[1];
    }
    return text;
}

std::vector<script::Value> Localization::DescribeAll(const std::string& key,
                                                     const std::vector<script::Value>& arguments) const {
    const auto found = texts_.find(key);
    if (found == texts_.end() || !found->second.function) return {Describe(key, arguments)};
    try {
        return found->second.function.CallAll(script::Args(arguments.data(), arguments.size()));
    } catch (const script::Error& error) {
        printMismatch("%s", error.what());
        return {};
    }
}

bool Localization::IsPlayerText(const std::string& text) const {
    return texts_.contains(text) || (tag_.empty() && !base::IsAscii(text));  // source texts need no entry
}

std::string Localization::Translate(const std::string& text) const {
    auto found = texts_.find(text);
    const bool isText = found != texts_.end() && !found->second.function && !found->second.list;
    return isText ? found->second.text : text;
}

std::string Localization::GetDescChnOnly(const std::string& text) const {
    if (base::IsAscii(text)) return text;
    std::string translated = Translate(text);
    return translated.empty() ? text : translated;
}

std::string Localization::ResolveServerText(const std::string& text, const MorePairs& more,
                                            bool isRich) const {
    std::optional<std::string> chosen;
    std::vector<Pairs> replacements;
    auto walk = [&](auto& self, const base::MarkupNode& node) -> void {
        if (node.name.empty() && !node.text.empty()) {
            if (!chosen || tag_.empty()) chosen = node.text;
        } else if (node.name == "lang") {
            if (!chosen || node.Attribute("tag") == tag_) chosen = std::string(node.Attribute("val"));
        } else if (node.name == "rep") {
            Pairs pairs;
            std::string list(node.Attribute("val"));
            for (size_t start = 0; start < list.size();) {
                size_t end = std::min(list.find(':', start), list.size());
                std::string pair = list.substr(start, end - start);
                if (size_t equals = pair.find('='); equals != std::string::npos)
                    pairs[pair.substr(0, equals)] = pair.substr(equals + 1);
                start = end + 1;
            }
            replacements.push_back(std::move(pairs));
        }
        for (const base::MarkupNode& child : node.children) self(self, child);
    };
    walk(walk, base::ReadMarkup(text));
    if (!chosen) return text;
    std::string shown = Translate(*chosen);
    auto fill = [&](const Pairs& pairs) {
        for (const auto& [name, value] : pairs)
            base::ReplacePlaceholder(shown, name,
                                     isRich ? base::EscapeMarkup(Translate(value)) : Translate(value));
    };
    for (const Pairs& pairs : replacements) {
        fill(pairs);
        if (more) fill(more(pairs));
    }
    return shown;
}

static std::string LanguageFilePath(const std::string& tag) { return "multi_language/info" + tag + ".lua"; }

bool Localization::FindLanguages() {
    const auto missing = std::ranges::find_if(LANGUAGES, [](const Language& language) {
        return !language.tag.empty() && !base::TheFiles().Exists(LanguageFilePath(language.tag));
    });
    multi_ = missing == LANGUAGES.end();
    if (!multi_) printInfo("LANGUAGE File not found %s", missing->tag);
    return multi_;
}

void Localization::SwitchTo(const std::string& tag) {
    tag_ = tag;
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

const std::string& Localization::DoApplyPicResourceObject(const std::string& path) const {
    auto found = files_.find(path);
    return found == files_.end() ? path : found->second;
}

std::string Localization::GetZhNum(int number) const {
    constexpr const char* numerals[] = {"一", "二", "三", "四", "五", "六", "七", "八", "九", "十"};
    return number >= 1 && number <= 10 ? Translate(numerals[number - 1]) : std::string();
}

std::string GetUserGreen(const std::string& text) { return "<font color='#2dcb70'>" + text + "</font>"; }
std::string GetUserRed(const std::string& text) { return "<font color='#d6483d'>" + text + "</font>"; }
