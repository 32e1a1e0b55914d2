// Texts in the player's language. All texts are written in simplified Chinese and looked up here.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

#include "script/value.h"

class Localization {
  public:
    struct Language {
        std::string name, tag;
    };
    static const std::vector<Language>
        LANGUAGES;  // that are complete; tag "" is simplified Chinese, the source
    static Localization& Instance();

    // Texts.
    void InitLanguage();  // reads the current language's file
    script::Value Describe(const std::string& key, const std::vector<script::Value>& arguments) const;
    // The same as a text: empty where a formula says nothing.
    std::string Say(const std::string& key, const std::vector<script::Value>& arguments) const {
        const script::Value told = Describe(key, arguments);
        return told.IsNil() ? std::string() : told.Text();
    }
    // A formula may give several.
    std::vector<script::Value> DescribeAll(const std::string& key,
                                           const std::vector<script::Value>& arguments) const;
    bool Knows(const std::string& text) const;  // written for players, not for developers
    // The translation of a text of layouts and tables; placeholders stay. Plain ASCII stays as it is.
    std::string GetDescChnOnly(const std::string& text) const;
    // Server texts that carry their own variants. The function may add values to the pairs of each `rep` element.
    using Pairs = std::map<std::string, std::string>;
    using MorePairs = std::function<Pairs(const Pairs&)>;
    std::string GetHtmlDesc(const std::string& text, const MorePairs& more = nullptr) const {
        return Resolved(text, more, false);
    }
    // For a rich text: names and whatever else fills its places are no markup.
    std::string GetRichDesc(const std::string& text, const MorePairs& more = nullptr) const {
        return Resolved(text, more, true);
    }
    std::string GetZhNum(int number) const;

    // Languages.
    void DefaultLanguage();
    std::string GetDeviceLanguageTag() const;
    void SetMultiLanguage(const std::string& tag);
    bool isMultiLanguage() const { return multi_; }
    const std::string& GetLanguageTag() const { return tag_; }
    int GetLanguageIndex() const;  // from 1, 0 when unknown
    std::string GetLanguageName() const;
    // A file's variant in the current language, or its own name.
    const std::string& DoApplyPicResourceObject(const std::string& path) const;

    std::string sourceLanguage = "zh_cn";  // names the language file; a setting

  private:
    std::string LanguageFile(const std::string& tag = "") const {
        return "config/language/" + sourceLanguage + tag + ".json";
    }
    struct Entry {
        std::string text;
        script::Function function;  // shows what it returns
        script::Table list;  // of texts, from which the caller chooses
    };
    std::string Resolved(const std::string& text, const MorePairs& more, bool isRich) const;
    // Like a lookup without arguments, but text from outside never runs a formula.
    std::string Translated(const std::string& text) const;

    std::unordered_map<std::string, Entry> texts_;
    std::map<std::string, std::string> files_;
    std::string tag_;
    bool multi_ = false;
};

inline Localization& localization = Localization::Instance();

// The text to show for a source text, "{1}", "{2}" ... filled with the arguments.
template <class... T>
std::string GetDesc(const std::string& key, const T&... arguments) {
    return localization.Say(key, {script::Value(arguments)...});
}

std::string GetUserGreen(const std::string& text);  // for rich texts
std::string GetUserRed(const std::string& text);
constexpr const char* userFont = "font/NotoSansHans-Regular.ttf";
