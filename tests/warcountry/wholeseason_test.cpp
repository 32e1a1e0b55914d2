// Plays a whole season and the first days of the next one. The test advances the clock and checks what the
// screens show. It avoids editing records.
#include "app/controls/popup.h"
#include "app/controls/scenestack.h"
#include "app/controls/tab.h"
#include "app/controls/touchlock.h"
#include "app/controls/waitingutil.h"
#include "app/models/campaignmap/warreturn.h"
#include "app/models/steplists.h"
#include "config/country.h"
#include "config/tasks.h"
#include "devserver/features/deeds.h"
#include "message/city.h"
#include "message/country.h"
#include "message/social.h"
#include "message/warmap.h"
#include "record/alliance.h"
#include "record/army.h"
#include "record/city.h"
#include "record/country.h"
#include "record/mail.h"
#include "record/player.h"
#include "row/season.h"
#include "row/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/records/pastrecords.h"
#include "rules/social/loans.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/officemgr.h"
#include "rules/war/seasontasks.h"
#include "rules/war/wartreasure.h"
#include "support/screentexts.h"
#include "warmap/warmap.h"

namespace {

constexpr int64_t day = 86400, outpost = 13, village = 113;

struct WholeSeason : WarMap {
    dev::Lord* comrade = nullptr;
    void SetUp() override {
        // Starts with the highest level of the first war, because the abyss requires a high level.
        if (account == "lord") account = "lord25";
        WarMap::SetUp();
        comrade = &AddCountryman("friend");
        EnterMap();
    }
    void EnterMap() {
        AppStatic->enterScene("campaignmap.mapscene");
        ASSERT_TRUE(RunUntil(
            [] { return scenestack.rootScene == "campaignmap.mapscene" && !scenestack.IsChanging(); }));
        Step(1);
    }
    void WaitUntil(int64_t moment) {
        SetServerTime(moment);
        Step(1);
    }
    void WaitUntilHour(int at) { WaitUntil(TodayAt(at) > ServerTime() ? TodayAt(at) : TodayAt(at) + day); }
    void OpenCountry(int page) {
        TapAt({50, 50});
        ASSERT_TRUE(RunUntil(
            [] { return scenestack.upScene == "war.country.uicountry" && !scenestack.IsChanging(); }));
        Tap("#btTab_" + std::to_string(page));
        Step(0.5);
    }
    void March(int64_t city) {
        Open("war.uiwardispatchteam", city, 1);
        Step(0.5);
        // The city where the teams are may have been attacked.
        for (int i = 0; i < 30 && ShowsText("队伍城市战斗中"); ++i) {
            ClosePopups();
            WaitUntil(ServerTime() + 20);
            ClosePopups();  // the fight may have been won
            Open("war.uiwardispatchteam", city, 1);  // selects the teams that are free now
            Step(0.5);
        }
        Tap("btAutoAdd");
        Step(0.5);
        Tap("btDispatch");
        Step(0.5);
        TakeScreenshot("season_march");
        if (Shows("btSure")) Tap("btSure");  // confirms a warning about a strong city
        ASSERT_TRUE(RunUntil([&] { return !Shows("war.uiwardispatchteam"); }));
    }
    // Closes popups until none is left.
    void ClosePopups() {
        for (int i = 0; i < 10 && Scene().Children().size() > 1 && (Shows("btClose") || Shows("btSure"));
             ++i) {
            Tap(Shows("btSure") ? "btSure" : "btClose");
            Step(1);
        }
    }
    enum SeasonPage { Target = 1, Tasks = 2, Chests = 3, Daily = 4, Treasure = 6, Events = 7, Balance = 9 };
    void OpenSeason(SeasonPage page) {
        Tap("btSeason");
        ASSERT_TRUE(RunUntil([&] { return Shows("war.season.uiseason"); }));
        Step(0.5);
        if (page != Target) Tap("btTab_" + std::to_string(page));
        Step(0.5);
    }
    // Opens all chests that the player has earned, and returns their number.
    int OpenChests() {
        constexpr int kinds = 3;
        OpenSeason(Chests);
        int opened = 0;
        for (int kind = 1; kind <= kinds; ++kind) {
            engine::Node& chest = Find("ndLivBonus_" + std::to_string(kind));
            const auto left = [&chest] {
                const std::string text = FindWidgetIn(chest, "lbOpenbaoxiang")->ScriptText();
                return std::atoi(text.c_str() + std::min(text.size(), text.find_first_of("0123456789")));
            };
            for (int before = left(); before > 0; before = left(), ++opened) {
                FindWidgetIn(chest, "btOpen")->Click();
                if (!RunUntil([&] { return left() < before && !IsWaiting(); })) return opened;
            }
        }
        TakeScreenshot("season_chests");
        ClosePopups();
        return opened;
    }
    void Close(const char* popup) {
        Tap("btClose");
        ASSERT_TRUE(RunUntil([&] { return !Shows(popup); }));
    }
    void LeaveCountry() {
        Tap("btClose");
        ASSERT_TRUE(RunUntil([] { return scenestack.upScene.empty() && !scenestack.IsChanging(); }));
        Step(0.5);
    }
    void OpenEvent(const char* view) {
        ASSERT_TRUE(RunUntil([&] {
            if (!Shows(view)) Tap("lyWarActivity"), Step(1);  // the first tap may only close a hint
            return Shows(view);
        }));
    }
    // Sends the player's first team to the city, and waits until it is there.
    void StandIn(int64_t city) {
        const auto isThere = [city] {
            return OneRecord<record::wararmy>(
                       {.armyPlayerId = PlayerId(), .cityId = city, .moveEndTime = 0}) != nullptr;
        };
        // Tries again and again, because there may be a fight where the team is now.
        for (int tries = 0; tries < 20 && !isThere(); ++tries) {
            ClosePopups();
            Open("war.uiwardispatchteam", city, 1);
            Step(0.5);
            if (ShowsText("队伍没有士兵")) {  // the soldiers fell at night in a besieged city
                ClosePopups();
                TrainSoldiers();
                WaitUntil(ServerTime() + 3600);
                Open("war.uiwardispatchteam", city, 1);
                Step(0.5);
                Tap("btAutoAdd");
                Step(1);
                TakeScreenshot("season_stand");
            }
            Tap("btDispatch");
            Step(0.5);
            ClosePopups();
            WaitUntil(ServerTime() + 120);
        }
        ASSERT_TRUE(isThere()) << city;
        ClosePopups();
    }
    // Takes a jewel or a lucky bag from a city of the player's country.
    void TakeJewel() {
        int64_t city = 0;
        for (const auto& jewel : AllRecords<record::cityjewel>())
            if (const int64_t at = jewel->cityId(); !city && War().City(at)->countryId() == War().CountryId())
                city = at;
        ASSERT_NE(city, 0);
        StandIn(city);
        while (War().City(city)->attackCountry())
            WaitUntil(ServerTime() + 60);  // nobody can take the jewel during a battle
        ClosePopups();
        Map().MoveCameraToCity(city, {.animate = false});
        Step(1);
        TakeScreenshot("season_jewel");
        TapAt(Map().GetCityView(city)->BoundNode("ndBox")->Find("collectContainer")->ToWorld({42, 42}));
        EXPECT_TRUE(RunUntil([&] { return Shows("bag.uibagget"); }));
        TakeScreenshot("season_jeweltaken");
        ClosePopups();
    }
    // Opens the next treasure box, which may lie in the same city as the last one.
    void OpenBox() {
        const int64_t city = OneRecord<record::wartreasure>()->cityId(),
                      opened = OneRecord<record::wartreasure>()->smallNum();
        ASSERT_NE(city, 0);
        StandIn(city);
        // Others may be fighting for the city.
        for (int tries = 0; tries < 20 && !WarTreasure::Of().CanOpen(); ++tries) {
            WaitUntil(ServerTime() + 300);
            StandIn(city);
        }
        OpenSeason(Treasure);
        Tap("btTake");
        EXPECT_TRUE(RunUntil([&] { return OneRecord<record::wartreasure>()->smallNum() > opened; }));
        ClosePopups();
    }
    static int64_t LeastLoan(dev::Lord& lord, int64_t currency) {
        ScopedRecordSource scope(lord);
        return LoanLimit(currency).least;
    }
    // Another player builds and asks for stone. The player helps with both.
    void ReadTheFeed() {
        constexpr int64_t farm = 103, stone = 4;
        const int64_t amount = LeastLoan(*comrade, stone);
        const auto& building = comrade->FindOrThrow<record::homebuilding>({.tmplId = farm});
        const auto asks = [this](const TqrNetMsg& request) {
            EXPECT_EQ(dev::Server::SendRequest(*comrade, request), "");
        };
        asks(request::Home_BuildingUpgrade{
            .tmplId = farm, .finishNow = false, .levelAndPlace = building.level() + 1});
        const int64_t ready = building.upgradeTime(), held = comrade->FindOrThrow<record::player>().stone();
        asks(request::Country_HelpCreate{.playerId = comrade->playerId(), .homebuildingId = building.id()});
        SyncWorld();
        const engine::Node& tab = Find("#btTab_" + std::to_string(Communication));
        EXPECT_TRUE(RunUntil([&] { return tab.ChildByName("imgDot")->IsVisible(); }));
        Tap("btTab_" + std::to_string(Communication));
        Step(1);
        TakeScreenshot("season_feed");
        EXPECT_EQ(OneRecord<record::countryBuildingHelp>()->helpPlayerWorkId(),
                  ::Offices().getPlayerOfficeTmpl(comrade->playerId()).id())
            << "the record has the player's post, not the title";
        Tap("btHelp");
        EXPECT_TRUE(RunUntil([&] { return building.upgradeTime() < ready; }));
        EXPECT_TRUE(RunUntil([&] { return !tab.ChildByName("imgDot")->IsVisible(); }));
        asks(request::Country_BorrowCreate{
            .playerId = comrade->playerId(), .currency = stone, .amount = amount});
        SyncWorld();
        Step(0.5);
        Tap("btAct");
        EXPECT_TRUE(
            RunUntil([&] { return comrade->FindOrThrow<record::player>().stone() == held + amount; }));
        ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uip2pinvest"); }));
        Step(0.5);
        TakeScreenshot("season_lent");
        Close("alliance.uip2pinvest");
    }
    // Sends a packet of diamonds, which costs honor. The player gets a share of the diamonds.
    void SendPacket() {
        constexpr int packet = 8;  // the packet's place in the shop
        Tap("btTab_" + std::to_string(Shop));
        ASSERT_TRUE(RunUntil([&] { return Shows("btBuy"); }));
        const int64_t honor = PlayerRecord()->honor(), gold = PlayerRecord()->gold();
        FindWidgetIn(Find("lyGoods_" + std::to_string(packet)), "btBuy")->Click();
        Step(0.5);
        TakeScreenshot("season_shop");
        Tap("btSure");
        EXPECT_TRUE(RunUntil([&] { return PlayerRecord()->honor() < honor; }));
        Step(0.5);
        Tap("btTab_" + std::to_string(Communication));
        Step(0.5);
        Tap("btRed");
        ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uired"); }));
        Step(0.5);
        FindWidgetIn(Find("alliance.uired"), "btSend")->Click();
        ASSERT_TRUE(RunUntil([&] { return !Shows("alliance.uired"); }));
        Step(0.5);
        Tap("btAct");
        EXPECT_TRUE(RunUntil([&] { return PlayerRecord()->gold() > gold; }));
        Step(0.5);
        TakeScreenshot("season_packet");
        Close("alliance.uiredrecord");
    }
    // Moves one of this evening's yields to a city of the player's country, because all of them may have been
    // placed in other countries.
    void LetOneYieldForUs() {
        const auto all = World().All<record::resourcecity>();
        ASSERT_FALSE(all.empty());
        record::resourcecity* latest =
            std::ranges::max(all, {}, [](const record::resourcecity* yield) { return yield->startTime(); });
        Set(*latest, {.cityId = stronghold});
    }
    static int Letters() { return static_cast<int>(AllRecords<record::mail>().size()); }
    enum Page { Mine = 1, Titles = 2, Communication = 3, Shop = 4, Chariots = 5, Offices = 7, Exchequer = 9 };
};

// The ruins open from the third war level on, on a Wednesday evening. A season that begins on a Tuesday
// reaches them in time.
struct LostCity : WholeSeason {
    void SetUp() override {
        account = "lord28";  // a player of this level begins in the second war level
        server.realm.timeOffset = 6 * day;
        WholeSeason::SetUp();
    }
    void PassSeason() {
        WaitUntil(War().Season()->endTime() + 1);
        Step(1);
        ClosePopups();
        ASSERT_TRUE(RunUntil(
            [] { return scenestack.rootScene != "campaignmap.mapscene" && !scenestack.IsChanging(); }));
        WaitUntilHour(10);
        for (int steps = 0; steps < 12 && !(Shows("campaignmap.mapscene") && War().CountryId()); ++steps) {
            Tap(Shows("btClose") ? "btClose" : Shows("btSure") ? "btSure" : "btnTransfer");
            RunUntil([] { return !scenestack.IsChanging(); });
            Step(1.5);
        }
        ASSERT_TRUE(Shows("campaignmap.mapscene"));
        ClosePopups();
    }
    void Rise() {
        OpenSeason(Balance);
        Tap("btPromote");
        Step(0.5);
        Tap("btSure");
        EXPECT_TRUE(RunUntil([&] { return ShowsText("你已选择了晋级，下赛季开始时会加入高等级赛季"); }));
        ClosePopups();
    }
    void Take(int64_t city) {
        March(city);
        for (int i = 0; i < 100 && War().City(city)->countryId() != War().CountryId(); ++i)
            WaitUntil(ServerTime() + 20);
        ASSERT_EQ(War().City(city)->countryId(), War().CountryId());
        Step(1);
        ClosePopups();
    }
    // Donates silver for a city's buildings, as often as possible in two hours.
    void Donate(int64_t city) {
        constexpr int inAnHour = 6;
        for (int hours = 0; hours < 2; ++hours) {
            ClosePopups();
            TapCity(city);
            Tap("Button_3");
            ASSERT_TRUE(RunUntil([&] { return Shows("campaignmap.uiwarcitybuilding"); }));
            Step(0.5);
            for (int i = 0; i < inAnHour; ++i) Tap("btUpgrade"), Step(0.5);
            TakeScreenshot("lost_donated");
            ClosePopups();
            WaitUntil(ServerTime() + 3600);
        }
    }
    void BreakBarrier(int64_t from, int64_t to) {
        const int64_t road = RoadKey(from, to);
        ClosePopups();
        Map().MoveCameraToCity(from, {.animate = false});
        Step(1);
        const engine::Node& picture =
            *Map().Nodes().FindShownNode(*Map().Nodes().Find(WarNode::Barrier, road))->BoundNode("lyIcon");
        Tap(picture);
        Step(0.5);
        Tap("btDispatch");
        ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwardispatchteampathbreak"); }));
        Step(0.5);
        Tap("btDispatch");
        ASSERT_TRUE(RunUntil([&] { return !Shows("war.uiwardispatchteampathbreak"); }));
        WaitUntil(ServerTime() + 30);
        EXPECT_TRUE(RunUntil([&] { return ShowsText("攻击荆棘路障成功"); }));
        Step(2);
        ASSERT_TRUE(RunUntil([] { return !IsTouchLocked(); }))
            << "touches are unlocked after the map has shown how the barrier opens";
        ClosePopups();
    }
};

}  // namespace

TEST_F(WholeSeason, CanBePlayedThrough) {
    // Another player has taken the empty throne and must be beaten.
    request::War_ServantFight claim{.teamIds = {}};
    for (const auto* team : comrade->All<record::team>()) claim.teamIds.push_back(team->id());
    ASSERT_EQ(dev::Server::SendRequest(*comrade, claim), "");
    SyncWorld();
    OpenCountry(Offices);
    EXPECT_EQ(Text("lbKing"), comrade->FindOrThrow<record::player>().name());
    Tap("btFight");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnCombat"); }));
    Step(0.5);
    TakeScreenshot("season_contest");
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return Shows("combat.combatscene"); }));
    Step(1);
    Tap("btnGiveup");  // skips watching the fight
    ASSERT_TRUE(RunUntil([&] { return Shows("war.country.uicountry") && !scenestack.IsChanging(); }));
    EXPECT_TRUE(RunUntil([&] { return ShowsText("恭喜你成为国王"); }));
    ASSERT_TRUE(RunUntil([&] { return Shows("lyTerm"); }));
    EXPECT_EQ(Text("lbKing"), PlayerRecord()->name());
    ASSERT_EQ(dev::Server::SendRequest(*comrade, request::War_ServantApply()), "");
    SyncWorld();
    Tap("btAppoint");
    ASSERT_TRUE(RunUntil([&] { return Shows("war.country.uicountryofficeappoint"); }));
    Step(0.5);
    Tap("btAppoint");
    EXPECT_TRUE(RunUntil([] { return ::Offices().getOfficerMap().size() == 2; }));
    if (Shows("war.country.uicountryofficeappoint")) Close("war.country.uicountryofficeappoint");
    ReadTheFeed();
    SendPacket();
    LeaveCountry();

    // Taking a city brings activity points and devotion.
    WaitUntilHour(12);
    const std::string active = Text("ndActive");
    March(village);
    WaitUntilHour(14);
    ASSERT_EQ(War().City(village)->countryId(), War().CountryId());
    EXPECT_NE(Text("ndActive"), active);
    TakeScreenshot("season_taken");
    ClosePopups();

    // Claims the rewards for the taken city: a chest, a task's reward, a title with its chariots, and the
    // country's daily bonus.
    EXPECT_GT(OpenChests(), 0);
    OpenSeason(Tasks);
    const int64_t silver = PlayerRecord()->silver();
    TakeScreenshot("season_tasks");
    FindWidgetIn(Find("war.season.uiseasontask"), "btTake")->Click();  // the first task, which is complete
    EXPECT_TRUE(RunUntil([&] { return PlayerRecord()->silver() > silver; }));
    ClosePopups();
    OpenCountry(Titles);
    const std::string title = Text("lbName");
    Tap("btUpgrade");
    EXPECT_TRUE(RunUntil([&] { return Text("lbName") != title; }));
    TakeScreenshot("season_title");
    Tap("btTab_" + std::to_string(Chariots));
    Step(0.5);
    const std::string level = Text("lbLevel");
    Tap("btUpgrade");
    EXPECT_TRUE(RunUntil([&] { return Text("lbLevel") != level; }));
    TakeScreenshot("season_chariots");
    Tap("btTab_1");
    Step(0.5);
    Tap("btForceBonus");
    ASSERT_TRUE(RunUntil([&] { return Shows("liveness.uiliveness"); }));
    Tap("btTake");
    EXPECT_TRUE(RunUntil([&] { return Shows("lbNoBonus"); }));
    TakeScreenshot("season_bonus");
    Close("liveness.uiliveness");
    LeaveCountry();

    // Monsters attack one of the country's villages at half past the hour. They are seen some minutes before.
    WaitUntil(TodayAt(14) + 1500);
    ClosePopups();
    ASSERT_TRUE(RunUntil([&] { return Shows("lbWarDesc_1"); }));
    TakeScreenshot("season_monsters");
    // "seasonInfo" may replace the other line just before the tap.
    for (const char* line : {"lbWarDesc_1", "seasonInfo"}) {
        ASSERT_TRUE(RunUntil([&] { return Shows(line); }));
        Tap(line);
        EXPECT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar"); }))
            << "this line must lead to the city that needs help: " << line;
        TapAt({5, 320});
        Step(0.5);
    }

    // Events follow the calendar: lucky bags on a Wednesday, the blessed cities on a Thursday.
    EXPECT_FALSE(Shows("lyFubox") || Shows("lyWarActivity"));
    WaitUntilHour(20);
    EXPECT_TRUE(Shows("lyFubox"));
    LetOneYieldForUs();
    TakeJewel();
    WaitUntilHour(21);
    EXPECT_FALSE(Shows("lyFubox"));
    int letters = Letters();
    WaitUntilHour(22);
    EXPECT_TRUE(RunUntil([&] { return Letters() > letters; }))
        << "a letter brings the reward for the day's devotion";

    // The king gives a city's yield to an official.
    ClosePopups();
    OpenCountry(Exchequer);
    TakeScreenshot("season_treasury");
    constexpr const char* officials = "war.country.uicountryexchequerofficial";
    for (int kind = 1; kind <= 4 && !Shows(officials); ++kind)  // one of the four kinds is available
        Tap(*FindWidgetIn(FindRowIn(Find("lyKinds"), kind), "btAward")), Step(0.5);
    ASSERT_TRUE(Shows(officials));
    Step(1);
    TakeScreenshot("season_award");
    const auto wealth = [this] {
        int64_t sum = 0;
        for (const char* purse : {"coin", "wood", "stone", "iron"})
            sum += comrade->FindOrThrow<record::player>().Int(purse);
        return sum;
    };
    const int64_t before = wealth();
    Tap(*FindWidgetIn(FindRowIn(Find("lyList"), 2), "btAward"));  // the first row is the player
    EXPECT_TRUE(RunUntil([&] { return wealth() > before; }));
    Close("war.country.uicountryexchequerofficial");
    LeaveCountry();
    WaitUntilHour(0);
    WaitUntilHour(20);
    ClosePopups();
    OpenEvent("war.warholyactivity.uiwarholyactivity");
    EXPECT_FALSE(Shows("lbNextStart"));
    TakeScreenshot("season_holy");
    ClosePopups();
    March(100 * (War().CountryId() + 1) + outpost);  // blessed cities lie on the countries' borders
    WaitUntil(ServerTime() + 900);
    ClosePopups();
    OpenEvent("war.warholyactivity.uiwarholyactivity");
    Tap("btPage");
    EXPECT_TRUE(RunUntil(
        [&] { return ShowsTextIn(Find("war.warholyactivity.uiwarholyactivity"), PlayerRecord()->name()); }));
    Step(0.5);
    TakeScreenshot("season_holyranking");
    ClosePopups();
    WaitUntilHour(21);
    ClosePopups();
    Tap("btMail");
    Step(1);
    EXPECT_TRUE(ShowsText("您在圣佑之城中排在第1名，这是您的奖励。"));
    ClosePopups();

    // Each day a treasure box lies in one of the cities. Players who have opened all boxes get the big one,
    // and then a wish each day.
    while (!OneRecord<record::wartreasure>()->smallIsGet()) {
        OpenBox();
        if (OneRecord<record::wartreasure>()->cityId() || OneRecord<record::wartreasure>()->smallIsGet())
            continue;
        OpenSeason(Treasure);
        EXPECT_TRUE(Shows("lbNextTime"));
        TakeScreenshot("season_tomorrow");
        Tap("btGo");
        EXPECT_TRUE(RunUntil([] { return ShowsText("下一个宝箱将在"); }));
        ClosePopups();
        EXPECT_FALSE(IsHaveDot("war.season.uiwartreasure"));
        constexpr int64_t fourthBox = 65001;
        Steps().DoTaskTmplGoTo(::Tasks().GetTaskTmpl(fourthBox).goto_());
        EXPECT_TRUE(RunUntil([] { return ShowsText("下一个宝箱将在"); }));
        WaitUntilHour(0);
        WaitUntilHour(12);
        ClosePopups();
    }
    OpenSeason(Treasure);
    TakeScreenshot("season_boxes");
    Tap("btBig");
    Step(1);
    ClosePopups();
    OpenSeason(Treasure);
    Tap("btBig");  // "make a wish"
    ASSERT_TRUE(RunUntil([&] { return Shows("war.season.uiwartreasurehouse"); }));
    Step(0.5);
    for (int offer = 1; offer <= 4; ++offer)
        FindWidgetIn(Find("lyOffer_" + std::to_string(offer)), "lyDrop_1")->Click();
    TakeScreenshot("season_wish");
    Tap("btWish");
    EXPECT_TRUE(RunUntil([&] { return Shows("lbNextWish"); }));
    TakeScreenshot("season_wished");
    ClosePopups();

    TrainSoldiers();  // replaces the losses of the nights

    // The season's end, the break, and the next season.
    WaitUntil(War().Season()->endTime() - 5);
    ClosePopups();
    March(village);
    EXPECT_NE(OneRecord<record::team>({.pos = 1})->status(), TEAM_STATUS_IDLE);
    letters = Letters();
    WaitUntil(War().Season()->endTime() + 1);
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwarseasonoverfirst"); }));
    EXPECT_GT(Letters(), letters);
    TakeScreenshot("season_over");
    ClosePopups();
    ASSERT_TRUE(
        RunUntil([] { return scenestack.rootScene != "campaignmap.mapscene" && !scenestack.IsChanging(); }));
    Step(1);
    TapAt({50, 50});
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwarwaitseason"); }));
    TakeScreenshot("season_wait");
    WaitUntilHour(10);
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwarnextseason"); }));
    TakeScreenshot("season_next");
    Tap("btClose");
    ASSERT_TRUE(
        RunUntil([] { return scenestack.upScene == "war.country.uicountry" && !scenestack.IsChanging(); }));
    EXPECT_TRUE(Shows("#btTab_10")) << "war teams are open at the second war level";
    TakeScreenshot("season_second");
    LeaveCountry();
    for (const auto& team : AllRecords<record::team>()) EXPECT_EQ(team->status(), TEAM_STATUS_IDLE);

    // The abyss is open now.
    Tap("btnAbyss");
    ASSERT_TRUE(RunUntil([&] { return Shows("abyss.abyssscene"); }));
    Step(0.5);
    Tap("btEnter");
    ASSERT_TRUE(RunUntil([&] { return Shows("abyss.uiabysslayer"); }));
    Step(2);
    TakeScreenshot("season_abyss");
    constexpr int64_t promised = 20 + 20;  // for the layer, and for winning within the time limit
    const int64_t experience = PlayerRecord()->skillExp();
    Tap("btChallenge");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnCombat"); }));
    Step(0.5);
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return Shows("combat.combatscene"); }));
    FinishFight();
    Step(2);
    TakeScreenshot("season_abyssfought");
    CloseResults("abyss.uiabysslayer");
    EXPECT_EQ(PlayerRecord()->skillExp(), experience + promised);

    // The first week of this season: countries fight for cities on a Friday, and these fights give points.
    EnterMap();
    EXPECT_TRUE(Shows("war.season.uiseasontargetnew")) << "the season's target is introduced";
    ClosePopups();
    EnterMap();
    EXPECT_FALSE(Shows("war.season.uiseasontargetnew")) << "the season's target is introduced only once";
    WaitUntilHour(0);
    WaitUntilHour(20);
    ClosePopups();
    OpenEvent("war.warcampainfight.uiwarcampaignfight");
    TakeScreenshot("season_fight");
    const std::string score = Text("lbOwnScore");
    ClosePopups();
    March(100 * War().CountryId() + outpost);
    WaitUntil(ServerTime() + 1200);
    ClosePopups();
    OpenEvent("war.warcampainfight.uiwarcampaignfight");
    EXPECT_NE(Text("lbOwnScore"), score);
    TakeScreenshot("season_score");
    letters = Letters();
    WaitUntilHour(21);
    EXPECT_TRUE(RunUntil([&] { return Letters() > letters; }));
}

// Monsters are seen ten minutes before they attack. Meanwhile the team that waits for them raids a castle.
TEST_F(WholeSeason, AfterARaidThePlayerCanJoinTheCitysDefence) {
    constexpr int64_t seen = 20 * 60 + 10;
    server.FindOrCreateLord("lord 新月");
    WaitUntil(TodayAt(14) + seen);
    ClosePopups();
    const auto siege = LatestRecord<record::monstercity>({});
    ASSERT_TRUE(siege);
    const int64_t city = siege->cityId(), attack = siege->endTime();
    StandIn(city);
    WaitUntil(attack - LogicGlobalDef.Int("Raid_DispatchTime") + 40);
    ClosePopups();
    Tap("btPullOut");
    Step(1);
    Tap("campaignmap.uisidebarraidnode");
    ASSERT_TRUE(RunUntil([&] { return Shows("raid.uiinvestigate"); }));
    Step(0.5);
    Tap("btnSpy");
    ASSERT_TRUE(RunUntil([&] { return Shows("lyReport"); }));
    TakeScreenshot("season_scout");
    Tap("btnAttack");
    Step(0.5);
    Tap("btnDispatch");
    ASSERT_TRUE(RunUntil([&] { return ShowsText("行军中"); }));
    WaitUntil(attack + 5);
    EXPECT_TRUE(RunUntil([&] { return ShowsText("有敌人向你发起进攻，请做好防守准备"); }));
    bool hasWon = false;
    for (int i = 0; i < 100 && !ShowsText("协助防守"); ++i) {
        WaitUntil(ServerTime() + 1);
        hasWon = hasWon || ShowsText("胜利，队伍满载而归");
    }
    TakeScreenshot("season_call");
    EXPECT_TRUE(hasWon);
    ASSERT_TRUE(ShowsText("正在发生战斗，是否及时加入城战，协助防守？"));
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return ShowsText("国战中"); }));
    for (int i = 0; i < 100 && War().City(city)->attackCountry(); ++i) WaitUntil(ServerTime() + 10);
    Step(1);
    TakeScreenshot("season_defended");
    EXPECT_TRUE(ShowsText("战胜了对手"));
}

// Other countries take the cities in which the player's treasure boxes lie.
TEST_F(WholeSeason, ATreasureBoxMovesWhenItsCityIsLost) {
    const auto lose = [&] {
        dev::Lord& lord = *server.FirstLord();
        const int64_t city = lord.FindOrThrow<row::wartreasure>().cityId(), other = War().CountryId() % 3 + 1;
        server.realm.RunTransaction(lord, [&] {
            lord.FindOrThrow<record::warcity>({.cityId = city}).Set({.countryId = other});
            dev::HandleOwnerChange(lord, other, city);
        });
        SyncWorld();
    };
    const auto isAsked = [&] {
        WaitUntil(ServerTime() + 90);
        return RunUntil([&] { return ShowsText("您的国家宝藏长时间没有捡取"); });
    };
    const auto isHis = [] {
        const auto city = War().City(OneRecord<record::wartreasure>()->cityId());
        return city && city->countryId() == War().CountryId();
    };
    WaitUntil(TodayAt(14));
    ClosePopups();
    lose();  // the box was placed long ago
    ASSERT_TRUE(isAsked());
    TakeScreenshot("season_lostbox");
    Tap("btSure");
    EXPECT_TRUE(RunUntil(isHis));
    lose();  // right after the box was placed: the city may be won back
    EXPECT_FALSE(isAsked());
    WaitUntilHour(0);
    ClosePopups();
    ASSERT_TRUE(isAsked());
    Tap("btSure");
    EXPECT_TRUE(RunUntil(isHis));
    WaitUntilHour(12);
    ClosePopups();
    OpenBox();
}

TEST_F(WholeSeason, CanBeLeftEarly) {
    WaitUntilHour(12);
    March(village);
    ComeBackAt(ServerTime() + day);
    ASSERT_TRUE(HasSeasonTaskReward()) << "the city of the season's task has fallen";
    ASSERT_TRUE(RunUntil([&] { return Shows("plot.uiplot"); })) << "a story announces the country's reward";
    EXPECT_TRUE(RunUntil([&] { return ShowsText("请在国战地图上打开“赛季”"); }))
        << "the story says where the reward is";
    TakeScreenshot("season_reminder");
    for (int i = 0; i < 10 && Shows("plot.uiplot"); ++i) Tap("plotMask"), Step(0.5);
    ClosePopups();
    const int64_t end = War().Season()->endTime();
    OpenCountry(Mine);
    Tap("btSurrender");
    ASSERT_TRUE(RunUntil([&] { return Shows("war.country.uicountrysurrender"); }));
    TakeScreenshot("season_leave");
    EXPECT_TRUE(ShowsText(DayAndHourText(end))) << "the page says how long the player must wait";
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return War().CountryId() == 0 && !scenestack.IsChanging(); }));
    Step(2);
    Tap("btMail");
    EXPECT_TRUE(RunUntil([&] { return ShowsText("您已达成但尚未领取的目标奖励"); }))
        << "rewards that were reached are sent by mail";
    ClosePopups();
    TapAt({50, 50});
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwarwaitseason"); }));
    TakeScreenshot("season_left");
    WaitUntilHour(10);
    EXPECT_EQ(War().CountryId(), 0) << "the player has no country for the rest of the season";
    WaitUntil(end);
    WaitUntilHour(10);
    EXPECT_TRUE(RunUntil([&] { return Shows("war.uiwarnextseason"); }));
}

// The ruins are the target from the second season on. One player is too weak for them, so others of the
// country march there too.
TEST_F(LostCity, LeadsToTheSeasonsTarget) {
    PassSeason();
    std::vector<dev::Lord*> comrades;
    for (int i = 0; i < 24; ++i) comrades.push_back(&AddCountryman("comrade " + std::to_string(i)));
    SyncWorld();
    constexpr int64_t target = 900;
    OpenSeason(Target);
    EXPECT_TRUE(ShowsText("免战中"));
    TakeScreenshot("target_protected");
    ClosePopups();
    TrainSoldiers();
    WaitUntil(War().Season()->startTime() + 7 * day + 3600);
    ClosePopups();
    const int64_t sector = 100 * War().CountryId(), market = sector + 11, spring = sector + 14;
    March(market);
    WaitUntil(ServerTime() + 120);
    BreakBarrier(market, spring);
    Take(spring);
    March(target);
    for (dev::Lord* lord : comrades) {
        for (const auto* road : lord->All<row::warpathbreak>())
            dev::Server::SendRequest(*lord, request::War_PathBreakOpenAnima{.warpathbreakId = road->id()});
        for (const auto* team : lord->All<record::team>())
            EXPECT_EQ(dev::Server::SendRequest(
                          *lord, request::War_MoveArmy{.playerId = lord->playerId(),
                                                       .countryId = War().CountryId(),
                                                       .orders = {{.teamId = team->id(), .cityId = target}}}),
                      "");
    }
    for (int i = 0; i < 400 && War().City(target)->countryId() != War().CountryId(); ++i)
        WaitUntil(ServerTime() + 30);
    ASSERT_EQ(War().City(target)->countryId(), War().CountryId());
    ClosePopups();
    OpenSeason(Target);
    EXPECT_TRUE(ShowsText("占领中"));
    TakeScreenshot("target_held");
    ClosePopups();
    WaitUntil(ServerTime() + 1800);
    ClosePopups();
    OpenSeason(Target);
    EXPECT_TRUE(ShowsText("灭国阶段：可以进攻其他国家的王城"));
    TakeScreenshot("target_secondstage");
    ClosePopups();
    Tap("btMail");
    Step(2);
    EXPECT_TRUE(ShowsText("您的国家守住了目标城市，这是您的奖励。"));
}

TEST_F(LostCity, CanBeWon) {
    Rise();
    PassSeason();
    const int64_t sector = 100 * War().CountryId(), post = sector + outpost, gatecity = sector + 12,
                  ruins = sector + 16;
    Take(post);
    BreakBarrier(post, gatecity);
    Take(gatecity);
    Donate(sector + 1);

    WaitUntilHour(20);
    ClosePopups();
    EXPECT_TRUE(RunUntil([&] { return ShowsText("遗迹已经开启，派遣部队前往争夺！"); }));
    March(ruins);
    for (int i = 0; i < 30 && !War().City(ruins)->attackCountry(); ++i) WaitUntil(ServerTime() + 20);
    TapCity(ruins);
    TakeScreenshot("lost_ruins");
    Tap("Button_7");
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwaroutwardmain") && !scenestack.IsChanging(); }));
    Step(1);
    TakeScreenshot("lost_gate");
    const std::string before = Text("contribution");
    WaitUntil(ServerTime() + 20);
    EXPECT_TRUE(RunUntil([&] { return Text("contribution") != before; }));
    Tap("rankinfo");
    ASSERT_TRUE(RunUntil([&] { return ShowsText(PlayerRecord()->name()); }));
    Step(0.5);
    TakeScreenshot("lost_ranking");
    Tap("btTab_2");
    Step(0.5);
    TakeScreenshot("lost_rewards");
    Tap("btClose");
    Step(1);
    for (int i = 0; i < 100 && War().City(ruins)->countryId() != War().CountryId(); ++i)
        WaitUntil(ServerTime() + 10);
    Step(3);
    TakeScreenshot("lost_won");
    ClosePopups();
    ASSERT_TRUE(RunUntil([&] { return Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
    WaitUntilHour(21);
    ClosePopups();
    EXPECT_EQ(War().City(ruins)->countryId(), 0) << "the ruins are closed again";
    Tap("btMail");
    Step(2);
    TakeScreenshot("lost_letter");
    EXPECT_TRUE(ShowsText("您在失落之城中排在第1名，这是您的奖励。"));
    ClosePopups();
    EXPECT_EQ(OpenChests(), 8) << "a day with the ruins brings all chests";
}
