// Checks that an ordinary player gets what the screens promise. The player taps, lets time pass and reads the
// results; the fixture only raises the account to level 12 beforehand.
#include <regex>

#include "app/models/guide/guideview.h"
#include "app/views/city/cityviews.h"
#include "app/views/city/uicity.h"
#include "devserver/economy.h"
#include "devserver/features/alliance.h"
#include "devserver/features/journey.h"
#include "devserver/grow.h"
#include "message/alliance.h"
#include "message/social.h"
#include "record/army.h"
#include "record/city.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencytypes.h"
#include "rules/social/alliancemanager.h"
#include "rules/social/loans.h"
#include "support/screentexts.h"
#include "worldmap/traveller.h"

namespace {

constexpr int64_t anHour = 3600, aNight = 24 * anHour, school = 1080001;

struct KeptPromises : Traveller {
    dev::Lord* neighbour = nullptr;

    void SetUp() override {
        Game::SetUp();  // sets the clock before the lords below are created
        account = "newcomer";
        neighbour = &server.FindOrCreateLord("neighbour");
        for (dev::Lord* lord : {&server.FindOrCreateLord(account), neighbour})
            server.realm.RunTransaction(*lord, [&] {
                constexpr int64_t level = 12, country = 1, storehouse = 108;
                dev::GoToWar(*lord, level, country);
                dev::RaiseToLevel(*lord, level);
                dev::ConquerEasyPlaces(*lord, level);
                // Without a name the game would ask for one.
                lord->FindOrThrow<record::player>().Set({.name = lord == neighbour ? "Ben" : "Ann"});
                lord->FindOrThrow<record::homebuilding>({.tmplId = storehouse})
                    .Set({.level = 20});  // enough room for the yields of several days
                lord->DeleteAll<record::attrschool>();  // no lesson taken yet
                dev::Give(*lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::RMB, 2000}});
            });
        FoundAlliance();
        OnlineGame::SetUp();
        WaitUntil(TodayAt(12) + aNight + 600);
    }
    // Founds an alliance of the player and the neighbour.
    void FoundAlliance() {
        dev::Lord& lord = server.FindOrCreateLord(account);
        RequestAs(lord, request::Guild_Create{.playerId = lord.playerId(),
                                              .name = "晨星",
                                              .tinyName = "SUN",
                                              .outDesc = "",
                                              .flag = 1,
                                              .fColor = 1,
                                              .fEmblem = 1,
                                              .token = 0});
        server.realm.RunTransaction(
            *neighbour, [&] { dev::AddMember(*neighbour, *dev::AllianceOf(lord), AllianceRank::Member); });
    }
    void WaitUntil(int64_t moment) {
        while (server.realm.Now() < moment) {
            server.realm.timeOffset += std::min<int64_t>(moment - server.realm.Now(), anHour / 2);
            server.realm.Advance();
            Step(0.1);
        }
        SyncClock();
        Step(1);
    }
    bool IsAt(const std::string& node) {
        return RunUntil([&] { return Shows(node) && !scenestack.IsChanging(); });
    }
    void Enter(const char* scene, const std::string& node) {
        AppStatic->enterScene(scene);
        ASSERT_TRUE(IsAt(node)) << node;
        Step(2);
        ClosePopups();
    }
    // Closes offers and celebrations. Views that only fly over the screen don't count, since they block
    // nothing.
    void ClosePopups() {
        const auto covers = [](const engine::NodePtr& node) {
            return dynamic_cast<ViewBase*>(node.get()) && !dynamic_cast<GuideOverlay*>(node.get());
        };
        for (int i = 0; i < 20 && std::ranges::count_if(Scene().Children(), covers) > 1; ++i) {
            if (Shows("btClose") && !Shows("plot.uiplot"))
                Tap("btClose");
            else
                TapAt({900, 300});
            Step(0.7);
        }
    }
    // Returns the last number in the text, or -1 without any. "30.0K" is 30000.
    static int64_t NumberOf(const std::string& text) {
        static const std::regex numbers{"([0-9]+(?:\\.[0-9]+)?)(K?)"};
        int64_t number = -1;
        for (std::sregex_iterator at(text.begin(), text.end(), numbers), end; at != end; ++at)
            number = std::llround(std::stod((*at)[1]) * ((*at)[2].length() ? 1000 : 1));
        return number;
    }
    static int64_t NumberIn(const engine::Node& node) {
        const auto* widget = dynamic_cast<const engine::Widget*>(&node);
        int64_t number = widget ? NumberOf(widget->ScriptText()) : -1;
        for (const engine::NodePtr& child : node.Children())
            if (number < 0) number = NumberIn(*child);
        return number;
    }
    static int64_t Balance(const char* purse) { return PlayerRecord()->Int(purse); }

    // ---- the player's actions

    // Buys crystals, and returns the price. Checks that the price and the amount are those on the screen.
    int64_t BuyCrystals() {
        const int64_t gold = Balance("gold"), crystals = Balance("crystal");
        Tap(*FindWidgetIn(Find("currency_5"), "btBuy"));
        Step(0.5);
        TakeScreenshot("promise_crystals");
        const int64_t price = NumberIn(Find("ndCost")), amount = NumberIn(Find("ndDrop"));
        Tap("btSure");
        EXPECT_TRUE(RunUntil([&] { return Balance("crystal") > crystals; }));
        EXPECT_EQ(Balance("crystal") - crystals, amount);
        EXPECT_EQ(gold - Balance("gold"), price);
        Step(1);
        return price;
    }
    void Dine() {
        Tap("btnAcitiviy");
        Step(1);
        engine::Widget* tab = FindWidgetByText(Scene(), "酒足饭饱");
        ASSERT_TRUE(tab);
        Tap(*tab);
        Step(0.5);
        TakeScreenshot("promise_dinner");
        const int64_t promised = NumberOf(Text("lbFood")), food = Balance("wood");
        EXPECT_GT(promised, 0);
        Tap("btDinner");
        EXPECT_TRUE(RunUntil([&] { return Balance("wood") != food; }));
        EXPECT_EQ(Balance("wood") - food, promised);
        ClosePopups();
    }
    void TradeInTheWar() {
        Tap("func_0");
        ASSERT_TRUE(IsAt("war.country.uicountry"));
        Tap("#btTab_8");
        Step(0.5);
        TakeScreenshot("promise_exchange");
        int slots = 0;
        for (; Shows(Slot(slots + 1)); ++slots) {
            EXPECT_FALSE(In(Slot(slots + 1), "lbName").empty()) << slots;
            EXPECT_GT(NumberOf(In(Slot(slots + 1), "lbVal")), 0) << slots;
        }
        EXPECT_GT(slots, 0);
        Trade("银币", "silver", "coin");
        Trade("金币", "coin", "silver");
    }
    static std::string Slot(int place) { return "lyGoods_" + std::to_string(place); }
    std::string In(const std::string& parent, const std::string& name) {
        return FindWidgetIn(Find(parent), name)->ScriptText();
    }
    void Trade(const std::string& goods, const char* gains, const char* pays) {
        SCOPED_TRACE(goods);
        for (int i = 0; i < 20 && Shows("plot.uiplot"); ++i) TapAt({900, 300});  // skips a story
        int place = 1;
        while (In(Slot(place), "lbName") != goods) ++place;
        const int64_t amount = NumberOf(In(Slot(place), "lbAmt")), price = NumberOf(In(Slot(place), "lbVal"));
        const int64_t gained = Balance(gains), paid = Balance(pays);
        Tap(*FindWidgetIn(Find(Slot(place)), "btBuy"));
        EXPECT_TRUE(RunUntil([&] { return Balance(gains) > gained; }));
        EXPECT_EQ(Balance(gains) - gained, amount);
        EXPECT_EQ(paid - Balance(pays), price);
        Step(1);
    }

    // Returns the bubble of a building whose yields can be collected, or null. Ignores bubbles that a bar may
    // cover.
    static engine::Node* Bubble(engine::Node& node) {
        if (!node.IsVisible()) return nullptr;
        const engine::Rect box = node.WorldBox();
        if (node.IsNamed("collectContainer") &&
            engine::Rect{200, 150, 700, 350}.Contains({box.x + box.width / 2, box.y + box.height / 2}))
            return &node;
        for (const engine::NodePtr& child : node.Children())
            if (engine::Node* found = Bubble(*child)) return found;
        return nullptr;
    }
    // Collects what the city and loans have yielded since the last call, and returns the stone.
    int64_t Collect() {
        Enter("city.uicity", "btOutCity");
        const int64_t stone = Balance("stone");
        Step(8);  // waits until the carts from the fields arrive
        engine::Node* bubble = Bubble(Scene());
        EXPECT_TRUE(bubble);
        if (bubble) Tap(*bubble);
        RunUntil([&] { return Balance("stone") > stone; }, 3);
        TakeScreenshot("promise_collected");
        Step(1);
        ClosePopups();
        return Balance("stone") - stone;
    }
    static void RequestAs(dev::Lord& lord, const TqrNetMsg& request) {
        EXPECT_EQ(dev::Server::SendRequest(lord, request), "");
    }
    void Lend() {
        constexpr int64_t stone = CURRENCY_TYPE::Stone, hours = 4;
        Collect();
        WaitUntil(ServerTime() + hours * anHour);
        const int64_t usual = Collect();
        int64_t amount = 0;
        {
            ScopedRecordSource scope(*neighbour);
            amount = LoanLimit(stone).most;
        }
        RequestAs(*neighbour, request::Country_BorrowCreate{
                                  .playerId = neighbour->playerId(), .currency = stone, .amount = amount});
        SyncWorld();
        OpenAlliancesTalk();
        TakeScreenshot("promise_wish");
        const int64_t held = Balance("stone");
        Tap("btAct");
        ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uip2pinvest"); }));
        Step(0.5);
        TakeScreenshot("promise_lent");
        EXPECT_EQ(held - Balance("stone"), amount);
        const int64_t hourly = NumberOf(In("loans_1", "lbInfo"));
        EXPECT_GT(hourly * 24, amount) << "a loan earns interest";
        WaitUntil(ServerTime() + hours * anHour);
        const int64_t now = Collect();
        EXPECT_NEAR(static_cast<double>(now - usual), static_cast<double>(hours * hourly),
                    static_cast<double>(hourly));
        ReadLoans();
        EXPECT_EQ(NumberOf(In("loans_1", "lbInfo")), hourly);
        TakeScreenshot("promise_runs");
        WaitUntil(ServerTime() + aNight);
        Enter("city.uicity", "btOutCity");
        ReadLoans();
        EXPECT_FALSE(Shows("loans_1")) << "the loans are repaid by the next morning";
        TakeScreenshot("promise_repaid");
    }
    void OpenAlliancesTalk() {
        constexpr int64_t embassy = 119;
        GoToCityBuilding(embassy);
        Step(0.5);
        Tap("btEnter");
        ASSERT_TRUE(IsAt("alliance.uialliancemain"));
        CityViews().lastBgInfo.reset();  // the city opens at its centre
        Tap("btTab_2");
        Step(0.5);
    }
    void ReadLoans() {
        OpenAlliancesTalk();
        Tap("btLoan");
        Step(0.5);
        Tap("btTab_1");  // the loans that the player has given
        Step(0.5);
        ASSERT_TRUE(Shows("alliance.uip2pinvest"));
    }
    int64_t ShownAttack() {
        Enter("city.uicity", "btOutCity");
        Tap("func_4");
        EXPECT_TRUE(IsAt("hero.uiherolist"));
        Step(1);
        for (int taps = 0; taps < 3 && !Shows("hero.uiheromain"); ++taps)
            TapAt({95, 435}), RunUntil([&] { return Shows("hero.uiheromain"); }, 1);  // the first hero's card
        Step(1);
        TakeScreenshot("promise_hero");
        return NumberOf(In("heroAttr_1", "attrVal"));
    }
    // Takes a lesson in the school on the lands. Returns how much attack its screen promises to each hero.
    int64_t TakeLesson() {
        Enter("city.uicity", "btOutCity");
        Tap("btOutCity");
        EXPECT_TRUE(IsAt("worldmap.mapscene"));
        Step(4);
        ClosePopups();
        TakeScreenshot("promise_land");
        Visit(school, "worldmap.ui.hintattrschool");
        TakeScreenshot("promise_school");
        Tap("btnVisit");
        EXPECT_TRUE(RunUntil([&] { return Shows("worldmap.ui.uiattrschool"); }));
        Step(0.5);
        TakeScreenshot("promise_lesson");
        const int64_t promised = NumberOf(In("ndAttrs", "lbDesc"));
        Tap("btLearn");
        EXPECT_TRUE(RunUntil([&] { return !Shows("worldmap.ui.uiattrschool"); }));
        return promised;
    }
};

}  // namespace

TEST_F(KeptPromises, APlayerGetsWhatScreensPromise) {
    Enter("city.uicity", "btOutCity");
    TakeScreenshot("promise_city");
    const int64_t first = BuyCrystals();
    EXPECT_GT(first, 0);
    WaitUntil(ServerTime() + anHour);
    Dine();
    WaitUntil(TodayAt(12) + aNight);
    ClosePopups();
    EXPECT_EQ(BuyCrystals(), first) << "the price is reset each day";
    TradeInTheWar();
    Lend();
    const int64_t attack = ShownAttack(), lesson = TakeLesson();
    EXPECT_GT(lesson, 0);
    EXPECT_EQ(ShownAttack(), attack + lesson);
}
