#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include "app/controls/app.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/reports.h"
#include "app/debug/datarows.h"
#include "app/debug/devconsole.h"
#include "app/debug/devprint.h"
#include "app/debug/remoteconsole.h"
#include "app/debug/versioncheck.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "packages/mvc/framemonitor.h"
#include "support/openline.h"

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
    TheEngine().RunScene(engine::New<engine::Scene>());  // the console moves to the next scene
    TheEngine().Step(0.1);
    EXPECT_TRUE(TheEngine().RunningScene()->Find("debug.devconsoleview"));
    for (int i = 0; i < 3; ++i) Tap(4);
    EXPECT_FALSE(DevConsole.IsOpen());
    Hooks().testServer = false;
    for (int i = 0; i < 3; ++i) Tap(4);
    EXPECT_FALSE(DevConsole.IsOpen());
}

TEST(ErrorHook, ReportsErrorsAndEndsWaiting) {
    InstallErrorHook();
    std::string reported;
    printError("before");
    Hooks().reportBug = [&](const std::string& text) { reported += text.substr(0, text.find('\n')) + ";"; };
    const SilentConnection line;
    const auto ask = [] { MsgDelegate.SendSimpleWaitingMsg(9000, {}, true, nullptr, nullptr); };
    ask();
    printError("first");
    EXPECT_FALSE(MsgDelegate.IsWaiting(9000));
    ask();
    printErrorWithoutThrow("second");
    EXPECT_TRUE(MsgDelegate.IsWaiting(9000));
    MsgDelegate.Reset();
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

TEST(DevConsole, AcceptsOnlyValuesThatFitTheColumn) {
    RecordSchema::Column number{"level", false}, text{"name", true};
    EXPECT_EQ(ParseDatum(number, "12"), Datum(12));
    EXPECT_EQ(ParseDatum(text, " 012"), Datum(" 012"));
    for (const char* typed : {"012", "12.0", " 12", "+1", "", "x"})
        EXPECT_THROW(ParseDatum(number, typed), std::runtime_error);
    EXPECT_EQ(base::FileChecksum("abc"), 26499u);
}

TEST(DevConsole, AnswersOnTheLoopbackAddress) {
    DevPrint.Start();
    base::Print("the last line");
    int port = OpenRemoteConsole(0);
    ASSERT_GT(port, 0);
    int client = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{AF_INET, htons(static_cast<uint16_t>(port)), {htonl(INADDR_LOOPBACK)}, {}};
    ASSERT_EQ(connect(client, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    ASSERT_EQ(send(client, "log 1\n", 6, 0), 6);
    TheEngine().Step(0.3);
    char answer[100] = {};
    recv(client, answer, sizeof answer - 1, MSG_DONTWAIT);
    EXPECT_STREQ(answer, "the last line\n\n> ");
    close(client);
    client = socket(AF_INET, SOCK_STREAM, 0);
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK + 1);
    EXPECT_NE(connect(client, reinterpret_cast<sockaddr*>(&address), sizeof address), 0)
        << "the console answers on no other address";
    close(client);
    TheEngine().Step(0.2);
}

TEST(FrameMonitor, ReportsTheSlowestWorkOnceTheTotalIsHighEnough) {
    struct Busy : base::Clock {
        double used = 0;
        double ProcessorTime() override { return used; }
    } clock;
    base::SetClock(&clock);
    FrameMonitor monitor;
    std::string report;
    monitor.show = [&](const std::string& text) { report = text; };
    auto work = [&](const char* name, double seconds, const std::function<void()>& inside = nullptr) {
        monitor.StartFrameOpt(name);
        clock.used += seconds;
        if (inside) inside();
        monitor.EndFrameOpt(name);
    };
    for (int i = 0; i < 2; ++i) {
        work("touch", 0.1, [&] { work("build", 0.1); });
        monitor.Report(0.016);
        EXPECT_EQ(report, "");
    }
    work("draw", 0.15);
    monitor.Report(0.016);
    base::SetClock(nullptr);
    EXPECT_EQ(report,
              "#frame time 0.550000/0.016000\n#1 time 0.200000(2)|touch\n#2 time 0.150000(1)|draw\n"
              "#3 time 0.100000(2)|build@touch");
}
