// Checks that all texts for players exist in English, and that translations have the same placeholders as the
// original.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <regex>
#include <sstream>

#include "base/files.h"
#include "script/script.h"
#include "tables/read.h"

namespace {

using Texts = std::map<std::string, std::string>;

Texts TextsOf(const std::string& language) {
    return nlohmann::json::parse(*base::TheFiles().Read("config/language/zh_cn" + language + ".json"))
        .get<Texts>();
}

// Returns the placeholders, such as "{1}", "{name}", "${1#lv*2}" and "%.2hh", in sorted order, together with
// one "<font" for each coloured part.
std::vector<std::string> ValuesIn(const std::string& text) {
    static const std::regex value(R"(\$?\{\w[^}]*\}|%\.\d\w\w|<font)");
    std::vector<std::string> values;
    for (std::sregex_iterator found(text.begin(), text.end(), value), end; found != end; ++found)
        values.push_back(found->str());
    std::sort(values.begin(), values.end());
    return values;
}

bool IsChinese(const std::string& text) {
    return std::any_of(text.begin(), text.end(), [](char c) {
        return static_cast<unsigned char>(c) >= 0xE3 && static_cast<unsigned char>(c) < 0xEA;
    });
}

std::string ContentOf(const std::filesystem::path& path) {
    std::ifstream file(path);
    std::stringstream content;
    content << file.rdbuf();
    return content.str();
}

// Returns the string literals of C++ code, except logged ones, or the texts of a layout. Adjacent literals
// count as one text.
std::set<std::string> Quoted(const std::filesystem::path& path) {
    std::string text = ContentOf(path), piece;
    std::set<std::string> found;
    bool isCode = path.extension() != ".xml", isOpen = false;
    for (size_t i = 0; i < text.size(); ++i) {
        if (isOpen) {
            if (text[i] == '"') {
                isOpen = false;
                size_t next = text.find_first_not_of(" \n", i + 1);
                if (isCode && next != std::string::npos && text[next] == '"') continue;
                found.insert(std::exchange(piece, {}));
            } else if (text[i] == '\\' && isCode) {
                piece += text[++i] == 'n' ? '\n' : text[i];
            } else {
                piece += text[i];
            }
        } else if (isCode && text.compare(i, 10, "printInfo(") == 0) {
            i = text.find(';', i);
        } else if (isCode ? text.compare(i, 2, "//") == 0 : text.compare(i, 4, "<!--") == 0) {
            i = text.find(isCode ? "\n" : "-->", i);
        } else if (text[i] == '"' && (!isCode || text[i - 1] != '\'')) {
            isOpen = true;
        }
    }
    // Finds the texts of a layout: <Text>...</Text>, <Rich><![CDATA[...]]></Rich>
    static const std::regex inside(R"(<!\[CDATA\[((?:[^\]]|\](?!\]))*)|>([^<]*[^<>])</(?!font))");
    for (std::sregex_iterator match(text.begin(), text.end(), inside), end; !isCode && match != end; ++match)
        found.insert((*match)[1].matched ? (*match)[1] : (*match)[2]);
    return found;
}

}  // namespace

TEST(Languages, KeepAllPlaceholders) {
    Texts source = TextsOf(""), english = TextsOf("__en");
    for (const std::string& file : base::TheFiles().List("config/language")) {
        const std::string language = file.substr(5, file.rfind('.') - 5);  // "zh_cn__en.json"
        if (language.empty()) continue;
        Texts texts = TextsOf(language);
        for (const auto& [key, inEnglish] : english) {
            std::string original = source.contains(key) ? source[key] : key;
            if (!texts.contains(key)) {  // players see the English text until it is translated
                std::printf("%s has no translation of %s\n", language.c_str(), key.c_str());
                continue;
            }
            const std::string& text = texts[key];
            if (original.starts_with("function") || text.starts_with("function")) {
                EXPECT_NO_THROW(script::Evaluate(text, key).AsFunction()) << language << " " << key;
            } else {
                EXPECT_EQ(ValuesIn(text), ValuesIn(original)) << language << " " << key << "\n" << text;
            }
        }
    }
}

TEST(Languages, ContainTheTextsOfCodeAndLayouts) {
    Texts source = TextsOf(""), english = TextsOf("__en");
    std::filesystem::path layouts = base::TheFiles().FullPath("ui"), code = layouts / "../../src";
    int count = 0;
    for (const std::filesystem::path& folder : {layouts, code}) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            std::string path = entry.path().lexically_relative(folder).string();
            bool isForDevelopers = path.starts_with("engine/") || path.find("editor") != std::string::npos ||
                                   path.find("debug") != std::string::npos;
            if (!entry.is_regular_file() || isForDevelopers) continue;
            for (std::string text : Quoted(entry.path())) {
                // The text in "{title:...}" is the default title.
                static const std::regex setting(R"(\{[a-z]+:([^}]*)\})");
                if (text.starts_with('{')) text = std::regex_replace(text, setting, "$1");
                // Some keys are concatenated, such as "攻击" + "描述".
                auto isPart = [&](const auto& pair) {
                    return pair.first.starts_with(text) || pair.first.ends_with(text);
                };
                if (!IsChinese(text) || std::any_of(source.begin(), source.end(), isPart)) continue;
                ++count;
                EXPECT_TRUE(english.contains(text)) << path << " has a text without translation: " << text;
            }
        }
    }
    EXPECT_GT(count, 1000);
}

// Some texts contain numbers of the rules. They are found by the rest of the text.
TEST(Languages, TellTheNumbersOfTheRules) {
    using Numbers = std::vector<double>;
    const script::Table war = tables::Read("constants/war"), base = tables::Read("constants/base");
    Numbers hours = base.Sub("FoodAllowanceTime").Numbers();
    for (double& time : hours) time /= 3600;
    const std::pair<const char*, Numbers> rules[] = {
        {"级以内，自动恢复一半兵力", {war.Sub("War_ProtectLevel").Number(1)}},
        {"点后两小时内可领取", hours},
        {"能领到的粮食补助越多", hours}};
    static const std::regex number(R"(\d+)");
    size_t count = 0;
    for (const auto& [text, inEnglish] : TextsOf("__en"))
        for (const auto& [rest, expected] : rules) {
            if (text.find(rest) == std::string::npos) continue;
            Numbers told;
            for (std::sregex_iterator match(text.begin(), text.end(), number), end; match != end; ++match)
                told.push_back(std::stod(match->str()));
            EXPECT_EQ(told, expected) << text;
            ++count;
        }
    EXPECT_EQ(count, std::size(rules));
}

TEST(Languages, ContainTheAnswersOfTheServer) {
    Texts english = TextsOf("__en");
    std::filesystem::path server = std::filesystem::path(base::TheFiles().FullPath("ui")) / "../../devserver";
    const std::regex refusal(R"re(Require\([^;]*"([^"]+)"\);)re");
    int count = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(server)) {
        if (entry.path().extension() != ".cpp") continue;
        std::string text = ContentOf(entry.path());
        for (std::sregex_iterator match(text.begin(), text.end(), refusal), end; match != end; ++match) {
            if (!IsChinese((*match)[1])) continue;  // a message for developers
            ++count;
            EXPECT_TRUE(english.contains((*match)[1]))
                << entry.path() << " has a text without translation: " << (*match)[1];
        }
    }
    EXPECT_GT(count, 100);
}

TEST(Languages, ContainTheMessagesOfServerLords) {
    Texts english = TextsOf("__en");
    const std::string folder = base::TheFiles().FullPath("ui") + "/../../devserver/";
    const std::string people = ContentOf(folder + "people.lua");
    std::set<std::string> said;
    for (const script::Entry& occasion :
         script::Evaluate(people, "people.lua").AsTable().Sub("lines").Entries())
        for (const script::Entry& line : occasion.value.AsTable().Entries()) said.insert(line.value.Text());
    const std::string written = people + ContentOf(folder + "world/talk.lua");
    const std::regex text(R"re((?:outDesc|inDesc|content) = "([^"]+)")re");
    for (std::sregex_iterator match(written.begin(), written.end(), text), end; match != end; ++match)
        said.insert((*match)[1]);
    for (const std::string& line : said) EXPECT_TRUE(english.contains(line)) << line;
    EXPECT_GT(said.size(), 60u);
}

// Values that are filled into a text are translated too if the translations contain them, but a player's name
// must stay as it is.
TEST(Languages, DontContainTheNamesOfServerLords) {
    Texts english = TextsOf("__en");
    const std::string people =
        ContentOf(std::filesystem::path(base::TheFiles().FullPath("ui")) / "../../devserver/people.lua");
    const std::regex name(R"re(name = "([^"]+)")re");
    int count = 0;
    for (std::sregex_iterator match(people.begin(), people.end(), name), end; match != end; ++match, ++count)
        EXPECT_FALSE(english.contains((*match)[1])) << (*match)[1];
    EXPECT_GT(count, 20);
}
