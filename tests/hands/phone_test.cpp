// The game on a phone, with other screen sizes, thick fingers and phone calls.
#include <SDL_mixer.h>

#include "app/controls/feedback.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "base/files.h"
#include "channel/channel.h"
#include "engine/audio.h"
#include "engine/editbox.h"
#include "engine/layoutcheck.h"
#include "engine/applifecycle.h"
#include "engine/scene.h"
#include "hands/phone.h"
#include "native/tags/people.h"
#include "native/tags/session.h"
#include "record/army.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/social/mailbox.h"
#include "rules/world/buildingmanager.h"
#include "support/screentexts.h"
#include "worldmap/traveller.h"

using namespace engine;

namespace {

constexpr Size phone{2400, 1080};
constexpr double callSeconds = 600;

template <class Base>
struct OnAPhone : Base {
    void SetUp() override {
        Base::SetUp();
        Phone::Resize(phone);
    }
};
struct PhoneOnWorldMap : OnAPhone<Traveller> {
    bool IsInSight(const char* name) {
        const Size screen = TheEngine().VisibleSize();
        return Shows(name) && Find(name).WorldBox().Intersects({0, 0, screen.width, screen.height});
    }
};
struct PhoneGame : OnAPhone<OnlineGame> {
    std::shared_ptr<Widget> Put(const char* name, Vec2 place, Size size, int z = 0) {
        auto button = New<Widget>();
        button->SetName(name);
        button->SetSize(size);
        button->SetPosition(place.x, place.y);
        button->OnClick([this, name] { tapped += name; });
        Scene().AddChild(button, z);
        return button;
    }
    std::string TappedAt(Vec2 place) {
        Step(0.5);  // the player looks first
        Phone::Tap(place);
        return std::exchange(tapped, {});
    }
    Vec2 Middle(const char* name) {
        const Node& node = Find(name);
        return node.ToWorld({node.GetSize().width / 2, node.GetSize().height / 2});
    }
    std::string tapped;
};
struct PhoneStore : OnAPhone<ChannelGame> {};
// The suffix "DeathTest" makes GoogleTest run these tests first. A later fork might inherit a lock that the
// mixer's thread holds, and wait forever.
using PhoneDeathTest = PhoneGame;

}  // namespace

TEST_F(PhoneGame, TheGameFillsTheScreen) {
    EXPECT_EQ(TheEngine().ScreenPixels(), phone);
    const Size visible = TheEngine().VisibleSize();
    EXPECT_NEAR(visible.width / visible.height, phone.width / phone.height, 0.01);
    Put("corner", {visible.width - 60, visible.height - 60}, {100, 100});
    EXPECT_EQ(TappedAt({visible.width - 50, visible.height - 50}), "corner");
}

TEST_F(PhoneGame, ASmallButtonTakesTouchesNearIt) {
    Put("ground", {600, 300}, {400, 300});
    Put("+", {600, 300}, {30, 30});
    Put("?", {660, 300}, {30, 30});
    Put("wide", {600, 400}, {200, 40});
    EXPECT_EQ(TappedAt({600, 300}), "+");
    EXPECT_EQ(TappedAt({600, 270}), "+");
    EXPECT_EQ(TappedAt({626, 300}), "+");
    EXPECT_EQ(TappedAt({634, 300}), "?");
    EXPECT_EQ(TappedAt({600, 240}), "ground") << "a small button takes touches up to 7 mm away";
    EXPECT_EQ(TappedAt({650, 372}), "wide");
    Put("popup", {600, 300}, {60, 60}, 1);
    EXPECT_EQ(TappedAt({626, 300}), "popup") << "a covered button takes no touches";
}

TEST_F(PhoneGame, NothingIsDrawnOrPlayedInTheBackground) {
    struct Seen final : Node {
        void Draw(Renderer&) override { ++times; }
        int times = 0;
    };
    auto seen = New<Seen>();
    Scene().AddChild(seen);
    Phone::Window().Draw();
    ASSERT_EQ(seen->times, 1);
    TheAudio().PlayMusic("audio/music/city.mp3");
    const int64_t before = ServerTime();
    const int asked = server.requests[MSG_TAG::Base_TimeSync];
    Phone::Leave();
    EXPECT_TRUE(TheAppLifecycle().IsAway());
    Phone::Window().Draw();
    EXPECT_EQ(seen->times, 1);
    EXPECT_TRUE(Mix_PausedMusic());
    dynamic_cast<base::ManualClock&>(base::TheClock()).Advance(callSeconds);
    Phone::Return();
    Phone::Window().Draw();
    EXPECT_EQ(seen->times, 2);
    EXPECT_FALSE(Mix_PausedMusic());
    EXPECT_NEAR(static_cast<double>(ServerTime() - before), callSeconds, 2)
        << "the time is right as soon as the player returns";
    Step(1);
    EXPECT_EQ(server.requests[MSG_TAG::Base_TimeSync], asked + 1);
    TheAudio().StopMusic();
}

// The process must end. Otherwise the phone's system keeps it, and the next start continues in the same
// process.
TEST_F(PhoneDeathTest, TheGameSavesAndEndsItsProcess) {
    const std::string file = base::TheFiles().WritablePath() + "unsaved.txt";
    const auto leaving = TheAppLifecycle().OnLeave([&] { base::Files::WritePath(file, "seen"); });
    constexpr int result = 3;
    EXPECT_EXIT(TheAppLifecycle().End(result), testing::ExitedWithCode(result), "");
    EXPECT_EQ(base::Files::ReadPath(file), "seen");
}

TEST_F(PhoneOnWorldMap, TheFirstFightSurvivesACall) {
    constexpr int64_t outpost = 1051001;
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    Step(4);
    Visit(outpost, "worldmap.ui.hintoutpost");
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnChangeHero"); }));
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
    BeginFight();
    Step(2);
    EXPECT_FALSE(SDL_IsScreenSaverEnabled()) << "the screen stays bright during a fight";
    TakeScreenshot("phone_fight", phone);
    Phone::Call(callSeconds);
    EXPECT_TRUE(Shows("combat.combatscene"));
    EXPECT_FALSE(IsInSight("btnStart"));
    Phone::Resize({2732, 2048});  // the phone is unfolded
    EXPECT_FALSE(IsInSight("btnStart")) << "a fight that has begun has no start button";
    TakeScreenshot("phone_fight_unfolded", {2732, 2048});
    EndFight();
    ASSERT_TRUE(Shows("btnClose"));
    Phone::Call(callSeconds);
    Tap("btnClose");
    ASSERT_TRUE(RunUntil([&] { return Shows("labelExp"); }));
    Tap("btnClose");
    ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    EXPECT_TRUE(RunUntil([] { return Buildings().IsBuildingOccupied(outpost); }));
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
}

// The player pays in the store, which is another app. Meanwhile the connection is lost.
TEST_F(PhoneStore, APurchaseSurvivesACall) {
    Start("brightfall");
    EnterGame();
    TheEngine().RunScene(New<engine::Scene>("test"));  // avoids the messages for new players
    const int64_t gold = PlayerRecord()->gold();
    Open("activity.uipurchase");
    Step(0.5);
    engine::Widget* price = FindWidgetByText(Scene(), "$99.99");
    ASSERT_TRUE(price);
    Tap(*price);
    Step(0.5);
    TakeScreenshot("phone_store", phone);
    Tap("btSure");
    Phone::Leave();
    server.DropConnections();
    dynamic_cast<base::ManualClock&>(base::TheClock()).Advance(callSeconds);
    Phone::Return();
    ASSERT_TRUE(RunUntil([&] { return !server.FirstLord(); }));
    ASSERT_TRUE(RunUntil([&] { return server.FirstLord() && IsInGame(); }));
    EXPECT_TRUE(RunUntil([&] { return PlayerRecord()->gold() == gold + 2 * 6480 + 500; }));
}

TEST_F(PhoneGame, AMailDraftSurvivesACall) {
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity") && !scenestack.IsChanging(); }));
    Open("mail.uimailwrite", 1, PlayerRecord()->name());
    Step(0.5);
    Phone::Tap(Middle("editText"));
    Phone::Type("明天一起🎉");
    Phone::Call(callSeconds);
    Phone::Compose("出征");
    Phone::Compose("出征，集合以后一起去白石城");
    TakeScreenshot("phone_letter", phone);
    Phone::Tap(Middle("btSend"));
    ASSERT_TRUE(RunUntil([&] { return !Shows("btSend"); }));
    EXPECT_EQ(server.requests[MSG_TAG::Mail_Write], 1);
    EXPECT_EQ(MailsOfTab(4).front()->Text("desc"), "明天一起出征，集合以后一起去白石城");
}

TEST_F(PhoneGame, ACallDuringADragKeepsTheTeam) {
    AppStatic->enterScene("team.uiteam");
    ASSERT_TRUE(RunUntil([&] { return Shows("team.uihomesoldier"); }));
    Step(1);
    const Vec2 first = Find("team.uiteampage").Find("nodeSoldier_1")->ToWorld({});
    Phone::Drag(first, {600, 20});
    Phone::Call(callSeconds);
    Phone::Finger(SDL_FINGERUP, 1, {600, 20});
    Step(1);
    EXPECT_TRUE(OneRecord<record::teamsoldier>({.teamId = 1, .pos = 1}));
    Phone::Drag(first, {600, 20});
    Phone::Finger(SDL_FINGERUP, 1, {600, 20});
    EXPECT_TRUE(RunUntil([] { return !OneRecord<record::teamsoldier>({.teamId = 1, .pos = 1}); }));
}

TEST_F(PhoneGame, ClosingTheKeyboardUnfocusesTheField) {
    Open("mail.uimailwrite", 1, "");
    Step(0.5);
    for (const char* field : {"editReceiver", "editText"}) {
        Phone::Tap(Middle(field));
        Phone::Window().HandleInput();
        EXPECT_TRUE(SDL_IsTextInputActive());
        EXPECT_TRUE(dynamic_cast<EditBox&>(Find(field)).HasFocus());
    }
    SDL_StopTextInput();
    for (int frame = 0; frame < 3; ++frame) Phone::Window().HandleInput();
    EXPECT_FALSE(SDL_IsTextInputActive());
    EXPECT_FALSE(EditBox::Focused());
    Phone::Tap(Middle("editText"));
    Phone::Window().HandleInput();
    EXPECT_TRUE(SDL_IsTextInputActive());
}

TEST_F(PhoneGame, HoldingTheBackKeyCountsAsOnePress) {
    int presses = 0;
    const auto listener = TheEngine().touches.ListenKeys([&](const std::string& key) {
        presses += key == "back";
        return true;
    });
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym.sym = SDLK_AC_BACK;
    for (event.key.repeat = 0; event.key.repeat < 3; ++event.key.repeat) Phone::Send(event);
    EXPECT_EQ(presses, 1);
}

TEST_F(PhoneGame, CtrlASelectsTheTextOnARussianKeyboard) {
    auto field = New<EditBox>();
    Scene().AddChild(field);
    field->Focus();
    Phone::Window().HandleInput();
    Phone::Type("привет");
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym = {SDL_SCANCODE_A, 0x444, KMOD_LCTRL, 0};
    SDL_PushEvent(&event);
    Phone::Type("ф");
    EXPECT_EQ(field->SelectedText(), "привет");
    Phone::Type("пока");  // an input method may send text while Ctrl is still held
    EXPECT_EQ(field->GetText(), "пока");
}

TEST_F(PhoneGame, ATapOpensTheKeyboardAgain) {
    const auto isAskedFor = [](const std::function<void()>& act) {
        SDL_EventState(SDL_TEXTEDITING, SDL_DISABLE);  // a request for the keyboard enables it again
        act();
        Phone::Window().HandleInput();
        return SDL_EventState(SDL_TEXTEDITING, SDL_ENABLE) == SDL_ENABLE;
    };
    Open("alliance.uidescedit", "早睡");
    Step(0.5);
    Phone::Tap(Middle("editText"));
    EXPECT_FALSE(isAskedFor([] {}));
    EXPECT_TRUE(isAskedFor([&] { Phone::Tap(Middle("editText")); }));
    EXPECT_TRUE(isAskedFor([] { TheEngine().touches.DispatchKey("return"); }));
}

TEST_F(PhoneGame, DeletingRemovesRefusedInputFirst) {
    auto field = New<EditBox>();
    field->SetSize({400, 60});
    Scene().AddChild(field);
    const auto begin = [&](int longest) {
        field->SetText("");
        field->SetMaximumLength(longest);
        field->Focus();
        Phone::Window().HandleInput();
    };
    begin(6);
    Phone::Type("가나다라마바");
    Phone::Type("ㅎ");
    for (const char* more : {"하", "한"}) Phone::Retype(1, more);
    EXPECT_EQ(field->GetText(), "가나다라마바");
    Phone::Retype(2, "");
    EXPECT_EQ(field->GetText(), "가나다라마")
        << "deleting takes the refused seventh syllable first, then the sixth";

    begin(0);
    field->SetMaximumLength(12, 2);
    Phone::Type("가나다라마바");
    for (const char* more : {"밧", "바사", "바산"}) Phone::Retype(1, more);
    EXPECT_EQ(field->GetText(), "가나다라마바") << "ㅅ begins a syllable for which there is no room";

    begin(0);
    Phone::Type("hi");
    Phone::Type("🎉");
    Phone::Retype(1, "!");
    EXPECT_EQ(field->GetText(), "hi!");

    begin(0);
    field->OnChange([&] {
        if (field->GetText().size() > 3) field->SetText("abc");
    });
    for (const char* letter : {"a", "b", "c", "d"}) Phone::Type(letter);
    Phone::Retype(1, "e");
    EXPECT_EQ(field->GetText(), "abc") << "the screen has put the text back";
    Phone::Retype(2, "");
    EXPECT_EQ(field->GetText(), "ab");
    field->Select(0, 1);
    Phone::Retype(1, "");
    EXPECT_EQ(field->GetText(), "b");
}

TEST_F(PhoneGame, CancelledTouchesTapNothing) {
    Put("button", {600, 300}, {100, 100});
    Phone::Finger(SDL_FINGERDOWN, 1, {600, 300});
    PostTouchCancellation();
    Phone::Finger(SDL_FINGERUP, 1, {600, 300});
    Step(0.3);
    EXPECT_EQ(tapped, "");
    EXPECT_EQ(TappedAt({600, 300}), "button");
}

TEST_F(PhoneGame, TwoFingersOnAQuestionGiveOneAnswer) {
    std::string answers;
    Confirm({"?", [&] { answers += "sure "; }, [&] { answers += "cancel "; }});
    Step(0.5);
    const Vec2 places[] = {Middle("btCancel"), Middle("btSure")};
    for (const Uint32 step : {SDL_FINGERDOWN, SDL_FINGERUP})
        for (int finger : {0, 1}) Phone::Finger(step, finger, places[finger]);
    Step(0.5);
    EXPECT_EQ(answers, "cancel ");
}

TEST_F(PhoneGame, NothingIsCutOffOnAnyScreenSize) {
    for (const Size screen : {phone, Size{2732, 2048}, Size{1280, 720}}) {
        Phone::Resize(screen);
        const auto look = [&](const char* what, const Node& view) {
            TakeScreenshot(base::Format("phone_%s_%.0f", what, screen.width), screen);
            for (const std::string& fault : LayoutFaults(view))
                if (fault.find("leaves the screen") != std::string::npos)
                    ADD_FAILURE() << what << " at " << screen.width << ": " << fault;
        };
        AppStatic->enterScene("city.uicity");
        ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity") && !scenestack.IsChanging(); }));
        Step(8);  // waits until the news has appeared
        CloseAllSecondaryViews();
        Step(2);
        look("city", Find("city.uicitymainui"));  // without the land, which is larger than the screen
        const ViewPtr chat = Open("chat.uichatmain");
        Step(1);
        Phone::Tap(Middle("editTalk"));
        Phone::Type("明天一起出征");
        look("chat", *chat);
        CloseSecondaryView(*chat);
        Step(1);
        const ViewPtr question = Confirm({"真的要离开吗？"});
        Step(1);
        look("question", *question);
        Tap("btCancel");
    }
}
