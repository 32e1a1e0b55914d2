// A finger that is quicker than the screen.
#include "app/controls/popup.h"
#include "app/controls/touchlock.h"
#include "engine/button.h"
#include "native/tags/goods.h"
#include "rules/economy/costmgr.h"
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
    static bool Pays(double price) {
        return CostMgr::CheckCost(DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price, true).ok;
    }
    const Vec2 here{500, 300};
};

}  // namespace

TEST_F(QuickTaps, TheSameThingIsTakenInAnyRhythm) {
    int taps = 0, others = 0;
    Add(here, [&] { ++taps; });
    Add({here.x, here.y - 55}, [&] { ++others; });
    Step(1);
    for (int i = 0; i < 8; ++i) Poke(here, 0.1);
    EXPECT_EQ(taps, 8);
    Step(1);
    Poke(here, 0.1);
    Poke({here.x, here.y - 55}, 0.1);  // it has stood beside it all the time
    EXPECT_EQ(others, 1);
}

TEST_F(QuickTaps, WhatComesBeneathTheFingerWaitsForALook) {
    int agreed = 0;
    std::shared_ptr<Button> question;
    Add(here, [&] {
        if (!question) question = Add(here, [&] { ++agreed; });
    });
    Step(1);
    for (int i = 0; i < 4; ++i) Poke(here);
    EXPECT_TRUE(question);
    EXPECT_EQ(agreed, 0);
    Step(0.3);  // he stops, and reads
    Poke(here);
    EXPECT_EQ(agreed, 1);
    for (int i = 0; i < 4; ++i) Poke(here);
    EXPECT_EQ(agreed, 5);
}

TEST_F(QuickTaps, WhatCountsIsSinceWhenItHasBeenThere) {
    int paid = 0;
    Add(here, [&] { LockTouch("answer", true); });
    Step(1);
    Poke(here, 2);  // a slow server
    LockTouch("answer", false);
    const auto offer = Add(here, [&] { ++paid; });
    Step(0.1);
    Poke(here, 0.1);
    EXPECT_EQ(paid, 0);
    Step(0.5);
    Poke(here);
    EXPECT_EQ(paid, 1);

    offer->SetVisible(false);
    Step(3);
    offer->SetVisible(true);  // by itself, under a finger that was on its way to something else
    Step(0.25);
    Poke(here);
    EXPECT_EQ(paid, 1);
}

TEST_F(QuickTaps, AnotherPriceIsSeenBeforeItIsPaid) {
    double price = 10;
    std::vector<double> paid;
    Add(here, [&] {
        if (Pays(price)) paid.push_back(price);
    });
    Step(1);
    for (int i = 0; i < 4; ++i) Poke(here);
    EXPECT_EQ(paid.size(), 4) << "one after the other, at the same price";
    price = 20;
    Poke(here);
    EXPECT_EQ(paid.size(), 4);
    Poke(here);
    EXPECT_EQ(paid.back(), 20) << "it has been there for one of his taps";
    price = 30;
    Step(0.5);
    Poke(here);
    EXPECT_EQ(paid.back(), 30) << "he has looked";
}

TEST_F(QuickTaps, GoodsThatNobodyHasSeenAreNotRenewed) {
    Open("hero.uiherolistpagesoul");
    Step(2);
    for (const bool isLate : {false, true}) {
        SCOPED_TRACE(isLate);
        server.manners = dev::Manners(isLate ? "later" : "");
        const Node& button = Find("btnRefresh");
        const Vec2 place = button.ToWorld({button.GetSize().width / 2, button.GetSize().height / 2});
        const int before = server.requests[MSG_TAG::Shop_Refresh];
        for (int i = 0; i < 4; ++i) Poke(place);
        EXPECT_EQ(server.requests[MSG_TAG::Shop_Refresh], before + 1);
        Step(2);
        Poke(place);
        EXPECT_EQ(server.requests[MSG_TAG::Shop_Refresh], before + 2);
        Step(2);
    }
}
