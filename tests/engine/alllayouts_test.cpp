// Checks that every layout of the game loads and that its pictures exist.
#include <gtest/gtest.h>

#include <filesystem>

#include "base/files.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/image.h"
#include "engine/layout.h"
#include "engine/layoutcheck.h"
#include "engine/picture.h"
#include "engine/scene.h"
#include "engine/text.h"
#include "script/json.h"

using namespace engine;

TEST(AllLayouts, LoadAndFindTheirPictures) {
    std::filesystem::path folder = base::TheFiles().FullPath("ui");
    int count = 0;
    const size_t known = base::ReportedFlaws().size();
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        std::string name = "ui/" + entry.path().lexically_relative(folder).replace_extension(".csb").string();
        if (entry.path().extension() != ".xml" || name.starts_with("ui/debug/")) continue;
        ++count;
        LoadLayout(name);
        for (const std::string& picture : LayoutPictures(name))
            EXPECT_TRUE(ThePictures().Find(picture))
                << name << " names a picture that doesn't exist: " << picture;
    }
    EXPECT_GT(count, 10);
    for (size_t i = known; i < base::ReportedFlaws().size(); ++i)
        if (base::ReportedFlaws()[i].starts_with("ui/")) ADD_FAILURE() << base::ReportedFlaws()[i];
}

// Layouts are written in Chinese. Texts in other languages are longer.
TEST(AllLayouts, HaveRoomForTheirTextsInEveryLanguage) {
    std::filesystem::path folder = base::TheFiles().FullPath("ui");
    auto faults = [](const std::string& layout) {
        auto scene = New<Scene>();
        TheEngine().RunScene(scene);
        NodePtr node = LoadLayout(layout);
        scene->AddChild(node);
        Size size = node->GetSize(), screen = scene->GetSize();
        node->SetPosition(node->Position() + Vec2{screen.width / 2, screen.height / 2} -
                          node->ToWorld({size.width / 2, size.height / 2}));
        std::vector<std::string> found = LayoutFaults(*scene);
        // Overlapping texts are mostly alternatives, of which the code shows one at a time.
        std::erase_if(found,
                      [](const std::string& fault) { return fault.find(" lies on ") != std::string::npos; });
        return found;
    };
    std::map<std::string, size_t> inChinese;
    std::vector<std::string> languages = base::TheFiles().List("config/language");
    std::ranges::sort(languages);  // Chinese, the source language, comes first
    for (const std::string& language : languages) {
        script::Table texts =
            script::ReadJson(*base::TheFiles().Read("config/language/" + language)).AsTable();
        TheLayoutHooks().text = [texts](const std::string& text) {
            script::Value translated = texts[text];
            // Some translations are functions that fill the label.
            const bool isFormula = !translated.IsNil() && translated.Text().starts_with("function");
            return translated.IsNil() || isFormula ? text : translated.Text();
        };
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            std::string name =
                "ui/" + entry.path().lexically_relative(folder).replace_extension(".csb").string();
            if (entry.path().extension() != ".xml" || name.starts_with("ui/debug/") ||
                name.starts_with("ui/editor/"))
                continue;
            std::vector<std::string> found = faults(name);
            if (language == languages.front()) inChinese[name] = found.size();
            if (found.size() <= inChinese[name]) continue;
            ADD_FAILURE() << name << " has texts that don't fit in " << language;
            for (const std::string& fault : found) ADD_FAILURE() << "    " << fault;
        }
    }
    TheLayoutHooks().text = nullptr;
}

TEST(LayoutFaults, AreReportedIfAPlayerWouldSeeThem) {
    auto scene = New<Scene>();
    TheEngine().RunScene(scene);
    auto panel = New<Image>("art/panel.png");
    panel->SetSlice(20);
    panel->SetSize({200, 100});
    panel->SetPosition(500, 300);
    auto add = [&](const std::string& words, Vec2 place) {
        auto text = New<Text>(words, 20);
        text->SetPosition(place);
        panel->AddChild(text);
        return text;
    };
    auto wide = add("a text that is far too wide", {100, 80});
    add("one", {50, 30});
    auto other = add("two", {60, 30});
    scene->AddChild(panel);
    EXPECT_EQ(LayoutFaults(*scene),
              (std::vector<std::string>{"\"a text that is far too wide\" leaves its panel",
                                        "\"one\" lies on \"two\""}));
    wide->SetText("short");
    other->SetVisible(false);
    EXPECT_TRUE(LayoutFaults(*scene).empty());
    wide->SetPosition(wide->GetSize().width / 2 + 1, 80);
    EXPECT_EQ(LayoutFaults(*scene), std::vector<std::string>{"\"short\" touches the edge of its panel"});
}

TEST(LayoutFaults, IncludePlaceholdersAndTagsInTexts) {
    auto scene = New<Scene>();
    TheEngine().RunScene(scene);
    auto text = New<Text>("", 20);
    scene->AddChild(text);
    // clang-format off
    for (const auto& [words, fault] : std::map<std::string, std::string>{
             {"还差{1}级", "{1}"},       {"（最多<font color='#04ff46'>+12%</font>）", "<font"}, {"romannum1 → Ⅱ", "romannum1"}, {"equipType_2", "equipType_2"},
             {"heroExp", "heroExp"},     {"nil级", "nil"},                                       {"%d个", "%d"},                 {"{name}", "{name}"},
             {"Lv.12 攻击+3.5%", ""},    {"20% off for 3d", ""},                                 {"a < b {", ""},                {"AB12", ""}, {"friend2,500, friend4000", ""},
             {"lord 30, Null-Arc", ""}}) {
        // clang-format on
        text->SetText(words);
        const std::vector<std::string> found = TextFaults(*scene);
        EXPECT_EQ(found.size(), fault.empty() ? 0 : 1) << words;
        if (!found.empty()) EXPECT_TRUE(found[0].ends_with(" shows " + fault)) << found[0];
    }
}
