#include <gtest/gtest.h>

#include <filesystem>

#include "base/arguments.h"
#include "base/files.h"
#include "base/format.h"
#include "base/log.h"
#include "base/text.h"
#include "base/utf8.h"

using namespace base;

TEST(Format, FormatsArgumentsOfAnyType) {
    EXPECT_EQ(Format("create view %s useTime %f/%.2f", "a.b", 1, 2.5),
              "create view a.b useTime 1.000000/2.50");
    EXPECT_EQ(Format("0x%X %05d %d%%", 31, 42, 3.9), "0x1F 00042 3%");
    EXPECT_EQ(Format("%s %s %s", true, 0.5, int64_t{9007199254740993}), "true 0.5 9007199254740993");
    EXPECT_EQ(Format("%d %s", "text"), "text nil");
    EXPECT_EQ(Format("%-5s|%5s|%q %", "ab", "cd"), "ab   |   cd|%q %");
}

TEST(Arguments, OptionsAreReadFromAnyPlace) {
    std::vector<std::string> words{"fight", "--seed", "3", "file.lua", "--log", "--seed", "4"};
    std::vector<char*> pointers;
    for (std::string& word : words) pointers.push_back(word.data());
    Arguments arguments(static_cast<int>(pointers.size()), pointers.data(), "");
    int seed = 1, count = 2;
    arguments.Read("--seed", seed);
    arguments.Read("--random", count);
    EXPECT_EQ(seed, 4);  // ./play passes its own options before those of the player
    EXPECT_EQ(count, 2);
    EXPECT_TRUE(arguments.TakeFlag("--log"));
    EXPECT_EQ(arguments.Next(), "file.lua");
    arguments.ExitIfAnyLeft();
}

TEST(Utf8, DecodesTextAndReplacesBrokenBytes) {
    EXPECT_EQ(Utf8Decode("a盾\xff z"), (std::vector<char32_t>{'a', U'盾', 0xFFFD, ' ', 'z'}));
    for (const char* broken :
         {"\xed\xa0\x80", "\xc0\xaf", "\xf5\x80\x80\x80"})  // half a surrogate pair, overlong, above U+10FFFF
        EXPECT_EQ(Utf8Decode(broken)[0], 0xFFFD) << broken;
    std::string text;
    for (char32_t c : {U'é', U'盾', U'😀'}) Utf8Append(text, c);
    EXPECT_EQ(text, "é盾😀");
}

TEST(Text, IsSplitAndFilledIn) {
    EXPECT_EQ(Split("101,,110,"), (std::vector<std::string>{"101", "", "110"}));
    EXPECT_TRUE(Split("").empty());
    std::string text = "{name}, {name}{other}";
    ReplacePlaceholder(text, "name", "{name}");  // a player may choose this as a name
    EXPECT_EQ(text, "{name}, {name}{other}");
    ReplaceAll(text, "{name}", "");
    EXPECT_EQ(text, ", {other}");
}

[[gnu::noinline]] void BreaksInside() { throw std::runtime_error("broken"); }

TEST(Log, ErrorsReachTheHookOnceAndDontEndTheCaller) {
    std::vector<std::string> lines, errors;
    PrintFunc former = SetPrintFunc([&](const std::string& line) { lines.push_back(line); });
    SetErrorHook([&](const std::string& text, Harm) {
        errors.push_back(text);
        ReportError("inside the hook");
    });
    EXPECT_FALSE(RunGuarded("timer", [] { BreaksInside(); }));
    SetErrorHook(nullptr);
    SetPrintFunc(former);
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_TRUE(errors[0].starts_with("timer: broken"));
    // The stack begins at the function that threw, not at the one that caught.
    EXPECT_NE(errors[0].find("BreaksInside"), std::string::npos) << errors[0];
    EXPECT_EQ(lines.size(), 2u);
}

TEST(Log, AMissingPictureIsReportedOnceAndIsNoError) {
    std::vector<std::string> told, errors;
    BugReports() = [&](const std::string& text) { told.push_back(text); };
    SetErrorHook([&](const std::string& text, Harm) { errors.push_back(text); });
    for (int i = 0; i < 3; ++i) printFlaw("can't find picture %s", "a.png");
    SetErrorHook(nullptr);
    BugReports() = nullptr;
    EXPECT_EQ(told, std::vector<std::string>{"can't find picture a.png"});
    EXPECT_EQ(ReportedFlaws(), told);
    EXPECT_TRUE(errors.empty());
}

TEST(Files, CsbNamesFindXmlFilesOnlyInSearchPaths) {
    std::string folder = std::filesystem::temp_directory_path() / "files_test";
    Files::RemovePath(folder);
    ASSERT_TRUE(Files::WritePath(folder + "/ui/a/b.xml", "<Node/>"));
    ASSERT_TRUE(Files::WritePath(folder + "/secret.txt", "no"));
    Files files;
    files.AddSearchPath(folder + "/ui", true);
    EXPECT_EQ(files.Read("a/b.csb"), "<Node/>");
    EXPECT_FALSE(files.Exists("../secret.txt"));
    EXPECT_FALSE(files.Exists(folder + "/secret.txt"));
    files.SetWritablePath(folder);
    EXPECT_TRUE(files.Exists(folder + "/secret.txt"));
    EXPECT_EQ(files.List("a"), std::vector<std::string>{"b.xml"});
    Files::RemovePath(folder);
}
