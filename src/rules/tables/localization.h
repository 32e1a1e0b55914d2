// Texts in the player's language. The keys are the source texts in simplified Chinese.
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
    // Languages with a complete translation. The tag "" is simplified Chinese, the source language.
    static const std::vector<Language> LANGUAGES;
    static Localization& Instance();

    // Texts.
    void InitLanguage();  // reads the files of the current language
    script::Value Describe(const std::string& key, const std::vector<script::Value>& arguments) const;
    // Like Describe, but always a text: "" if a formula returns nothing.
    std::string TranslateWithValues(const std::string& key,
                                    const std::vector<script::Value>& arguments) const {
        const script::Value told = Describe(key, arguments);
        return told.IsNil() ? std::string() : told.Text();
    }
    // Replaces "{1}", "{2}" ... with the arguments.
    static std::string FillIn(std::string text, const std::vector<script::Value>& arguments);
    // All return values of a formula.
    std::vector<script::Value> DescribeAll(const std::string& key,
                                           const std::vector<script::Value>& arguments) const;
    // True for texts that players may see, false for internal ones.
    bool IsPlayerText(const std::string& text) const;
    // Translates a text of a layout or a table and keeps its placeholders. ASCII texts are returned
    // unchanged.
    std::string GetDescChnOnly(const std::string& text) const;
    using Pairs = std::map<std::string, std::string>;
    using MorePairs = std::function<Pairs(const Pairs&)>;
    // Resolves texts from the server that contain their own translations. `more` may add values to the pairs
    // of each `rep` element.
    std::string GetHtmlDesc(const std::string& text, const MorePairs& more = nullptr) const {
        return ResolveServerText(text, more, false);
    }
    // For rich text: names and other inserted values are escaped, so that they can't contain markup.
    std::string GetRichDesc(const std::string& text, const MorePairs& more = nullptr) const {
        return ResolveServerText(text, more, true);
    }
    std::string GetZhNum(int number) const;

    // Languages.
    bool FindLanguages();  // sets isMultiLanguage(): true if the files of all languages exist
    void SwitchTo(const std::string& tag);
    bool isMultiLanguage() const { return multi_; }
    const std::string& GetLanguageTag() const { return tag_; }
    int GetLanguageIndex() const;  // starting at 1; 0 if unknown
    std::string GetLanguageName() const;
    // The current language's version of a file, or the path itself if there is none.
    const std::string& DoApplyPicResourceObject(const std::string& path) const;

    std::string sourceLanguage = "zh_cn";  // name of the source language's file; can be set in the settings

  private:
    std::string LanguageFile(const std::string& tag = "") const {
        return "config/language/" + sourceLanguage + tag + ".json";
    }
    struct Entry {
        std::string text;
        script::Function function;  // the translation is what it returns
        script::Table list;  // several texts; the caller picks one
    };
    std::string ResolveServerText(const std::string& text, const MorePairs& more, bool isRich) const;
    // Like Describe without arguments, but never runs a formula, since the text comes from outside.
    std::string Translate(const std::string& text) const;

    std::unordered_map<std::string, Entry> texts_;
    std::map<std::string, std::string> files_;
    std::string tag_;
    bool multi_ = false;
};

inline Localization& localization = Localization::Instance();

// Translates a source text and replaces "{1}", "{2}" ... with the arguments.
template <class... T>
std::string GetDesc(const std::string& key, const T&... arguments) {
    return localization.TranslateWithValues(key, {script::Value(arguments)...});
}

std::string GetUserGreen(const std::string& text);  // for rich text
std::string GetUserRed(const std::string& text);
constexpr const char* userFont = "font/NotoSansHans-Regular.ttf";
