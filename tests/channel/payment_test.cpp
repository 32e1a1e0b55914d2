#include "app/controls/messagedelegate.h"
#include "app/models/channel/channelmanager.h"
#include "app/models/channel/gamedata.h"
#include "app/models/login/savedlogin.h"
#include "app/models/purchase.h"
#include "app/models/screens.h"
#include "channel/channel.h"
#include "config/equipment.h"
#include "devserver/features/payments.h"
#include "native/tags/goods.h"
#include "record/activity.h"
#include "record/player.h"
#include "rules/clock/synctimer.h"
#include "rules/economy/activitymgr.h"
#include "rules/records/initialsync.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/settings.h"
#include "script/script.h"
#include "support/screentexts.h"

namespace {

struct Orders : ChannelGame {
    static int64_t Gold() { return OneRecord<record::player>()->gold(); }
    void Enter(const std::string& channel) {
        Start(channel);
        if (channel == "yarrowin") {
            ASSERT_TRUE(RunUntil([&] { return Shows("btPlatQQ"); }));
            Step(0.3);
            Tap("btPlatQQ");
        }
        EnterGame();
        engine::TheEngine().RunScene(engine::New<engine::Scene>("test"));
    }
    // Turns the running game into another channel's build.
    void SwitchChannel(const std::string& channel) {
        kit->values.Set("platName", channel);
        Channel().SavePlatParam(script::Table::New({{"platName", channel}}));
    }
    static void Buy(int product) { BuyProduct(Activities().payments.Template(product)); }
    script::Table Paid() {
        EXPECT_TRUE(RunUntil([&] { return kit->LastOperation(OptTp_Pay) != nullptr; }));
        return kit->LastOperation(OptTp_Pay)->parameters;
    }
    static bool AreTapsAllowed() { return engine::TheEngine().touches.IsEnabled(); }
    static std::vector<std::string> Channels() {
        std::vector<std::string> keys;
        for (const script::Entry& entry : Setting("PLATFORM_LOGINURL").AsTable().Entries())
            keys.push_back(entry.key.Text());
        return keys;
    }
};

}  // namespace

TEST_F(Orders, APurchaseIsOrderedPaidAndDelivered) {
    Enter("vantor");
    int64_t gold = Gold();
    Buy(3);
    ASSERT_TRUE(RunUntil([&] { return Shows("btSure"); }));
    Step(0.3);
    TakeScreenshot("purchase");
    EXPECT_TRUE(ShowsText("是否确认花费¥6.00购买一小袋钻石"));
    Tap("btSure");
    // This channel's account server no longer sells anything (CLOSED_ACCOUNT_HOST).
    Step(0.2);
    EXPECT_TRUE(accounts->Requests("/createOrder.do").empty());
    EXPECT_FALSE(kit->LastOperation(OptTp_Pay));

    script::SetGlobal("CLOSED_ACCOUNT_HOST", "");
    accounts->SetNextReply("/createOrder.do", Page(200, R"({"result": 3, "msg": "库存不足)"
                                                        " \xff"
                                                        R"("})"));
    Buy(3);
    Step(0.3);
    Tap("btSure");
    ASSERT_TRUE(RunUntil(
        [&] { return Shows("FloatMsg") && Text("FloatMsg") == "获取充值订单失败 库存不足 \uFFFD"; }));
    EXPECT_FALSE(kit->LastOperation(OptTp_Pay));

    Step(1);
    accounts->SetNextReply("/createOrder.do",
                           Page(200, "{\"result\": 3, \"msg\": \"no \xB3\x5C\"}"));  // encoded in Big5
    Buy(3);
    Step(0.3);
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return Shows("FloatMsg") && Text("FloatMsg") == "获取充值订单失败 no ?"; }));

    Step(1);
    accounts->SetNextReply("/createOrder.do",
                           Page(200, R"({"result": 0, "msg": "no order", "cpOrderId": ""})"));
    Buy(3);
    Step(0.3);
    Tap("btSure");
    ASSERT_TRUE(
        RunUntil([&] { return Shows("FloatMsg") && Text("FloatMsg") == "获取充值订单失败 no order"; }));

    Step(1);
    Buy(3);
    Step(0.3);
    Tap("btSure");
    script::Table pay = Paid();
    EXPECT_EQ(pay.Int("amount"), 600);
    EXPECT_TRUE(pay.Text("callBackInfo").starts_with("order"));
    EXPECT_EQ(pay.Text("zoneName"), "霜铁王冠记1区");
    // 60 diamonds and a bonus of 30 for the day's first purchase.
    ASSERT_TRUE(RunUntil([&] { return Gold() == gold + 90; }));
}

TEST_F(Orders, AGuestBindsAnAccountBeforePaying) {
    Enter("mirovaIOS");
    script::SetGlobal("CLOSED_ACCOUNT_HOST", "");
    kit->values.Set("isguest", 1);
    Buy(3);
    ASSERT_TRUE(RunUntil([&] { return Shows("btSure"); }));
    Step(0.3);
    EXPECT_EQ(Text("btSureTitle"), "去绑定");
    TakeScreenshot("guest");
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return kit->LastOperation(OptTp_Binding) != nullptr; }));
    Step(0.3);
    Buy(3);
    ASSERT_TRUE(RunUntil([&] { return Shows("btSure"); }));
    Step(0.3);
    Tap("btSure");
    EXPECT_EQ(Paid().Text("amount"), "6.00");
}

TEST_F(Orders, PaymentsAreConfirmedOldestFirst) {
    Enter("yarrowin");
    int64_t gold = Gold();
    const base::KeyValues saved = ReadSavedLogin();
    accounts->SetNextReply("/ywPay.do", Page(200, R"({"result": "1"})"));
    Buy(3);
    Step(0.3);
    Tap("btSure");
    EXPECT_EQ(Paid().Text("amount"), "60");
    EXPECT_EQ(Paid()["cpOrderId"], script::Value());
    ASSERT_TRUE(RunUntil([&] { return accounts->Requests("/ywPay.do").size() == 1; }));
    std::string request = accounts->Requests("/ywPay.do")[0];
    EXPECT_NE(request.find("loginType=qq"), std::string::npos) << request;
    EXPECT_NE(request.find("money=600"), std::string::npos) << request;
    EXPECT_EQ(Gold(), gold);
    ASSERT_TRUE(RunUntil(AreTapsAllowed, 6));
    Buy(4);
    Step(0.3);
    Tap("btSure");
    Step(5);
    EXPECT_EQ(accounts->Requests("/ywPay.do").size(), 1u);
    Step(4);
    ASSERT_TRUE(RunUntil([&] { return Gold() == gold + 90; }));
    ASSERT_TRUE(RunUntil([&] { return accounts->Requests("/ywPay.do").size() == 3; }));
    Step(20);
    EXPECT_EQ(accounts->Requests("/ywPay.do").size(), 3u);  // all payments are confirmed
    EXPECT_EQ(ReadSavedLogin(), saved);

    kit->answerSeconds = 1;
    kit->failures[OptTp_Pay] = "未付款";
    Buy(3);
    Step(0.3);
    Tap("btSure");
    kit->Report(Sta_PlatLogined, OptTp_Pay, "", OptTp_Pay);  // the store is open
    ASSERT_TRUE(RunUntil([] { return !Channel().platformInfo.lastErr.empty(); }));
    EXPECT_EQ(World().All<record::temppay>().size(), 2u);
}

TEST_F(Orders, APurchaseIsReportedAfterALostConnection) {
    Enter("yarrowin");
    const int64_t gold = Gold();
    server.DelayReply(MSG_TAG::Activity_TempPay, 1000);
    Buy(3);
    Step(0.3);
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return MsgDelegate.IsWaiting(MSG_TAG::Activity_TempPay); }));
    server.DelayReply(MSG_TAG::Activity_TempPay, 0);
    World().Add<record::temppay>({.complete = 1, .tmplId = 4});  // bought on another device meanwhile
    for (int times = 0; times < 2; ++times) {
        server.DropConnections();
        ASSERT_TRUE(RunUntil([] { return Stage() != Sta_LoginComplete; }));
        ASSERT_TRUE(RunUntil([] { return Stage() == Sta_LoginComplete; }));
        ASSERT_TRUE(RunUntil([&] { return Gold() == gold + 90; }));
    }
    Step(20);
    EXPECT_EQ(accounts->Requests("/ywPay.do").size(), 1u) << "the purchase is reported once";
}

TEST_F(Orders, APurchaseDuringALoginIsReportedOnce) {
    Enter("yarrowin");
    kit->answerSeconds = 1000;
    Buy(3);
    Step(0.3);
    Tap("btSure");
    server.DropConnections();
    ASSERT_TRUE(RunUntil([] { return InitialSync::isReceiving; }));
    ASSERT_TRUE(RunUntil([] { return !InitialSync::isReceiving; }));
    kit->Report(Sta_PlatLogined, OptTp_Pay);
    Step(5);
    EXPECT_EQ(server.requests[MSG_TAG::Activity_TempPay], 1);
}

TEST_F(Orders, TwoPurchasesSurviveALostConnection) {
    Enter("yarrowin");
    server.quirks = dev::Quirks("later");
    const auto buy = [&] {
        Buy(3);
        Step(0.3);
        Tap("btSure");
    };
    buy();
    ASSERT_TRUE(RunUntil([&] {
        return server.requests[MSG_TAG::Activity_TempPay] == 1 &&
               !MsgDelegate.IsWaiting(MSG_TAG::Activity_TempPay);
    }));
    server.SilenceConnections();  // the purchase's record is lost with the connection
    buy();
    ASSERT_TRUE(RunUntil([] { return Stage() != Sta_LoginComplete; }));
    ASSERT_TRUE(RunUntil([] { return Stage() == Sta_LoginComplete; }));
    Step(5);
    const auto paid = std::ranges::count(kit->operations, OptTp_Pay, &TestKit::Operation::type);
    EXPECT_EQ(World().All<record::temppay>().size(), paid);
}

// The system ends the game while the store is open, so the game can't know whether the player has paid.
TEST_F(Orders, APurchaseCutOffInTheStoreDelaysNoOther) {
    Enter("yarrowin");
    const int64_t gold = Gold();
    kit->answerSeconds = 1000;
    const auto buy = [&] {
        Buy(3);
        Step(0.3);
        Tap("btSure");
        ASSERT_TRUE(kit->LastOperation(OptTp_Pay));
    };
    buy();
    for (size_t starts = 1; starts <= 2; ++starts) {
        accounts->SetNextReply("/ywPay.do", Page(200, R"({"result": "1"})"));
        Enter("yarrowin");
        ASSERT_TRUE(RunUntil([&] { return accounts->Requests("/ywPay.do").size() == starts; }));
    }
    EXPECT_EQ(World().All<record::temppay>().size(), 1u);
    World().Add<record::temppay>({.money = 600, .tmplId = 3});  // an unfinished purchase on another device
    kit->answerSeconds = 0.1;
    buy();
    EXPECT_TRUE(RunUntil([&] { return Gold() == gold + 150; }));
    const auto asked = accounts->Requests("/ywPay.do");
    EXPECT_EQ(asked.at(0), asked.at(1));
    EXPECT_NE(asked.at(1), asked.at(2)) << "the purchase that was certainly paid for is reported first";
}

// The player buys again because the store is slow, or because it hasn't reported a cancelled purchase.
TEST_F(Orders, OnlyThePaidOneOfSeveralPurchasesIsDelivered) {
    Enter("yarrowin");
    const int64_t gold = Gold();
    kit->answerSeconds = 1000;
    constexpr int dearer = 4, samePrice = 201;
    for (const int product : {dearer, samePrice, 3}) {
        ASSERT_TRUE(RunUntil(AreTapsAllowed, 6));
        Buy(product);
        Step(0.3);
        Tap("btSure");
    }
    const auto asked = [&] { return accounts->Requests("/ywPay.do"); };
    accounts->SetNextReply("/ywPay.do", Page(503, ""));
    kit->Report(Sta_PlatLogined, OptTp_Pay, "支付已取消");
    ASSERT_TRUE(RunUntil([&] { return asked().size() == 1; }));
    accounts->SetNextReply("/ywPay.do",
                           Page(200, R"({"result": "1"})"));  // the most expensive one isn't paid
    EXPECT_TRUE(RunUntil([&] { return Gold() == gold + 90; }));
    EXPECT_EQ(asked().at(0), asked().at(1))
        << "the most expensive purchase comes first, since a cheaper one would use up its payment";
    EXPECT_EQ(World().All<record::temppay>().size(), 3u);

    // Another purchase that the store never reports doesn't block the others forever.
    const size_t before = asked().size();
    ASSERT_TRUE(RunUntil(AreTapsAllowed, 6));
    Buy(3);
    Step(0.3);
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return asked().size() > before; }, 900));
    EXPECT_EQ(World().All<record::temppay>().size(), 4u)
        << "an order is kept while it may have been paid for";
}

TEST_F(Orders, PurchasesSavedByAnOlderVersionAreReportedOnce) {
    Enter("yarrowin");
    const int64_t gold = Gold();
    SetLoginParams({{"untoldPurchase" + std::to_string(PlayerId()), base::KeyValue{"3 600 0 0"}}});
    for (int times = 0; times < 2; ++times) {
        server.DropConnections();
        ASSERT_TRUE(RunUntil([] { return Stage() != Sta_LoginComplete; }));
        ASSERT_TRUE(RunUntil([] { return Stage() == Sta_LoginComplete; }));
        EXPECT_TRUE(RunUntil([&] { return Gold() == gold + 90; }));
    }
    EXPECT_EQ(World().All<record::temppay>().size(), 1u);
}

// A store may answer late, for example while somebody else has to approve the purchase.
TEST_F(Orders, ALatePurchaseGoesToItsBuyer) {
    Enter("yarrowin");
    const int64_t gold = Gold();
    kit->answerSeconds = 10;
    Buy(3);
    Step(0.3);
    Tap("btSure");
    ++GetManager<PlayerDataMgr>().m_nPlayerID;
    Step(12);
    EXPECT_EQ(server.requests[MSG_TAG::Activity_TempPay], 0);
    server.DropConnections();
    ASSERT_TRUE(RunUntil([] { return Stage() != Sta_LoginComplete; }));
    EXPECT_TRUE(RunUntil([&] { return Stage() == Sta_LoginComplete && Gold() == gold + 90; }));
}

TEST_F(Orders, APurchasePaidDuringALogoutIsReportedLater) {
    Enter("yarrowin");
    const int64_t gold = Gold();
    kit->answerSeconds = 1000;
    Buy(3);
    Step(0.3);
    Tap("btSure");
    ASSERT_TRUE(kit->LastOperation(OptTp_Pay));
    kit->answerSeconds = 0.1;
    kit->Report(Sta_PlatBeforeLogin, OptTp_Logout);
    ASSERT_TRUE(RunUntil([&] { return Shows("btPlatQQ"); }));
    Step(0.3);
    Tap("btPlatQQ");
    EnterGame();
    EXPECT_TRUE(RunUntil([&] { return Gold() == gold + 90; }));
}

TEST_F(Orders, AnOrderIsntPaidByTheNextPlayer) {
    Enter("yarrowin");
    accounts->SetNextReply("/ywPay.do", Page(200, R"({"result": "1"})"));
    Buy(3);
    Step(0.3);
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return accounts->Requests("/ywPay.do").size() == 1; }));
    kit->Report(Sta_PlatBeforeLogin, OptTp_Logout);
    ASSERT_TRUE(RunUntil([&] { return Shows("btPlatQQ"); }));
    EXPECT_FALSE(RunUntil([&] { return accounts->Requests("/ywPay.do").size() > 1; }, 20));
}

// The kit can restart and log in another user while the purchase question is open. The store would take that
// user's money.
TEST_F(Orders, NothingIsOrderedWhileTheKitsNextUserLogsIn) {
    Enter("yarrowin");
    Buy(3);
    Step(0.3);
    kit->Report(Sta_PlatBeforeInit);
    ASSERT_TRUE(RunUntil([] { return Channel().platformInfo.status == Sta_PlatBeforeLogin; }));
    kit->values.Set("uid", "another");
    kit->Report(Sta_PlatLogined);
    Step(0);
    ASSERT_EQ(Channel().platformInfo.status, Sta_PlatLogined);
    Tap("btSure");
    Step(0.2);
    EXPECT_FALSE(kit->LastOperation(OptTp_Pay));
}

TEST_F(Orders, CancellingInTheStoreOrdersNothing) {
    Enter("yarrowin");
    kit->failures[OptTp_Pay] = "支付已取消";
    Buy(3);
    Step(0.3);
    Tap("btSure");
    Step(1);
    server.DropConnections();
    ASSERT_TRUE(RunUntil([] { return Stage() != Sta_LoginComplete; }));
    ASSERT_TRUE(RunUntil([] { return Stage() == Sta_LoginComplete; }));
    Step(5);
    EXPECT_EQ(server.requests[MSG_TAG::Activity_TempPay], 0);
}

TEST_F(Orders, ASlowStoreGetsOneOrder) {
    Enter("vantor");
    script::SetGlobal("CLOSED_ACCOUNT_HOST", "");
    constexpr double never = 1000;
    for (const auto& [product, storeTakes] : {std::pair(3, 3.), std::pair(3, never), std::pair(4, never)}) {
        kit->answerSeconds = storeTakes;
        Buy(product);
        Step(0.5);
        Tap("btSure");
        Step(2);
        EXPECT_FALSE(AreTapsAllowed());
        EXPECT_TRUE(RunUntil(AreTapsAllowed, 6));
    }
    Buy(3);
    EXPECT_TRUE(ShowsText("您已有一笔相同的订单等待确认"));
}

// Some stores don't report that the player has gone back to the game.
TEST_F(Orders, AnOpenStoreDoesntHoldUpOtherOperations) {
    Enter("mirovaIOS");
    kit->Report(Sta_PlatLogined, 0, "", OptTp_Pay);
    Buy(3);
    EXPECT_TRUE(RunUntil([&] { return Shows("btSure"); }));
    GetManager<LoginManager>().DoReturnToLoginScene(true);
    EXPECT_TRUE(RunUntil([&] { return kit->LastOperation(OptTp_Logout) != nullptr; }));
    EnterGame();
}

TEST_F(Orders, ThePlayerIsAskedOnceDuringTheAccountsCheck) {
    Enter("mirovaIOS");
    kit->answerSeconds = 7;
    Buy(3);
    Step(4);
    EXPECT_FALSE(AreTapsAllowed()) << "taps are blocked, since a second one would buy again";
    ASSERT_TRUE(RunUntil(AreTapsAllowed, 2));
    EXPECT_EQ(Text("FloatMsg"), "商店还没有回应，请稍后重试");
    Buy(3);
    ASSERT_TRUE(RunUntil([&] { return Shows("btSure") && AreTapsAllowed(); }));
    Step(0.5);
    Tap("btSure");
    Step(7);
    EXPECT_FALSE(Shows("btSure")) << "the player isn't asked a second time";
}

TEST_F(Orders, APaidOrderIsDeliveredBeforeTheNextPurchase) {
    Enter("vantor");
    script::SetGlobal("CLOSED_ACCOUNT_HOST", "");
    kit->payAddress.clear();
    Buy(3);
    Step(0.3);
    Tap("btSure");
    Paid();
    Step(2);
    EXPECT_FALSE(AreTapsAllowed())
        << "taps are blocked while the store still promises the first purchase's bonus";
    dev::DeliverProduct(*server.FirstLord(), 3);
    EXPECT_TRUE(RunUntil(AreTapsAllowed, 1));
}

TEST_F(Orders, PayingTwiceIsPrevented) {
    Enter("vantor");
    script::SetGlobal("CLOSED_ACCOUNT_HOST", "");
    kit->payAddress.clear();  // the payment reaches the server later
    constexpr int growthPlan = 9, pack = 201;
    const auto isTold = [&](int product) {
        EXPECT_TRUE(RunUntil(AreTapsAllowed, 6));
        Buy(product);
        Step(0.5);
        return ShowsText("您已有一笔相同的订单等待确认");
    };
    kit->failures[OptTp_Pay] = "支付已取消";
    for (const int product : {growthPlan, growthPlan, pack}) {
        EXPECT_FALSE(isTold(product));
        Tap("btSure");
        Step(0.5);
    }
    EXPECT_TRUE(isTold(growthPlan));
    dev::DeliverProduct(*server.FirstLord(), growthPlan);
    Step(1);
    kit->operations.clear();
    Tap("btSure");
    Step(1);
    EXPECT_FALSE(kit->LastOperation(OptTp_Pay))
        << "the store doesn't open, since the player owns the plan now";
    EXPECT_EQ(Text("FloatMsg"), "您之前的订单已经到账");
    EXPECT_FALSE(isTold(growthPlan));
}

TEST_F(Orders, APendingOrderIsMentionedAfterARestart) {
    Enter("yarrowin");
    accounts->SetNextReply("/ywPay.do", Page(200, R"({"result": "1"})"));
    Buy(3);
    Step(0.3);
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return accounts->Requests("/ywPay.do").size() == 1; }));
    accounts->SetNextReply("/ywPay.do", Page(200, R"({"result": "1"})"));
    Enter("yarrowin");
    Buy(3);
    EXPECT_TRUE(ShowsText("您已有一笔相同的订单等待确认"));
}

// The tables that map parameters contain code. Each must work with the values that the game and the kit
// provide.
TEST_F(Orders, EveryChannelsParametersCanBeBuilt) {
    Enter("pelmoIOS");
    script::SetGlobal("CLOSED_ACCOUNT_HOST", "");
    EXPECT_EQ(Channels().size(), 23u);
    for (const std::string& channel : Channels()) {
        SCOPED_TRACE(channel);
        SwitchChannel(channel);
        kit->operations.clear();
        Channel().Payment(
            script::Table::New({{"buyNum", 1},
                                {"ratio", 0},
                                {"productId", "3"},
                                {"productName", "钻石"},
                                {"productDesc", "钻石"},
                                {"costType", "CNY"},
                                {"price", 6},
                                {"coinNum", 60},
                                {"serverId", "1"},
                                {"serverName", ""},
                                {"roleId", std::to_string(GetManager<PlayerDataMgr>().m_nPlayerID)},
                                {"roleName", "甲"},
                                {"roleLevel", 12}}));
        script::Table pay = Paid();
        for (const script::Entry& entry : Setting("PLATFORM_PAYDATA").AsTable().Sub(channel).Entries())
            EXPECT_TRUE(pay.Has(entry.key.Text())) << entry.key.Text();
        ASSERT_TRUE(RunUntil([&] { return Channel().platformInfo.lastOpt == OptTp_Pay; }));
        Step(0.2);
        kit->operations.clear();
        for (int kind = 1; kind <= 9; ++kind) GatherGameData(kind, 5, "剑", 2, 3);
        if (channel == "yarrowin") continue;
        script::Table map = Setting("PLATFORM_GAMEDATA").AsTable().Sub(channel);
        EXPECT_EQ(kit->operations.empty(), !map);
        for (const auto& report : kit->operations)
            for (const script::Entry& entry : map.Entries())
                EXPECT_TRUE(report.parameters.Has(entry.key.Text()) || channel == "tarquel")
                    << entry.key.Text();
    }
}

TEST_F(Orders, ReportsFollowTheChannelsSettings) {
    Enter("vantor");
    auto types = [&](const char* channel, const char* field) {
        SwitchChannel(channel);
        kit->operations.clear();
        std::string text;
        for (int kind = 1; kind <= 9; ++kind) GatherGameData(kind);
        for (const auto& report : kit->operations) text += report.parameters.Text(field) + " ";
        return text;
    };
    EXPECT_EQ(types("wimble", "type"), "create enter upgrade ");
    EXPECT_EQ(types("ostrel", "type"), "creaetRole enterServer levelUp exitServer ");
    EXPECT_EQ(types("mirova", "op"), "1 2 3 ");
    EXPECT_EQ(types("brightfall", "type"), "3 4 9 ");
    EXPECT_EQ(types("pelmoU8", "moneyNum"), "0 0 0 0 0 0 0 ");
    EXPECT_EQ(types("lusmer", "type"), "");

    // Keeps the views closed that the new level would open.
    auto views =
        std::exchange(Screens().createView, [](const auto&, const auto&) { return script::Value(); });
    World().FindOrThrow<record::player>().Add({.level = 1});
    SwitchChannel("vantor");
    kit->operations.clear();
    server.FirstLord()->SendChanges();
    ASSERT_TRUE(RunUntil([&] { return kit->LastOperation(OptTp_UserInfo) != nullptr; }));
    EXPECT_EQ(kit->LastOperation(OptTp_UserInfo)->parameters.Int("roleLevel"),
              World().FindOrThrow<record::player>().level());
    Screens().createView = views;
}

TEST_F(Orders, RecruitsAreReportedWithThePriceOfTheirKind) {
    Enter("pelmoU8");
    World().FindOrThrow<record::player>().Set({.gold = 5000});
    server.FirstLord()->SendChanges();
    engine::TheEngine().RunScene(engine::New<engine::Scene>("test"));
    kit->operations.clear();
    constexpr int premium = 3, ten = 10;
    Open("tavern.uitavernresult", premium, ten, 2);
    ASSERT_TRUE(RunUntil([&] { return kit->LastOperation(OptTp_UserInfo) != nullptr; }));
    const script::Table report = kit->LastOperation(OptTp_UserInfo)->parameters;
    EXPECT_EQ(report.Int("moneyNum"), 2080);
    EXPECT_EQ(report.Int("itemNumber"), ten);
    EXPECT_EQ(report.Int("priceInVirtualCurrency"), 208);
}

TEST_F(Orders, ReportsGoToAnOutsidePlatformAndShowItsErrors) {
    Enter("pelmoIOS");
    SwitchChannel("yarrowin");
    script::SetGlobal("REPORT_ADDRESS", accounts->Address("/game/log/test"));
    GatherGameData(SmTp_LEVEL_UP);
    ASSERT_TRUE(RunUntil([&] { return accounts->Requests("/game/log/test").size() == 1; }));
    std::string body = accounts->Requests("/game/log/test")[0];
    EXPECT_NE(body.find(R"("event_id":1)"), std::string::npos) << body;
    accounts->SetNextReply("/game/log/test", Page(200, R"({"ret": 5})"));
    GatherGameData(SmTp_LEVEL_UP);
    ASSERT_TRUE(RunUntil(
        [&] { return Shows("FloatMsg") && Text("FloatMsg").starts_with("http commit data failed"); }));
}
