// The activity centre and its pages, on the development server.
#include <filesystem>

#include "app/controls/colorutil.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/portraitutil.h"
#include "app/controls/scenestack.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/activity/activitypage.h"
#include "app/views/activity/uiactivitycardjingdong.h"
#include "devserver/features/payments.h"
#include "engine/editbox.h"
#include "engine/program.h"
#include "native/tags/goods.h"
#include "record/activity.h"
#include "record/goods.h"
#include "record/guide.h"
#include "record/mail.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/localization.h"
#include "rules/tasks/taskmgr.h"
#include "support/examples.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"
#include "views/changedlayouts.h"

namespace {

struct ActivityCentre : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        ShowExamples(*server.FirstLord(), exampleEvents);
        SyncWorld();
    }
    void OpenPage(const std::string& key) {
        Open("activity.uiactivitymain", key);
        Step(0.4);
        TakeScreenshot("activity" + key);
    }
    bool HasTab(const std::string& key) {
        std::vector<ActivityTab> tabs = ActivityTabs();
        return std::any_of(tabs.begin(), tabs.end(),
                           [&](const ActivityTab& tab) { return tab.acname == key; });
    }
    bool HasDot(const std::string& key) {
        for (const ActivityTab& tab : ActivityTabs())
            if (tab.acname == key) return tab.dot && tab.dot();
        return false;
    }
    double Gold() { return PlayerRecord()->gold(); }
};

}  // namespace

TEST_F(ActivityCentre, TheDailyLoginRewardIsTakenOnce) {
    OpenPage("sign");
    EXPECT_EQ(Activities().signDays.DayToClaim(), 5);
    EXPECT_TRUE(HasDot("sign"));
    Tap("imgToday");
    ASSERT_TRUE(RunUntil([&] { return Shows("lbSuccessTitle"); }));
    Step(0.4);
    TakeScreenshot("activityget");
    EXPECT_EQ(SignDays::ClaimedDays(), 5);
    EXPECT_FALSE(HasDot("sign"));
    Tap("btok");
    Step(0.5);
    EXPECT_FALSE(Shows("imgToday"));
}

TEST_F(ActivityCentre, ARefusedDailyRewardIsntShown) {
    OpenPage("sign");
    server.RefuseNext(MSG_TAG::Activity_SignIn, "今日已签到");
    Tap("imgToday");
    ASSERT_TRUE(RunUntil([&] {
        return server.requests[MSG_TAG::Activity_SignIn] == 1 &&
               !MsgDelegate.IsWaiting(MSG_TAG::Activity_SignIn);
    }));
    Step(0.3);
    EXPECT_FALSE(Shows("activity.uiactivityget"));
}

TEST_F(ActivityCentre, TheOpenPageStaysWhenRecordsChange) {
    OpenPage("card");
    EXPECT_TRUE(Shows("activity.uiactivitycard"));
    Tap("activity.uiactivitymaintab");  // the first tab
    Step(0.2);
    EXPECT_TRUE(Shows("activity.uiactivitycheckin"));
    World().FindOrThrow<record::player>({.dataId = PlayerId()}).Add({.gold = 1});
    SyncWorld();
    Step(0.1);
    EXPECT_TRUE(Shows("activity.uiactivitycheckin"));
    EXPECT_FALSE(Shows("activity.uiactivitycard"));
}

TEST_F(ActivityCentre, CustomTabsShowWhichOneIsOpen) {
    ChangedLayouts layouts;
    layouts.Put(
        "ui/activity/activity_main_tab.csb",
        R"(<Node> <Button name="#btTab" pic="art/tab.png" w="190" h="64"/> <Text name="#lbName" size="22"/>
        <Image name="#imgDot" pic="art/dot.png"/> </Node>)");
    OpenPage("card");
    const auto looksOpen = [this](const char* title) {
        const auto* tab = FindWidgetIn(*FindWidgetByText(Scene(), title)->Parent(), "btTab");
        return tab->GetProgram() == &engine::Program::Grey() && !tab->IsEnabled();
    };
    EXPECT_TRUE(looksOpen("月卡会员"));
    EXPECT_FALSE(looksOpen("成长计划"));
}

TEST_F(ActivityCentre, ScriptsCanReorderAndFindTabs) {
    const auto ask = [](const std::string& wanted) {
        return script::Evaluate(
                   "function() local it = AppStatic:getManager('activity.activitymgr') " + wanted + " end",
                   wanted)
            .AsFunction()()
            .Text();
    };
    ask("for _, tab in pairs(it.ACTIVITY_NAME) do if tab.acname == 'dinner' then tab.index = 0 end end");
    OpenPage("");
    EXPECT_TRUE(Shows("activity.uiactivitydinner"));
    const std::vector<ActivityTab> tabs = ActivityTabs();
    for (size_t i = 0; i < tabs.size(); ++i)
        if (i == 0 || tabs[i].acname != tabs[i - 1].acname)
            EXPECT_EQ(ask("return it:GetActivityPageDef(" + std::to_string(i + 1) + ").acname"),
                      tabs[i].acname);
    ask("for place, tab in pairs(it.ACTIVITY_NAME) do tab.index = place end");
}

TEST_F(ActivityCentre, GuidesFindATabByItsKeyWhileARewardWaits) {
    OpenPage("card");
    const script::Value tab = script::Table::List({"activity", "growup"});
    EXPECT_FALSE(FindGuidePlace(Find("activity.uiactivitymain"), tab));
    dev::DeliverProduct(*server.FirstLord(), 9);
    ASSERT_TRUE(RunUntil([&] { return HasDot("growup"); }));
    const GuidePlace place = FindGuidePlace(Find("activity.uiactivitymain"), tab);
    ASSERT_TRUE(place);
    if (!IsOnScreen(*place.node)) place.show();
    SimulateTap(*place.node);
    Step(0.2);
    EXPECT_TRUE(Shows("activity.uiactivitygrowup"));
    EXPECT_FALSE(FindGuidePlace(Find("activity.uiactivitymain"), tab))
        << "the hand stops at the tab once its page is open";
}

TEST_F(ActivityCentre, AMonthCardPaysOnceADay) {
    EXPECT_FALSE(HasDot("card"));
    dev::DeliverProduct(*server.FirstLord(), 102);
    ASSERT_TRUE(RunUntil([&] { return HasDot("card"); }));
    OpenPage("card");
    double gold = Gold();
    Tap("btGetReward");
    ASSERT_TRUE(RunUntil([&] { return Shows("activity.uiactivityget"); }));
    EXPECT_EQ(Gold(), gold + 100);
    EXPECT_FALSE(HasDot("card"));
    Step(0.4);
    Tap("btok");
    Step(0.5);
    Tap("btGetReward");
    EXPECT_EQ(server.requests[MSG_TAG::Activity_GetMonthReward], 1);
    EXPECT_TRUE(IsGray(Find("btGetReward")));
    SetServerTime(TodayAt(24));
    Step(1);
    EXPECT_FALSE(IsGray(Find("btGetReward"))) << "an open page offers the new day's reward";
}

TEST_F(ActivityCentre, TheGrowthPlanPaysByLevel) {
    dev::DeliverProduct(*server.FirstLord(), 9);
    ASSERT_TRUE(RunUntil([&] { return HasDot("growup"); }));
    OpenPage("growup");
    double gold = Gold();
    Tap("bntget");  // the reward for level 10; the player is at level 12
    ASSERT_TRUE(RunUntil([&] { return Gold() == gold + 500; }));
    EXPECT_FALSE(HasDot("growup"));
    Step(0.5);
    EXPECT_FALSE(Shows("bntget"));
    EXPECT_TRUE(Shows("hasget"));
}

TEST_F(ActivityCentre, TheFirstPaymentBringsAHero) {
    OpenPage("firstblood");
    EXPECT_EQ(Text("lbdesc"), "充 值");
    dev::DeliverProduct(*server.FirstLord(), 3);
    ASSERT_TRUE(RunUntil([&] { return Text("lbdesc") == "领 奖"; }));
    Tap("btPurchase");
    EXPECT_TRUE(RunUntil([&] { return Shows("tavern.uitavernrarehero"); }));
    EXPECT_FALSE(HasTab("firstblood"));
}

TEST_F(ActivityCentre, PaymentEventsPayRewardsUntilTheyEnd) {
    OpenPage("recharge");
    ASSERT_TRUE(HasTab("recharge"));
    Tap("btnGetReward");  // the first reward costs 0 yuan: a login is enough
    ASSERT_TRUE(RunUntil([&] { return Shows("bag.uibagget"); }));
    EXPECT_EQ(OneRecord<record::recharge>({.actId = 2})->bitGetReward(), 1);
    Set(World().FindOrThrow<record::recharge>(), {.endTime = 1});
    EXPECT_EQ(std::ranges::count(ActivityTabs(), "recharge", &ActivityTab::acname), 2);
}

TEST_F(ActivityCentre, TheLuckyWheelShowsWhatWasWon) {
    OpenPage("bigwheel");
    EXPECT_TRUE(Shows("lbCostFree"));
    const auto held = [] {  // all prizes of the wheel are currencies
        int64_t sum = 0;
        for (int currency = CURRENCY_TYPE::RMB; currency <= CURRENCY_TYPE::Silver; ++currency)
            sum += PlayerRecord()->Int(CURRENCY_NAME(currency));
        return sum;
    };
    const int64_t before = held();
    Tap("btChou");
    Step(0.1);
    Tap("btTenChou");  // ignored: the screen is covered during the spin
    ASSERT_TRUE(RunUntil([&] { return Shows("bag.uibagget"); }, 30));
    EXPECT_EQ(server.requests[MSG_TAG::Activity_BigWheel_ReqWheel], 1);
    EXPECT_TRUE(FindWidgetByText(Find("bag.uibagget"), std::to_string(held() - before))) << held() - before;
    EXPECT_FALSE(Shows("lbCostFree"));
}

TEST_F(ActivityCentre, TheLuckyWheelShowsItsHostIfTheLayoutHasANode) {
    const std::string folder = base::TheFiles().WritablePath() + "host";
    for (const char* file : {"skeleton.json", "skeleton.svg"})
        if (const auto drawn = base::TheFiles().Read(std::string("skeleton/herohead/b451/") + file))
            base::Files::WritePath(folder + "/skeleton/herohead/b453/" + file, *drawn);
    base::TheFiles().AddSearchPath(folder);
    ChangedLayouts layouts;
    layouts.Add("ui/activity/activity_indiana.csb", R"(<Node name="#ndHeroIcon" x="640" y="60"/>)");
    OpenPage("bigwheel");
    EXPECT_EQ(ShownSkeletonPath(Find("ndHeroIcon")), "skeleton/herohead/b453");
    base::Files::RemovePath(folder);
}

TEST_F(ActivityCentre, ARefusedSpinUnlocksTheScreen) {
    OpenPage("bigwheel");
    server.RefuseNext(MSG_TAG::Activity_BigWheel_ReqWheel, "今日次数不足");
    Tap("btChou");
    ASSERT_TRUE(RunUntil([&] {
        return server.requests[MSG_TAG::Activity_BigWheel_ReqWheel] == 1 &&
               !MsgDelegate.IsWaiting(MSG_TAG::Activity_BigWheel_ReqWheel);
    }));
    Step(0.2);
    Tap("btTenChou");
    EXPECT_TRUE(RunUntil([&] { return Shows("bag.uibagget"); }));
}

TEST_F(ActivityCentre, ASpinAfterTheEventSaysThatItIsOver) {
    OpenPage("bigwheel");
    // Ends the event on the server. The open page hasn't received it yet.
    World().DeleteAll<record::bigwheel>();
    Tap("btTenChou");
    EXPECT_TRUE(RunUntil([&] { return ShowsText("活动已结束"); }));
    EXPECT_FALSE(ShowsText("no such"));
    EXPECT_FALSE(Shows("bag.uibagget"));
}

TEST_F(ActivityCentre, AGiftCodeGivesItsPack) {
    OpenPage("code");
    auto& field = dynamic_cast<engine::EditBox&>(Find("editTalk"));
    Tap("btJoin");
    EXPECT_EQ(server.requests[MSG_TAG::Activity_GiftCode], 0);
    Step(5);  // waits until the message has disappeared
    ASSERT_FALSE(ShowsText("请输入正确的兑换码"));
    field.SetText("nonsense");
    Tap("btJoin");
    ASSERT_TRUE(RunUntil([&] {
        return server.requests[MSG_TAG::Activity_GiftCode] == 1 &&
               !MsgDelegate.IsWaiting(MSG_TAG::Activity_GiftCode);
    }));
    EXPECT_EQ(field.GetText(), "nonsense");
    EXPECT_TRUE(ShowsText("请输入正确的兑换码"));
    field.SetText("12");
    Step(0.2);
    Tap("btJoin");
    ASSERT_TRUE(RunUntil([&] { return Shows("activity.uiactivityget"); }));
    EXPECT_EQ(field.GetText(), "");
}

TEST_F(ActivityCentre, GoodValueOffersNeedAPaymentToday) {
    OpenPage("greatvalue");
    EXPECT_FALSE(HasDot("greatvalue"));
    Tap("btBuy");
    Step(0.3);
    EXPECT_FALSE(Shows("base.view.uialertitembuy"));
    Set(World().FindOrThrow<record::greatvalue>(), {.refreshTime = server.FirstLord()->Now(), .times = 250});
    EXPECT_TRUE(HasDot("greatvalue"));
    Tap(*FindWidgetIn(Find("ndItem_4"), "btBuy"));
    Step(0.5);
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return OneRecord<record::greatvalue>()->usetimes() == 1; }));
}

namespace {
// A player who bought products before the server's world was replaced by a new one.
struct NewWorld : OnlineGame {
    static constexpr int card = 102, plan = 9, diamonds = 4, price = 3000;
    void SetUp() override {
        account = "new payer";
        dev::Server earlier;
        const int64_t buyer = earlier.FindOrCreateLord(account).playerId();
        for (const auto& [product, cents] : {std::pair(card, price), {plan, 9800}, {diamonds, 6800}})
            dev::PayOrderNamedIn(earlier.realm, dev::MakeOrder(earlier.realm, buyer, product, cents));
        earlier.realm.Advance();
        dev::MakeOrder(earlier.realm, buyer, card, price);  // an order that is never paid
        dev::RememberPurchases(server.realm, earlier.realm);
        OnlineGame::SetUp();
    }
};
}  // namespace

TEST_F(NewWorld, ReturnsEarlierPurchasesOnce) {
    Open("activity.uiactivitymain", "notice");
    Step(0.5);
    TakeScreenshot("activityrebate");
    EXPECT_TRUE(ShowsText("月卡30天") && ShowsText("成长计划x1") && ShowsText("钻石x680"));
    const double gold = PlayerRecord()->gold();
    Tap("btReward");
    ASSERT_TRUE(RunUntil([&] { return !Shows("activity.uiactivitynotice"); }));
    EXPECT_EQ(PlayerRecord()->gold(), gold + 680);
    EXPECT_TRUE(OneRecord<record::paygrowplan>() && OneRecord<record::paydailyreward>({.tmplId = card}));
    OnlineGame::TearDown();
    OnlineGame::SetUp();
    EXPECT_FALSE(OneRecord<record::yuchongzhireward>({.nNewPlayerId = 0}));
}

TEST_F(ActivityCentre, AFullSetOfPiecesIsExchanged) {
    OpenPage("jingdongcard");
    Tap("btLingqu");  // one piece is missing
    EXPECT_EQ(server.requests[MSG_TAG::Activity_JingDongCard], 0);
    const auto dotOnTab = [&] {
        Step(0.2);
        return FindWidgetByText(Scene(), "京东卡")->Parent()->ChildByName("imgDot")->IsVisible();
    };
    EXPECT_FALSE(dotOnTab());
    World().Add<record::item>({.tmplId = 185, .stack = 2});
    SyncWorld();
    EXPECT_TRUE(IsCostItem(185) && !IsCostItem(174));
    EXPECT_TRUE(dotOnTab());
    Tap("btLingqu");
    EXPECT_TRUE(RunUntil([&] { return OneRecord<record::mail>({.name = "京东卡"}) != nullptr; }));
    EXPECT_FALSE(dotOnTab()) << "the tab loses its dot with the last full set";
    EXPECT_EQ(OneRecord<record::item>({.tmplId = 185})->stack(), 1);
}

TEST_F(ActivityCentre, RewardsOfGoalsAreTaken) {
    OpenPage("aim");
    ASSERT_TRUE(HasDot("aim"));
    const auto waiting = [] {
        return std::ranges::count_if(AllRecords<record::task>(), [](const auto& task) {
            return TaskMgr::IsAimTask(task->completeTmplId());
        });
    };
    const auto before = waiting();
    Tap("btTake");
    EXPECT_TRUE(RunUntil([&] { return waiting() < before; }));
}

TEST_F(ActivityCentre, PacksHaveALimitOfPurchases) {
    // The dot disappears for the rest of the run, so no other test may open the packs' page.
    EXPECT_TRUE(HasDot("paytimelimit"));
    OpenPage("paytimelimit");
    EXPECT_FALSE(HasDot("paytimelimit"));
    EXPECT_FALSE(Shows("imgOver"));
    dev::DeliverProduct(*server.FirstLord(), 201);
    EXPECT_TRUE(RunUntil([&] { return Shows("imgOver"); }));
    Open("activity.uipurchase");
    Step(0.4);
    TakeScreenshot("activitystore");
    EXPECT_EQ(std::stod(Text("cyValue")), Gold());
    Tap("currencygold");
    EXPECT_TRUE(RunUntil([&] { return Shows("hint.hintcost"); }));
    dev::DeliverProduct(*server.FirstLord(), 4);
    EXPECT_TRUE(RunUntil([&] { return PlayerRecord()->payment() == 74; }));
    Open("activity.uiactivitypaytimelimit", Activities().payments.CurrentPackGroups().weekly.at(0), true);
    EXPECT_TRUE(Shows("imgType2") && Shows("btnPay"));
}

TEST_F(ActivityCentre, PackNamesFollowTheLanguage) {
    const auto titles = [] {
        std::vector<std::string> names;
        for (const ActivityTab& tab : ActivityTabs())
            if (tab.acname.ends_with("timelimit")) names.push_back(GetDesc(tab.name));
        return names;
    };
    ASSERT_EQ(titles(), (std::vector<std::string>{"限时礼包", "周礼包"}));
    SetMultiLanguage("__en");
    EXPECT_EQ(titles(), (std::vector<std::string>{"Limited packs", "Weekly packs"}));
    SetMultiLanguage("");
    EXPECT_EQ(titles(), (std::vector<std::string>{"限时礼包", "周礼包"}));
}

TEST_F(ActivityCentre, ScriptsCanCreateViewsByName) {
    constexpr int64_t coin = 2;
    const Drop reward(DROP_TYPE::Currency, coin, 700);
    Open("activity.uichestnode", reward);
    EXPECT_EQ(Text("lbAmt"), "700");
    const ViewPtr cell = Open("activity.uiactivitysalesnode");
    const script::Value drop = Drop(DROP_TYPE::Currency, coin, 900);
    cell->ScriptCall("onUpdate", script::Args(&drop, 1));
    EXPECT_EQ(Text("lbAmt"), "900");
    const script::Value effect[] = {"Effect", "skeleton/ui/activity"};
    cell->ScriptCall("Show", script::Args(effect, 2));
    Step(0.5);
    TakeScreenshot("activitysalesnode");
}

TEST_F(ActivityCentre, OpensFromTheCity) {
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnAcitiviy") && !scenestack.IsChanging(); }));
    Step(1.1);
    for (int look = 0; look < 2; ++look) {
        Tap("btnofo");
        Step(0.5);
        TakeScreenshot("activitypartner");
        Tap("btJoin");
        ASSERT_TRUE(RunUntil([&] { return Shows("activity.uiweb"); }));
        EXPECT_FALSE(Shows("btJoin"));
        Step(0.5);
        Tap("btClose");
        Step(0.5);
    }
    EXPECT_EQ(AllRecords<record::mail>({.name = "合作活动"}).size(), 1u)
        << "the gift is sent once, however often the page is opened";
    EXPECT_TRUE(Find("btnAcitiviy").ChildByName("imgDot")->IsVisible());
    Tap("btnAcitiviy");
    EXPECT_TRUE(RunUntil([&] { return Shows("activity.uiactivitycheckin"); }));
}

TEST_F(ActivityCentre, ANewLevelOffersTheGrowthPlanUntilAnswered) {
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnAcitiviy") && !scenestack.IsChanging(); }));
    World().DeleteAll<record::task>();  // without tasks no tutorial hand holds back the offer
    Set(World().FindOrThrow<record::player>(), {.level = 20});
    ASSERT_TRUE(RunUntil([&] { return Shows("hero.uiownerlevelupgrade"); }));
    Step(1);
    EXPECT_FALSE(Shows("panelGrowUp")) << "the offer waits until the page about the new level is closed";
    Tap("lyRoot");
    ASSERT_TRUE(RunUntil([&] { return Shows("panelGrowUp"); }));
    Step(2);
    ASSERT_TRUE(Shows("panelGrowUp")) << "guides don't close the offer";
    const engine::Widget& go = *FindWidgetIn(Find("activity.uiactivitypopview"),
                                             "btnGoto");  // the city's tasks have a "btnGoto" too
    Tap(go);
    EXPECT_TRUE(RunUntil([&] { return Shows("activity.uiactivitygrowup"); }));
}
