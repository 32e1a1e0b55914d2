// The store and the customer service in a channel's build.
#include "channel/channel.h"
#include "devserver/features/payments.h"
#include "record/player.h"
#include "rules/records/records.h"
#include "rules/tables/settings.h"
#include "script/script.h"
#include "support/screentexts.h"

namespace {
struct Store : ChannelGame {
    void SetUp() override {
        ChannelGame::SetUp();
        Start("brightfall");
        EnterGame();
        script::SetGlobal("CLOSED_ACCOUNT_HOST", "");
        engine::TheEngine().RunScene(engine::New<engine::Scene>("test"));
    }
};
}  // namespace

TEST_F(Store, SellsThroughTheChannel) {
    int64_t gold = PlayerRecord()->gold();
    Open("activity.uipurchase");
    Step(0.5);
    engine::Widget* price = FindWidgetByText(Scene(), "$99.99");
    ASSERT_TRUE(price);
    const engine::Vec2 place = price->ToWorld({});
    Drag(place, place + engine::Vec2{250, 0});
    Step(0.5);
    EXPECT_FALSE(Shows("btSure")) << "sliding a finger over the offers buys nothing";
    Tap(*price);
    Step(0.5);
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return PlayerRecord()->gold() == gold + 2 * 6480 + 500; }));
    EXPECT_EQ(PlayerRecord()->payment(), 648);
    EXPECT_TRUE(RunUntil([&] { return Shows("FloatMsg") && Text("FloatMsg") == "充值成功"; }));
}

// The confirmation's button covers another offer, which hasty taps must not buy.
TEST_F(Store, HastyTapsBuyNothingMore) {
    Open("activity.uipurchase");
    const auto choose = [this](const char* price) {
        EXPECT_TRUE(RunUntil([] { return engine::TheEngine().touches.IsEnabled(); }, 6));
        Step(0.5);
        Tap(*FindWidgetByText(Scene(), price));
        Step(0.5);
    };
    choose("$99.99");
    const engine::Vec2 place = Find("btSure").ToWorld({20, 20});
    const auto poke = [place](double after) {
        engine::TheEngine().touches.Began(1, place);
        engine::TheEngine().touches.Ended(1, place);
        RunUntil([] { return false; }, after);
    };
    const auto keepTapping = [=] {
        for (const double beat : {0.25, 0.35, 0.5, 0.9})
            for (int taps = 0; taps < 12; ++taps) poke(beat);
    };
    keepTapping();
    EXPECT_EQ(PlayerRecord()->payment(), 648);
    Step(0.5);
    poke(1);
    EXPECT_EQ(PlayerRecord()->payment(), 648 + 328);

    kit->payAddress.clear();  // the payment reaches the server later
    choose("$0.99");
    Tap("btSure");
    choose("$0.99");
    dev::DeliverProduct(*server.FirstLord(), 3);
    Step(1);
    kit->operations.clear();
    keepTapping();
    EXPECT_FALSE(kit->LastOperation(OptTp_Pay)) << "the earlier order has arrived";
}

TEST_F(Store, MailsToTheCustomerServiceContainItsQuestions) {
    Open("activity.uiactivitymain", "customerservice");
    Step(0.5);
    TakeScreenshot("customerservice");
    Tap("bt_3");
    ASSERT_TRUE(kit->LastOperation(OptTp_CustomerService));
    script::Table letter = kit->LastOperation(OptTp_CustomerService)->parameters;
    EXPECT_EQ(letter.Text("title"), "- 充值问题 -");
    EXPECT_EQ(letter.Text("address"), SettingText("CUSTOMER_SERVICE_MAIL"));
    EXPECT_TRUE(letter.Text("content").starts_with("1.角色ID"));
}
