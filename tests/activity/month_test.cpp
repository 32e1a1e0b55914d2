// Plays thirty days and checks that the activity centre and the store pay what they promise, once a day.
#include <regex>

#include "devserver/features/payments.h"
#include "native/tags/goods.h"
#include "record/activity.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/bigwheel.h"
#include "rules/economy/currencytypes.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"

namespace {

struct Month : OnlineGame {
    void ShowPage(const std::string& key) {
        engine::TheEngine().RunScene(engine::New<engine::Scene>("day"));
        Open(key == "store" ? "activity.uipurchase" : "activity.uiactivitymain", key);
        Step(0.4);
    }
    int64_t Number(const std::string& parent, const std::string& label) {
        const std::string text = FindWidgetIn(Find(parent), label)->ScriptText();
        std::smatch number;
        return std::regex_search(text, number, std::regex("[0-9]+")) ? std::stoll(number.str()) : -1;
    }
    // Calls `work` and returns how many diamonds it has brought. They arrive within a few frames.
    int64_t DiamondsFrom(const std::function<void()>& work) {
        const int64_t before = PlayerRecord()->gold();
        work();
        RunUntil([&] { return PlayerRecord()->gold() != before; }, 0.1);
        return PlayerRecord()->gold() - before;
    }
    void Buy(int64_t product, int64_t cents) {  // the store reports each payment twice; it must count once
        const std::string order =
            dev::MakeOrder(server.realm, server.FirstLord()->playerId(), product, cents);
        for (int told = 0; told < 2; ++told) dev::PayOrderNamedIn(server.realm, order);
    }
    // Taps the button of the row that shows the text.
    void TapBeside(const std::string& text, const std::string& button) {
        engine::Node* row = FindWidgetByText(Scene(), text);
        engine::Widget* found = nullptr;
        for (; row && !found; row = row->Parent()) found = FindWidgetIn(*row, button);
        ASSERT_TRUE(found) << text;
        Tap(*found);
    }
    void Sleep() {
        constexpr int64_t noon = (24 + 12) * 3600;
        SetServerTime(server.realm.DayOf(server.realm.Now()) + noon);
    }
};

}  // namespace

TEST_F(Month, SendsUnclaimedWheelRewardsByMail) {
    for (int day = 0; day < 28 && !OneRecord<record::bigwheel>(); ++day) Sleep();
    ASSERT_TRUE(OneRecord<record::bigwheel>());
    constexpr int64_t largestPack = 7, largestPrice = 64800;
    Buy(largestPack, largestPrice);
    const script::Table chest = BigWheel(OneRecord<record::bigwheel>()).Chests().Sub(1);
    while (OneRecord<record::bigwheel>()->sumWheelTimes() < chest.Int("times")) {
        ShowPage("bigwheel");
        Tap("btTenChou");
        ASSERT_TRUE(RunUntil([&] { return Shows("bag.uibagget"); }));
    }
    ShowPage("bigwheel");
    for (int day = 0; day < 7 && OneRecord<record::bigwheel>(); ++day) Sleep();
    Step(0.5);
    TakeScreenshot("wheelover");
    EXPECT_TRUE(ShowsText("活动已结束"));
    const int spins = server.requests[MSG_TAG::Activity_BigWheel_ReqWheel];
    for (const char* button : {"btChou", "btTenChou"}) Tap(button), Step(0.2);
    EXPECT_EQ(server.requests[MSG_TAG::Activity_BigWheel_ReqWheel], spins);

    engine::TheEngine().RunScene(engine::New<engine::Scene>("mails"));
    Open("mail.uimail");
    Step(1);
    ASSERT_TRUE(RunUntil([&] { return ShowsText("大转盘"); }));
    TakeScreenshot("wheelletter");
    const Drop reward(chest.Sub("dropList").Sub(1));
    ASSERT_EQ(reward.type, DROP_TYPE::Currency);
    const char* purse = CURRENCY_NAME(reward.param);
    const int64_t before = PlayerRecord()->Int(purse);
    TapBeside("大转盘", "btTake");
    EXPECT_TRUE(
        RunUntil([&] { return PlayerRecord()->Int(purse) - before == static_cast<int64_t>(reward.amount); }));
}

TEST_F(Month, CardsAndPurchasesPayTheDiamondsThatAreShown) {
    constexpr int64_t card = 102, cardPrice = 3000, pack = 4, packPrice = 6800, dailyPack = 3,
                      dailyPrice = 600;
    constexpr const char* panel = "panelcard_2";
    Sleep();
    ShowPage("card");
    const int64_t atOnce = Number(panel, "directget"), daily = Number(panel, "lbDayCurrency"),
                  all = Number(panel, "lbMonthCurrency");
    int64_t brought = DiamondsFrom([&] { Buy(card, cardPrice); });
    EXPECT_EQ(brought, atOnce);

    ShowPage("store");
    EXPECT_TRUE(ShowsText("翻倍") && ShowsText("购买获得680钻石") && ShowsText("额外获得30钻石"));
    EXPECT_EQ(DiamondsFrom([&] { Buy(pack, packPrice); }), 2 * 680);
    EXPECT_EQ(DiamondsFrom([&] { Buy(pack, packPrice); }), 680);
    EXPECT_EQ(DiamondsFrom([&] { Buy(dailyPack, dailyPrice); }), 60 + 30);
    EXPECT_EQ(DiamondsFrom([&] { Buy(dailyPack, dailyPrice); }), 60);

    const int64_t signedBefore = SignDays::ClaimedDays();
    for (int day = 1; day <= 30; ++day) {
        SCOPED_TRACE(day);
        ShowPage("card");
        const int64_t today = DiamondsFrom([&] { Tap("btGetReward"); });
        EXPECT_EQ(today, daily);
        brought += today;
        EXPECT_EQ(DiamondsFrom([&] { Tap("btok"), Step(0.5), Tap("btGetReward"); }), 0)
            << "a month card pays once a day";
        ShowPage("sign");
        if (!Shows("imgToday")) Drag({700, 150}, {700, 500});  // the last days are further down
        ASSERT_TRUE(RunUntil([&] { return Shows("imgToday"); }));
        Step(1);
        Tap("imgToday");
        ASSERT_TRUE(RunUntil([&] { return SignDays::ClaimedDays() == signedBefore + day; }));
        EXPECT_FALSE(Shows("imgToday"));
        Sleep();
    }
    EXPECT_EQ(brought, all);
    ShowPage("card");
    EXPECT_FALSE(Shows("btGetReward")) << "a month card that has ended offers no reward";
    ShowPage("store");
    EXPECT_EQ(DiamondsFrom([&] { Buy(pack, packPrice); }), 2 * 680)
        << "the bonus for the first purchase returns each month";
}
