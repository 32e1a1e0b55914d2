// Taps that come before the player can have seen what has changed on the screen.
#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/scenestack.h"
#include "app/controls/touchlock.h"
#include "app/models/askforpayment.h"
#include "app/models/screens.h"
#include "engine/button.h"
#include "message/shops.h"
#include "native/tags/goods.h"
#include "native/tags/people.h"
#include "record/goods.h"
#include "record/mail.h"
#include "row/player.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "support/onlinegame.h"

using namespace engine;

namespace {

constexpr double beat = 0.25;

struct QuickTaps : OnlineGame {
    std::shared_ptr<Button> Add(Vec2 place, std::function<void()> tapped) {
        const auto button = New<Button>();
        button->SetSize({120, 50});
        button->SetPosition(place);
        button->OnClick(std::move(tapped));
        Scene().AddChild(button);
        return button;
    }
    void SetUp() override {
        OnlineGame::SetUp();
        Step(2);
    }
    static void Poke(Vec2 place, double after = beat) {
        TheEngine().touches.Began(1, place);
        TheEngine().touches.Ended(1, place);
        Step(after);
    }
    static bool Pays(double price) { return AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price}); }
    const Vec2 here{500, 300};
};

}  // namespace

// A button that appears beneath the finger may open something, but it must not cost anything before the
// player can have seen it.
TEST_F(QuickTaps, AButtonThatAppearsUnderTheFingerCostsNothing) {
    int taps = 0, paid = 0;
    std::shared_ptr<Button> offer;
    Add(here, [&] {
        offer = Add(here, [&] {
            const bool isReady = ++taps > 1;  // like a button under a guide's hand that still fades in
            if (!isReady || !Pays(10)) return;
            ++paid;
            offer->SetVisible(false);
        });
    });
    Step(1);
    for (int i = 0; i < 5; ++i) Poke(here, 0.1);
    EXPECT_EQ(taps, 4);
    EXPECT_EQ(paid, 0);
    EXPECT_NE(offer->Rotation(), 0) << "the button shakes, since it ignores the tap";
    Step(0.3);
    Poke(here);
    EXPECT_EQ(paid, 1) << "the offer takes taps once the player can have seen it";
    Poke(here);  // taps the first button again, which shows the next offer
    Poke(here);
    EXPECT_EQ(paid, 1);
    Step(0.5);
    EXPECT_EQ(offer->Rotation(), 0);
}

// After a wrong tap, the player taps the right button at once. That second tap was meant for the previous
// page.
TEST_F(QuickTaps, ANewPageIgnoresHastyTaps) {
    int paid = 0;
    Step(1);
    Alert("!");
    Add({here.x - 300, here.y}, [&] { paid += Pays(10); })->SetZ(100);
    Step(0.2);
    Poke({here.x - 300, here.y}, 0.35);
    EXPECT_EQ(paid, 0);
    Poke({here.x - 300, here.y});
    EXPECT_EQ(paid, 1);
}

// The player hits "Tavern" by mistake, and quickly taps the button beside it. On the new screen, "Recruit 10"
// is at that place.
TEST_F(QuickTaps, ANewScreenIgnoresHastyTapsForLonger) {
    int paid = 0;
    Step(1);
    TheEngine().RunScene(New<engine::Scene>("tavern"));
    Add(here, [&] { paid += Pays(10); });
    Step(0.4);
    Poke(here);
    EXPECT_EQ(paid, 0);
    Poke(here);
    EXPECT_EQ(paid, 1);
}

// A button with a price appears on an open page, beneath a finger that was about to tap there.
TEST_F(QuickTaps, AnUnexpectedButtonIgnoresHastyTaps) {
    int paid = 0;
    const auto page = New<Node>();
    Scene().AddChild(page);
    const auto offer = Add(here, [&] { paid += Pays(10); });
    offer->Reparent(*page, 0);
    Step(1);
    for (const bool isWhole : {true, false}) {
        Node& comes = isWhole ? *page : *offer;
        comes.SetVisible(false);
        Step(1);
        comes.SetVisible(true);
        Step(0.1);
        paid = 0;
        Poke(here, 0.1);
        EXPECT_EQ(paid, 0);
        EXPECT_NE(offer->Rotation(), 0);
        Step(beat);
        Poke(here);
        EXPECT_EQ(paid, 1);
        Step(1);
        comes.SetVisible(false);  // a redraw hides and shows the node within a frame
        comes.SetVisible(true);
        Poke(here);
        EXPECT_EQ(paid, 2);
    }
}

TEST_F(QuickTaps, AnUnchangedOfferTakesTapsInAnyRhythm) {
    int paid = 0, others = 0;
    const Vec2 beside{here.x, here.y - 100};
    Add(here, [&] { paid += Pays(10); });
    Add(beside, [&] { others += Pays(10); });
    Step(1);
    for (int i = 0; i < 8; ++i) Poke(here, 0.1);
    EXPECT_EQ(paid, 8);
    Poke(beside, 0.1);  // another button, to which the finger has moved
    EXPECT_EQ(others, 1);
}

TEST_F(QuickTaps, TheFirstPriceAfterAFreeOfferMustBeSeen) {
    int heard = 0;
    const auto page = AppStatic->createView("base.view.uiemptyview");
    Scene().AddChild(page);
    const auto turn = Add(here, [&] {
        if (heard > 0 && !Pays(10)) return;
        if (heard++ == 0) RefuseHastyNextTap();
        LockTouch("answer", true);
    });
    turn->Reparent(*page, 0);
    Step(1);
    for (int taps = 0; taps < 6; ++taps) {
        Poke(here, 0.1);
        LockTouch("answer", false);
        Step(beat);
    }
    EXPECT_EQ(heard, 5) << "one tap is ignored until the first price can have been seen";
}

TEST_F(QuickTaps, ADoubleTapDeletesOnlyOneMail) {
    World().DeleteAll<record::mail>();
    for (int64_t letter = 1; letter <= 9; ++letter)
        World().Add<record::mail>({.type = 3, .time = server.realm.Now() - letter});
    SyncWorld();
    Open("mail.uimail");
    Step(1);
    Node& button = Find("btDelete");
    const Vec2 place = button.ToWorld({button.GetSize().width / 2, button.GetSize().height / 2});
    for (const double after : {0.08, 1.}) Poke(place, after);
    EXPECT_EQ(server.requests[MSG_TAG::Mail_Delete], 1) << "a double tap deletes one letter";

    for (const double pause : {0.15, 1.}) {
        server.requests.clear();
        Poke(place, pause);
        World().Add<record::mail>({.type = 3, .time = server.realm.Now()});
        SyncWorld();
        Step(0.05);
        Poke(place);
        EXPECT_EQ(server.requests[MSG_TAG::Mail_Delete], 1)
            << "a tap doesn't delete a letter that has just moved under the finger";
        Poke(place);
        EXPECT_EQ(server.requests[MSG_TAG::Mail_Delete], 2);
        Step(1);
    }
}

TEST_F(QuickTaps, ItemsCanBeUsedRightAfterTheSliderWasMoved) {
    constexpr int64_t supplies = 142;
    const auto& boxes = World().Add<record::item>({.tmplId = supplies, .stack = 10});
    SyncWorld();
    Open("bag.itemusemany", GetRecord<record::item>(boxes.id()));
    Step(1);
    const auto middle = [this](const char* name) {
        const Node& node = Find(name);
        return node.ToWorld({node.GetSize().width / 2, node.GetSize().height / 2});
    };
    const Vec2 slider = middle("sliderBuy");
    Drag({slider.x + 100, slider.y}, {slider.x, slider.y - 15});  // the thumb strays from the slider
    Step(beat);
    Poke(middle("btUse"));
    EXPECT_EQ(server.requests[MSG_TAG::Item_UseItem], 1);
}

TEST_F(QuickTaps, AnIgnoredTapDoesntCloseTheWindow) {
    constexpr int64_t supplies = 142;
    PopUp("bag.itemusemany", {OneRecord<record::item>({.tmplId = supplies})});
    Step(0.1);
    for (const int used : {0, 1}) {
        const Node& button = Find("btUse");
        Poke(button.ToWorld({button.GetSize().width / 2, button.GetSize().height / 2}), 0.7);
        EXPECT_EQ(server.requests[MSG_TAG::Item_UseItem], used);
    }
}

TEST_F(QuickTaps, RewardsStayAfterADoubleTap) {
    constexpr int64_t supplies = 142;
    PopUp("bag.itemusemany", {OneRecord<record::item>({.tmplId = supplies})});
    Step(1);
    const Node& button = Find("btUse");
    const Vec2 place = button.ToWorld({button.GetSize().width / 2, button.GetSize().height / 2});
    Poke(place, 0.15);
    ASSERT_TRUE(Shows("bag.uibagget"));
    TheEngine().touches.Began(1, place);
    Step(0.3);  // a slow finger
    TheEngine().touches.Ended(1, place);
    Step(1);
    EXPECT_TRUE(Shows("bag.uibagget")) << "the rewards stay until the player can have seen them";
    Poke(place, 0.5);
    EXPECT_FALSE(Shows("bag.uibagget"));
}

TEST_F(QuickTaps, ABrieflyCoveredButtonTakesTapsAtOnce) {
    int paid = 0;
    std::shared_ptr<Button> feast;
    Add(here, [&] {
        paid += Pays(10);
        feast = Add(here, [&] { feast->SetVisible(false); });
    });
    Step(1);
    for (int i = 0; i < 8; ++i) Poke(here, 0.2);
    EXPECT_EQ(paid, 4);
}

TEST_F(QuickTaps, AButtonBelowAClosedPopupIgnoresHastyTaps) {
    int paid = 0;
    Alert("!");
    Step(0.5);
    const Node& sure = Find("btAlertSure");
    const Vec2 place = sure.ToWorld({sure.GetSize().width / 2, sure.GetSize().height / 2});
    Add(place, [&] { paid += Pays(10); });
    for (int i = 0; i < 2; ++i) Poke(place, 0.35);
    EXPECT_EQ(paid, 0);
    Poke(place);
    EXPECT_EQ(paid, 1);
}

TEST_F(QuickTaps, ClosingAPopupOverAMailDoesntSendTheMail) {
    Open("mail.uimailwrite", 1, "白鹿", "明天");
    Step(1);
    PopUp("war.uiwarseasonover", {1, 1, 1, 1});
    Step(1);
    const Node& close = Find("btClose");
    const Vec2 place = close.ToWorld({close.GetSize().width / 2, close.GetSize().height / 2});
    for (const int sent : {0, 0, 1}) {
        Poke(place, 0.5);
        EXPECT_EQ(server.requests[MSG_TAG::Mail_Write], sent);
    }
}

TEST_F(QuickTaps, AWaitForTheServerDoesntCountAsTimeToSee) {
    int paid = 0;
    Add(here, [&] { LockTouch("answer", true); });
    Step(1);
    Poke(here, 2);
    LockTouch("answer", false);
    Add(here, [&] { paid += Pays(10); });
    Step(0.1);
    Poke(here, 0.6);
    EXPECT_EQ(paid, 0);
    Poke(here);
    EXPECT_EQ(paid, 1);
}

TEST_F(QuickTaps, ATapDuringAWaitShakesTheButtonAndDoesNothing) {
    int taps = 0, paid = 0;
    const auto former = Add(here, [&] { ++taps; });
    Step(1);
    LockTouch("answer", true);
    Poke(here, 0.05);
    EXPECT_NE(former->Rotation(), 0);
    former->SetVisible(false);
    Add(here, [&] { paid += Pays(10); });
    LockTouch("answer", false);
    Step(0.2);
    Poke(here, 0.5);
    EXPECT_EQ(taps, 0);
    EXPECT_EQ(paid, 0) << "a tap that was meant for the previous button pays nothing";
    Poke(here);
    EXPECT_EQ(paid, 1);
}

TEST_F(QuickTaps, PayingWaitsForTheNewBalance) {
    Add(here, [&] {
        if (Pays(10)) AskServer(request::ActPint_Buy{.currency = CURRENCY_TYPE::ActionPt});
    });
    for (const char* quirks : {"later", "later:0.7"}) {
        server.quirks = dev::Quirks(quirks);
        server.requests.clear();
        // Forgets earlier purchases, because a second one requires a monthly card.
        for (auto* bought : World().All<row::actPoint>()) bought->Set({.buyAmt = 0});
        SyncWorld();
        Step(1);
        const int64_t gold = PlayerRecord()->gold();
        for (int taps = 0; taps < 100 && PlayerRecord()->gold() == gold; ++taps) Poke(here, 0.05);
        EXPECT_LT(PlayerRecord()->gold(), gold);
        Step(0.5);
        EXPECT_EQ(server.requests[MSG_TAG::ActPint_Buy], 1) << quirks;
    }
}

TEST_F(QuickTaps, ASecondFingerOnAHeldButtonTapsNothingBehindIt) {
    int front = 0, behind = 0;
    Add(here, [&] { ++behind; });
    Add(here, [&] { ++front; });
    Step(1);
    TheEngine().touches.Began(2, here);
    Poke(here);
    TheEngine().touches.Ended(2, here);
    EXPECT_EQ(behind, 0);
    EXPECT_EQ(front, 1);
}

TEST_F(QuickTaps, TwoThumbsCanTapInTurn) {
    int taps = 0;
    std::shared_ptr<Button> button;
    button = Add(here, [&] { button->SetVisible(++taps != 7); });
    Step(1);
    TheEngine().touches.Began(1, here);
    for (int tap = 0; tap < 6; ++tap) {  // each thumb is down before the other one leaves
        const int comes = tap % 2 ? 1 : 2, leaves = 3 - comes;
        TheEngine().touches.Began(comes, here);
        TheEngine().touches.Ended(leaves, here);
        Step(0.1);
    }
    EXPECT_EQ(taps, 6);
    TheEngine().touches.Began(2, here);
    TheEngine().touches.Ended(1, here);
    TheEngine().touches.Ended(2, here);
    EXPECT_EQ(taps, 7) << "the second thumb finds the button hidden by the first one";
    button->SetVisible(true);
    Poke(here);
    EXPECT_EQ(taps, 8);
}

// Two thumbs close a page, and a button with a price appears beneath one of them.
TEST_F(QuickTaps, TwoThumbsDontBuyWhatAppearsUnderThem) {
    int paid = 0;
    const Vec2 beside{here.x + 130, here.y};
    Add(here, [&] { paid += Pays(10); });
    const auto page = Add(here, [] {});
    page->SetSize({600, 400});
    Step(1);
    for (const Vec2 place : {here, beside, here, beside}) Poke(place, 0.1);
    page->SetVisible(false);
    Poke(here, 0.1);
    EXPECT_EQ(paid, 0);
    Step(0.5);
    Poke(here);
    EXPECT_EQ(paid, 1);
}

TEST_F(QuickTaps, AQuestionIgnoresHastyTaps) {
    int agreed = 0;
    const auto ask = [&] { Confirm({.text = "?", .ok = [&] { ++agreed; }}); };
    ask();
    Step(0.5);
    const Node& sure = Find("btSure");
    const Vec2 place = sure.ToWorld({sure.GetSize().width / 2, sure.GetSize().height / 2});
    Tap("btCancel");
    Add(place, ask);
    Step(0.5);
    for (int i = 0; i < 4; ++i) Poke(place);
    EXPECT_EQ(agreed, 0);
    Step(0.2);
    Poke(place);
    EXPECT_EQ(agreed, 1);

    Poke({here.x, here.y - 200}, 0.1);
    ask();  // a question that appears where the player was about to tap something else
    Step(0.1);
    Poke(place);
    EXPECT_EQ(agreed, 1);
}
