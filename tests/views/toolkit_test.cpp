#include "app/controls/hugelistutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/musicutil.h"
#include "app/controls/nexttime.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/timeutil.h"
#include "base/clock.h"
#include "base/files.h"
#include "engine/audio.h"
#include "engine/picture.h"
#include "engine/skeleton.h"
#include "engine/text.h"
#include "packages/resource/resource.h"
#include "rules/clock/synctimer.h"
#include "rules/records/cached.h"
#include "rules/records/changes.h"
#include "support/game.h"

using namespace engine;

TEST(TimeTexts, FollowTheirFormats) {
    for (auto [format, seconds, text] : {std::tuple("%.2hh:%.2mm:%.2ss", 3723, "01:02:03"),
                                         {"%.2hh:%.2mm:%.2ss", 360000, "100:00:00"},
                                         {"%.2mm:%.2ss", 3723, "62:03"},
                                         {"%.2mm : %.2ss", 125, "02 : 05"},
                                         {"soon", 5, "soon"}})
        EXPECT_EQ(FormatTime(format, seconds), text);
    constexpr int day = 86400;
    struct Case {
        const char* format;
        int seconds;
        bool skipZero;
        int maxUnits;
        const char* text;
    };
    for (const Case& c : {Case{"ddhhmmss", day + 3661, false, 0, "1天1时1分1秒"},
                          {"ddhhmmss", day + 1, false, 0, "1天0时0分1秒"},
                          {"ddhhmmss", day + 1, true, 0, "1天1秒"},
                          {"ddhhmmss", 0, true, 0, "0秒"},
                          {"ddhhmmss", day + 3661, false, 2, "1天1时"},
                          {"ddhhmmss", day + 60, true, 2, "1天1分"},
                          {"ddhhmmss", 2 * day + 27200, true, 3, "2天7时33分"},
                          {"hhmmss", day + 3661, false, 0, "25时1分1秒"},
                          {"hhmmss", 3600, false, 2, "1时0分"},
                          {"ddhhmm", 59, false, 0, "0分"},
                          {"soon", 59, false, 0, ""}})
        EXPECT_EQ(DescTime(c.format, c.seconds, {c.skipZero, c.maxUnits}), c.text) << c.format << c.seconds;
    EXPECT_EQ(DescTime("hhmmss", 65, {.maxUnits = 1, .words = {{"mm", "m"}}}), "1m");

    int64_t time = SyncTimer.GetLocalTime({.year = 2017, .month = 7, .day = 14, .hour = 10, .minute = 40});
    EXPECT_EQ(FormatStrTime("2017/7/14 10:40:00"), time);
    EXPECT_EQ(FormatStrTime(5), 5);
    for (const char* bad : {"2017/7/14", "2017/7/14  10:40:00", "2017/7/14 10:40", ""})
        EXPECT_FALSE(FormatStrTime(bad)) << bad;
    DayTime day14 = GetYMDT(time);
    EXPECT_EQ(std::tuple(day14.year, day14.month, day14.day, day14.seconds), std::tuple(2017, 7, 14, 38400));
    EXPECT_EQ(GetNextDayTime(time), FormatStrTime("2017/7/15 0:00:00"));
}

namespace {
struct Toolkit : Game {
    std::shared_ptr<Node> holder = New<Node>();
    std::string log;
    void SetUp() override {
        Game::SetUp();
        holder->SetPosition(400, 300);
        Scene().AddChild(holder);
    }
    void TearDown() override {
        holder.reset();
        Game::TearDown();
    }
    static int References(const std::string& url) { return RES.loader.RefCount(url); }
    static std::string IconOf(Node& node) {
        if (auto* image = dynamic_cast<Image*>(&node)) return image->IsVisible() ? image->PictureName() : "";
        for (const NodePtr& child : node.Children())
            if (std::string icon = IconOf(*child); !icon.empty()) return icon;
        return "";
    }
    void Wait(const std::function<bool()>& done) {
        for (int i = 0; i < 5000 && !done(); ++i) {  // large pictures of earlier tests may be loaded first
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            Step();
        }
        EXPECT_TRUE(done());
    }
};
}  // namespace

TEST_F(Toolkit, CountdownsPauseOutsideTheSceneAndEndOnce) {
    base::ManualClock clock;
    base::SetClock(&clock);
    auto text = New<engine::Text>();
    text->SetTemplate("剩余 {1}");  // simulates a text from a layout
    text->SetText("已结束");
    holder->AddChild(text);
    Step(std::ceil(SyncTimer.Now()) - SyncTimer.Now() + 0.02);  // waits for the beginning of a second
    int64_t now = SyncTimer.GetServerTime();
    SetTimeCountDown(
        *text, "%.2mm:%.2ss", now + 3, [this] { log += "end "; },
        [this](int64_t left) { log += std::to_string(left) + " "; });
    EXPECT_EQ(text->GetText(), "剩余 00:03");
    holder->RemoveFromParent(false);
    Step(2);
    Scene().AddChild(holder);
    Step(0.1);
    EXPECT_EQ(text->GetText(), "剩余 00:01");
    Step(3);
    EXPECT_TRUE(log.starts_with("3 1 ") && log.ends_with("1 end ")) << log;
    StopTimeCountDown(*text);
    text->SetText("x");
    Step(2);
    EXPECT_EQ(text->GetText(), "x");
    base::SetClock(nullptr);
}

TEST_F(Toolkit, ACountdownStartsAgainForTheNextTime) {
    base::ManualClock clock;
    base::SetClock(&clock);
    auto text = New<engine::Text>();
    holder->AddChild(text);
    constexpr int64_t apart = 10;
    // The next multiple of `apart` seconds, which may be the current second.
    const auto next = [] { return (SyncTimer.GetServerTime() + apart - 1) / apart * apart; };
    Step(static_cast<double>(next()) - SyncTimer.Now() + 0.1);
    CountDownToNext(*text, next, [this] { log += "!"; });
    EXPECT_EQ(text->GetText() + log, "00:00:00!");
    CountDownToNext(*text, next, [this] { log += "!"; });  // the view is drawn again within the same second
    EXPECT_EQ(log, "!");
    Step(3.5);
    EXPECT_EQ(text->GetText(), "00:00:07");
    Step(20);
    EXPECT_EQ(log, "!!!");
    clock.SetDeviceTime(clock.DeviceTime() + apart);  // the game was in the background
    CountDownToNext(*text, next, [this] { log += "?"; });
    Step(2);
    EXPECT_EQ(log, "!!!?");
    base::SetClock(nullptr);
}

TEST_F(Toolkit, IconsShowTheLastRequestAndReleaseTheirReferences) {
    RES.loader.gc();  // drops pictures of earlier tests, which no node uses any more
    const std::string first = "icon/other/guwu.png", last = "icon/other/invest.png";
    SetIconCompleteCallBack(*holder, "test", [this] { log += "!"; });
    EXPECT_TRUE(SetIcon(*holder, "other/guwu", {.async = false}));
    EXPECT_FALSE(SetIcon(*holder, "other/guwu"));
    EXPECT_EQ(IconOf(*holder) + log, first + "!");
    SetIcon(*holder, "other/contribution");
    SetIcon(*holder, "other/invest", {.stencil = "clipping/herohead"});
    Wait([&] { return IconOf(*holder) == last; });
    EXPECT_EQ(log, "!!");
    EXPECT_EQ(References("icon/other/contribution.png"), 0);
    EXPECT_EQ(References(last), 1);
    EXPECT_TRUE(dynamic_cast<ClippingNode*>(holder->Children().at(0).get()));
    SetIcon(*holder, "");
    EXPECT_TRUE(holder->Children().empty());

    SetIcon(*holder, "#common/star1.png", {.async = false});
    EXPECT_EQ(IconOf(*holder), "common/star1.png");
    SetIcon(*holder, "other/attack1");
    holder->RemoveFromParent();
    Wait([&] { return References("icon/other/attack1.png") == 0; });
    EXPECT_EQ(References(first) + References(last), 0);
    EXPECT_TRUE(holder->Children().empty());
}

TEST_F(Toolkit, SkeletonsCallBackOnceAndTappedSoldiersAttack) {
    EXPECT_TRUE(IsSkeletonExist("skeleton/ui/warwall"));
    SetSkeletonAnima(*holder, "skeleton/ui/warwall", "effect1", [this] { log += "end"; });
    Wait([&] { return !holder->Children().empty(); });
    Step(1);
    EXPECT_EQ(log, "end");
    EXPECT_TRUE(SetSkeletonAnima(*holder, "skeleton/ui/warwall", "wall_idle"));
    EXPECT_FALSE(SetSkeletonAnima(*holder, "skeleton/ui/warwall", "wall_idle"));
    Step(3);
    EXPECT_EQ(holder->Children().size(), 1u);
    SetSkeletonAnima(*holder, "");
    EXPECT_TRUE(holder->Children().empty());

    auto click = New<Widget>();
    click->SetSize({100, 100});
    Scene().AddChild(click);
    SetSoldierModel(*holder, "1101", click.get());
    Wait([&] { return !holder->Children().empty(); });
    auto& soldier = dynamic_cast<Skeleton&>(*holder->Children().at(0));
    click->Click();
    EXPECT_EQ(soldier.PlayingAnimation(), "attack");
    Step(1);
    EXPECT_EQ(soldier.PlayingAnimation(), "idle");
}

TEST_F(Toolkit, IconsAddedLaterGetTheQualitysColour) {
    auto panel = New<Node>();
    auto label = New<engine::Text>("名");
    auto frame = New<Image>("art/slotframe.png");
    panel->AddChild(label);
    panel->AddChild(frame);
    holder->AddChild(panel);
    SetQuality(*panel, 4);
    SetIcon(*frame, "currency/gold", {.async = false});
    Color purple = GetQualityColor(4);
    EXPECT_EQ(label->TextColor(), purple);
    EXPECT_EQ(frame->Tint(), purple);
    EXPECT_EQ(frame->Children().at(0)->Tint(), purple);
    EXPECT_EQ(GetQualityByColor(frame->Tint()), 4);
    EXPECT_EQ(GetQualityColor(7), (Color{255, 255, 255}));
    for (auto [tiredness, effect, icon] : {std::tuple(30., "0", 0),
                                           {31., "0", -1},
                                           {60., "-30", -1},
                                           {65., "-60", -2},
                                           {99.5, "-90", -3},
                                           {100., "-99", -3}}) {
        EXPECT_EQ(GetTiredEffect(tiredness), effect);
        EXPECT_EQ(GetTiredIcon(tiredness).value_or(0), icon);
    }
}

namespace {
const ViewClass city{"test.city", {.music = "audio/music/city.mp3"}, Make<ViewBase>};
const ViewClass war{"test.war", {.music = "audio/music/world.mp3"}, Make<ViewBase>};
}  // namespace

TEST_F(Toolkit, MusicFollowsTheTopmostView) {
    Audio& audio = TheAudio();
    EnableBGM(true);
    Scene().AddChild(AppStatic->createView("test.city"));
    Step(1.5);
    EXPECT_EQ(audio.Music(), "audio/music/city.mp3");
    EXPECT_EQ(audio.MusicVolume(), 1);
    ViewPtr popup = AppStatic->createView("test.war");
    Scene().AddChild(popup);
    Step(0.35);
    EXPECT_EQ(audio.Music(), "audio/music/city.mp3");  // is fading out
    EXPECT_LT(audio.MusicVolume(), 1);
    Step(1);
    EXPECT_EQ(audio.Music(), "audio/music/world.mp3");
    EnableBGM(false);
    Step(0.5);
    EXPECT_EQ(audio.MusicVolume(), 0);
    EXPECT_EQ(audio.Music(), "audio/music/world.mp3");  // goes on without sound
    EnableBGM(true);
    popup->RemoveFromParent();
    Step(1.5);
    EXPECT_EQ(audio.Music(), "audio/music/city.mp3");

    const std::string effect = "audio/sound/base/lvup.mp3";
    PreloadEffect("audio/sound/base");
    EXPECT_TRUE(audio.IsLoaded(effect));
    Step(20);
    PlayEffect(effect);
    Step(20);
    EXPECT_TRUE(audio.IsLoaded(effect));
    EXPECT_FALSE(audio.IsLoaded("audio/sound/base/occupy.mp3"));
    Step(40);
    EXPECT_FALSE(audio.IsLoaded(effect));
}

TEST_F(Toolkit, ADeliveredSoundIsHeardEachTime) {
    const std::string folder = base::TheFiles().WritablePath() + "delivered",
                      sound = "audio/sound/combat/soldier/horse";
    base::Files::WritePath(folder + "/" + sound + ".wav",
                           *base::TheFiles().Read("audio/sound/base/lvup.mp3"));
    base::TheFiles().AddSearchPath(folder, true);
    for (int i = 0; i < 3; ++i) {
        PlayEffect(sound + ".mp3");
        Step(0.1);
    }
    EXPECT_TRUE(engine::TheAudio().IsLoaded(sound + ".mp3"));
    EXPECT_FALSE(engine::TheAudio().IsLoaded(sound + "-2.mp3"))
        << "variants of the game's own sound don't belong to a delivered one";
    base::Files::RemovePath(folder);
    base::TheFiles().ForgetFoundPaths();
}

// The list assumes a height of 40 for each row. The real heights are 20 to 100.
TEST_F(Toolkit, ALongListMeasuresVisibleRowsWithoutMovingThem) {
    constexpr int count = 5000;
    const auto heightOf = [](const script::Value& row) {
        return static_cast<float>(20 + row.Int() * 37 % 81);
    };
    const auto rows = [](int newest, int oldest) {
        ListRows list;
        for (int i = newest; i >= oldest; --i) list.push_back(i);
        return list;
    };
    for (const bool fromBottom : {true, false}) {
        std::set<int64_t> measured;
        auto list = New<HugeList>(Size{200, 300},
                                  HugeListOptions{.make = [] { return New<Node>(); },
                                                  .heightOf =
                                                      [&](const script::Value& row, std::optional<float>) {
                                                          measured.insert(row.Int());
                                                          return heightOf(row);
                                                      },
                                                  .guess = [](const script::Value&) { return 40.f; },
                                                  .hideStatus = true,
                                                  .fromBottom = fromBottom},
                                  rows(count, 1), true);
        holder->AddChild(list);
        const auto inMiddle = [&] {
            const Vec2 middle = list->ToWorld({100, 150});
            for (int index = 0; index < count; ++index)
                if (const CellPtr cell = list->CellAt(index); cell && cell->WorldBox().Contains(middle))
                    return index;
            return -1;
        };
        const auto placeOf = [&](int index) { return list->CellAt(index)->WorldBox().y; };
        const float step = fromBottom ? -7 : 7;
        for (int steps = 0; steps < 200; ++steps) {
            const int row = inMiddle();
            ASSERT_GE(row, 0) << "the list must have no gaps";
            EXPECT_FLOAT_EQ(list->CellAt(row)->GetSize().height,
                            heightOf(list->Rows()[static_cast<size_t>(row)]));
            const float before = placeOf(row);
            list->SetOffset(list->Offset() + Vec2{0, step});
            EXPECT_NEAR(placeOf(row) - before, step, 0.1);
        }
        list->SetOffset(fromBottom ? list->MinimumOffset() : list->MaximumOffset());
        EXPECT_TRUE(list->CellAt(count - 1)) << "a jump to the end shows the last row";
        EXPECT_LT(measured.size(), 100u);
        if (!fromBottom) continue;
        list->SetOffset(list->MinimumOffset() * 0.5f);
        const int row = inMiddle();
        const float before = placeOf(row);
        list->Update(rows(count + 3, 2), true);  // three rows were added, and the oldest one was removed
        EXPECT_NEAR(placeOf(row + 3), before, 0.5);
        list->SetOffset({0, 0});
        list->Update(rows(count + 4, 2), true);
        EXPECT_TRUE(list->CellAt(0)) << "a player who reads the newest row sees the next one";
    }
}

TEST_F(Toolkit, AHugeListIsRedrawnForRowsThatAppearLater) {
    static constexpr const char* told = "test.lastRow";
    auto list = New<HugeList>(Size{200, 100}, HugeListOptions{.make = [] { return New<Node>(); },
                                                              .cellHeight = 60,
                                                              .update =
                                                                  [](Node&, int64_t row) {
                                                                      if (row == 6)
                                                                          ReadTracker::TrackEvent(told);
                                                                  }});
    holder->AddChild(list);
    int drawings = 0;
    std::function<void()> draw = [&] {
        const KeepCurrent kept(*list, draw);
        ++drawings;
        list->Update({1, 2, 3, 4, 5, 6}, true);
    };
    draw();
    list->SetOffset(list->MaximumOffset());
    DispatchPlayerDataChangeImmediately(told);
    Step(0.1);
    EXPECT_EQ(drawings, 2);
}

TEST_F(Toolkit, AHugeListAsksForMoreOnceEachTime) {
    auto rows = [](int count) {
        ListRows list;
        for (int i = 0; i < count; ++i) list.push_back(i);
        return list;
    };
    int asked = 0;
    auto list = New<HugeList>(
        Size{200, 300},
        HugeListOptions{.make = [] { return New<engine::Text>("", 20); },
                        .update = [](Node& view, const script::Value& row,
                                     int) { static_cast<engine::Text&>(view).SetText(row.Text()); },
                        .loadMore = [&] { ++asked; }});
    holder->AddChild(list);
    Step(0.1);
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(Text("loadDesc"), "正在加载...");
    list->OnLoadFailed();
    Step(1);
    EXPECT_EQ(asked, 1);
    Step(5);
    EXPECT_EQ(asked, 2) << "the list asks again a while after a refusal";
    list->Update(rows(50), false);
    Step(0.1);
    EXPECT_EQ(asked, 2);
    EXPECT_EQ(list->cellHeight["0"], 24);
    list->SetOffset(list->MaximumOffset());
    Step(0.1);
    EXPECT_EQ(asked, 3);
    NodePtr last = list->CellAt(49);
    float place = last->WorldBox().y;
    list->Update(rows(60), true);
    Step(0.1);
    EXPECT_NEAR(list->CellAt(49)->WorldBox().y, place, 0.1);
    list->SetOffset(list->MaximumOffset());
    Step(0.1);
    EXPECT_EQ(asked, 3);
    EXPECT_TRUE(Shows("emptyDesc"));
    EXPECT_FALSE(Shows("loadDesc"));
}
