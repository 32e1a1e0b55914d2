#include <gtest/gtest.h>

#include "app/controls/app.h"
#include "app/controls/common/reports.h"
#include "app/debug/datarows.h"
#include "app/debug/devconsole.h"
#include "app/debug/devprint.h"
#include "app/debug/versioncheck.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/scene.h"

using engine::TheEngine;

TEST(DevPrint, KeepsTheLastLinesWithTheirColours) {
    DevPrint.Start();
    auto last = [](int back = 0) { return *DevPrint.GetPrintLine(DevPrint.GetPrintAmount() - back); };
    base::Print("RGB:00ff00a\nb");
    EXPECT_EQ(last(1).log + last().log, "ab");
    EXPECT_EQ(last(1).color, (base::Color{0, 255, 0}));
    base::Print("RGB:zz00ff x");
    EXPECT_EQ(last().color, (base::Color{255, 0, 255}));
    base::Print("RGB:1");
    EXPECT_EQ(last().log, "");
    base::SetPrintFunc([former = base::SetPrintFunc(nullptr)](const std::string& line) { former(line); });
    for (int i = 0; i < 2001; ++i) base::Print("line " + std::to_string(i));
    EXPECT_EQ(DevPrint.GetPrintAmount(), 2000);
    EXPECT_EQ(DevPrint.GetPrintLine(1)->log, "line 1");
    EXPECT_FALSE(DevPrint.GetPrintLine(0) || DevPrint.GetPrintLine(2001));
}

namespace {

struct Gesture : testing::Test {
    void SetUp() override {
        MyApp::Start();
        DevConsole.Start();
        TheEngine().RunScene(engine::New<engine::Scene>());
        Hooks().testServer = true;
    }
    void TearDown() override {
        DevConsole.Close();
        Hooks().testServer = false;
    }
    void Tap(int fingers) {
        for (int i = 0; i < fingers; ++i) TheEngine().touches.Began(i, {100, 100});
        for (int i = 0; i < fingers; ++i) TheEngine().touches.Ended(i, {100, 100});
    }
};

}  // namespace

TEST_F(Gesture, ThreeTapsWithFourFingersOpenAndCloseTheConsole) {
    for (int fingers : {4, 1, 4, 4}) Tap(fingers);
    EXPECT_FALSE(DevConsole.IsOpen());
    Tap(4);
    ASSERT_TRUE(DevConsole.IsOpen());
    TheEngine().RunScene(engine::New<engine::Scene>());  // it follows to the next scene
    TheEngine().Step(0.1);
    EXPECT_TRUE(TheEngine().RunningScene()->Find("debug.devconsoleview"));
    for (int i = 0; i < 3; ++i) Tap(4);
    EXPECT_FALSE(DevConsole.IsOpen());
    Hooks().testServer = false;
    for (int i = 0; i < 3; ++i) Tap(4);
    EXPECT_FALSE(DevConsole.IsOpen());
}

TEST(ErrorHook, ReportsAndEndsWaitingOnceTheLoginModelIsThere) {
    InstallErrorHook();
    std::string reported;
    printError("before");
    Hooks().reportBug = [&](const std::string& text) { reported += text.substr(0, text.find('\n')) + ";"; };
    printError("first");
    printErrorWithoutThrow("second");
    EXPECT_EQ(reported, "first;second;");
    Hooks().testServer = true;
    std::string shown;
    Hooks().scriptError = [&](const std::string&, bool fatal) { shown += fatal ? "fatal" : "mild"; };
    printErrorWithoutThrow("third");
    EXPECT_EQ(shown, "mild");
    Hooks() = {};
    base::SetErrorHook(nullptr);
    TheEngine().Step(1.1);
}

TEST(DevConsole, ReadsTypedValuesAsTheProgramWritesThem) {
    RecordSchema::Column number{"level", false}, text{"name", true};
    EXPECT_EQ(TypedDatum(number, "12"), Datum(12));
    EXPECT_EQ(TypedDatum(text, " 012"), Datum(" 012"));
    for (const char* typed : {"012", "12.0", " 12", "+1", "", "x"}) EXPECT_THROW(TypedDatum(number, typed), std::runtime_error);
    EXPECT_EQ(FileChecksum("abc"), 26499u);
}
