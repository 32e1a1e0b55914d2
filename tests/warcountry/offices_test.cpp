// Tests titles, offices, orders and the treasury of the player's country.
#include "app/controls/colorutil.h"
#include "app/controls/waitingutil.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/combat/battlelosses.h"
#include "config/country.h"
#include "config/season.h"
#include "message/country.h"
#include "native/tags/war.h"
#include "record/army.h"
#include "record/country.h"
#include "record/mail.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/army/losses.h"
#include "rules/clock/servertime.h"
#include "rules/social/writtentext.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countryresourcemgr.h"
#include "rules/war/fiefyields.h"
#include "rules/war/markedcity.h"
#include "rules/war/officemgr.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"

namespace {
struct CountryOffices : OnlineGame {
    record::warjoiner& Joiner() { return World().FindOrThrow<record::warjoiner>(); }
    record::warCountryServant& Post(int64_t post, int64_t player) {
        return World().Add<record::warCountryServant>(
            {.tmplId = post, .warPlayerId = player, .endTime = ServerTime() + 600, .playerName = "某人"});
    }
    int RequestCount(int tag) { return server.requests[tag]; }
};
}  // namespace

TEST_F(CountryOffices, ATitleIsRaisedOnceItsConditionsAreMet) {
    int64_t title = Joiner().workId(), needed = War().GetWarTitleTmpl(title).countrydevote();
    Joiner().Set({.totalDevote = needed - 1, .devote = 0});
    SyncWorld();
    Open("war.country.uicountrywork");
    EXPECT_FALSE(Shows("btUpgrade"));
    Joiner().Set({.devote = 1});
    SyncWorld();
    ASSERT_TRUE(RunUntil([&] { return Shows("btUpgrade"); }));
    Tap("btUpgrade");
    ASSERT_TRUE(RunUntil([&] { return CampaignMapMgr::Joiner()->workId() == title + 1; }));
    Step(1);
    TakeScreenshot("titleraised");

    int64_t silver = PlayerRecord()->silver();
    Tap("btTake");
    ASSERT_TRUE(RunUntil([&] { return PlayerRecord()->silver() > silver; }));
    EXPECT_TRUE(IsGray(Find("btTake")));
    Joiner().Set({.workRefreshTime = ServerTime() - 86400});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return !IsGray(Find("btTake")); }));
}

TEST_F(CountryOffices, TheHighestTitleShowsNoNextOne) {
    int64_t last = 1;
    while (War().GetWarTitles().Has(last + 1)) ++last;
    Joiner().Set({.totalDevote = 10'000'000, .workId = last});
    SyncWorld();
    Open("war.country.uicountrywork");
    EXPECT_FALSE(Shows("btUpgrade") || Shows("lyNeeds") || Shows("imgArrow"));
    TakeScreenshot("titlehighest");
}

TEST_F(CountryOffices, TheKingAppointsAndDismisses) {
    Open("war.country.uicountryoffice");
    TakeScreenshot("offices");
    EXPECT_FALSE(Offices().IsKing());
    Tap("btApply");  // without a king there is nothing to apply for
    EXPECT_EQ(RequestCount(MSG_TAG::War_ServantApply), 0);
    Tap("btFight");
    ASSERT_TRUE(RunUntil([] { return Offices().IsKing(); }));
    ASSERT_TRUE(RunUntil([&] { return Shows("lyTerm") && Shows("btAppoint"); }));
    Step(1);
    TakeScreenshot("officescrowned");
    const auto news = AllRecords<record::notice>().back();
    EXPECT_EQ(localization.GetHtmlDesc(news->content()), "Lord成为了阿斯顿的国王")
        << "everybody gets the news of the new king";
    dev::Lord& official = AddCountryman("of others");
    EXPECT_EQ(dev::Server::SendRequest(official, request::War_ServantApply()), "");
    SyncWorld();
    Step(1);
    const auto letter = OneRecord<record::mail>({.param = official.FindOrThrow<record::player>().name()});
    ASSERT_TRUE(letter) << "the king gets a letter about the application";
    EXPECT_EQ(localization.GetHtmlDesc(letter->desc()), "陛下，我愿担任官职。您可以在国家的官职中任命我。");
    EXPECT_TRUE(IsServerText(letter->desc())) << "every king reads the letter in their own language";
    TakeScreenshot("officesking");
    Tap(*FindWidgetIn(Find("lyOfficial_3"), "btAppoint"));  // the last office
    ASSERT_TRUE(RunUntil([&] { return Shows("war.country.uicountryofficeappoint"); }));
    Step(0.5);
    TakeScreenshot("officesappoint");
    Tap("btAppoint");
    ASSERT_TRUE(RunUntil([] { return Offices().getOfficerMap().contains(4); }));
    EXPECT_EQ(localization.GetHtmlDesc(official.All<record::mail>().back()->desc()),
              "我任命您为议员，请为国效力。");
}

TEST_F(CountryOffices, AKingDefendsHisPostWithAnArmy) {
    dev::Lord& king = AddCountryman("king");
    king.FindOrThrow<record::player>().Set({.name = "King"});
    const auto teams = king.All<record::team>();
    const request::War_ServantFight claim{.teamIds = {teams.at(0)->id(), teams.at(1)->id()}};
    ASSERT_EQ(dev::Server::SendRequest(king, claim), "");
    for (auto* stack : World().All<record::teamsoldier>()) stack->Set({.amount = 5000});
    SyncWorld();
    std::vector<script::Table> army = Offices().getKingArmy();
    ASSERT_EQ(army.size(), 2u);
    EXPECT_GT(army[0].Number("fightPower"), 0);

    Open("war.country.uicountryoffice");
    Tap("btFight");
    Step(1);
    TakeScreenshot("officescontest");
    Tap("btnCombat");
    EXPECT_TRUE(RunUntil([] { return Offices().IsKing(); }));
    const record::mail::Fields report{.type = 2, .name = "王位易主"};
    EXPECT_TRUE(World().FindOne<record::mail>(report) && king.FindOne<record::mail>(report))
        << "both players get a report";
    const FieldPtr replay = Combats().field;
    replay->FightToTheEnd();
    Open("combat.uicombatresult", replay);
    Step(1);
    TakeScreenshot("officesresult");
    EXPECT_FALSE(LossesOf(*replay->m_tAtkArmy->m_tTeamList[0]).empty());
    for (const auto& [soldier, lost] : LossesOf(*replay->m_tAtkArmy->m_tTeamList[0])) {
        EXPECT_EQ(RecoveredSoldierCount(lost, 0, replay->m_protect), lost)
            << "the king's team loses no soldiers";
        EXPECT_TRUE(ShowsTextIn(Find("nodeChurch"), LossText(lost)));
    }
    Find("combat.uicombatresult").RemoveFromParent();
    Open("mail.uimail");
    Tap("btTab_2");
    Step(1);
    TakeScreenshot("officesreport");
}

TEST_F(CountryOffices, ApplicantsAreSortedByOfficeAndDevotion) {
    for (const char* tag : {"warCountryServant", "warCountryServantApply"})
        for (dev::Row* row : World().All(tag)) World().Delete(*row);
    for (auto [player, devote] : {std::pair(1, 10), {2, 10}, {3, 90}, {4, 5}, {5, 5}})
        World().Add<record::warCountryServantApply>({.warPlayerId = player, .totalDevote = devote});
    Post(3, 4), Post(2, 5), Post(1, 3);  // the king's own office doesn't count
    SyncWorld();
    auto order = [](int64_t post) {
        std::vector<int64_t> players;
        for (const OfficeMgr::Appointee& entry : Offices().getAppointList(post))
            players.push_back(entry.apply->warPlayerId());
        return players;
    };
    EXPECT_EQ(order(3), (std::vector<int64_t>{4, 5, 3, 2, 1}));
    EXPECT_EQ(order(2), (std::vector<int64_t>{5, 4, 3, 2, 1}));
}

TEST_F(CountryOffices, AnAssemblyCostsMoreEachTime) {
    auto& country = World().FindOrThrow<record::warcountry>({.countryId = 1});
    auto price = [&](int64_t called, int64_t when) {
        country.Set({.assembleCount = called, .assembleRefreshTime = when});
        SyncWorld();
        return Offices().AssemblyCost().value;
    };
    int64_t now = ServerTime();
    EXPECT_EQ(price(0, now), 0);
    EXPECT_GT(price(1, now), 0);
    EXPECT_EQ(price(2, now), price(1, now));
    EXPECT_GT(price(3, now), price(2, now));
    EXPECT_EQ(price(99, now), price(3, now));
    EXPECT_EQ(price(99, now - 86400), 0);  // the count starts again each day
}

TEST_F(CountryOffices, AMarkMovesFromCityToCity) {
    Post(4, PlayerId());
    SyncWorld();
    Open("war.country.uicountryofficeorder", 101);
    Step(0.4);
    Tap("btSign");
    auto marked = [] { return MarkedCity(*CampaignMapMgr::Country()); };
    ASSERT_TRUE(RunUntil([&] { return marked().city == 101; }));
    EXPECT_TRUE(marked().IsStillMarked() && marked().isOwn);
    ASSERT_TRUE(RunUntil([&] { return Text("lbSign") == "取消标记"; }));
    Tap("btSign");
    ASSERT_TRUE(RunUntil([&] { return marked().city == 0; }));

    World()
        .FindOrThrow<record::warcountry>({.countryId = 1})
        .Set({.signCityId = 102, .signCityTime = ServerTime() - 100});
    SyncWorld();
    Tap("btSign");
    Step(0.4);
    Tap("btSure");  // confirms that another city loses its mark
    EXPECT_TRUE(RunUntil([&] { return marked().city == 101; }));
}

TEST_F(CountryOffices, QuickTapsInspireAndMarkACityOnlyOnce) {
    Post(1, PlayerId());
    auto& country = World().FindOrThrow<record::warcountry>({.countryId = 1});
    country.Set({.inspireCount = 3});
    World().FindOrThrow<record::wartime>().Set({.warTmplId = 2});
    SyncWorld();
    Open("war.country.uicountryofficeorder", 101);
    Step(1);
    for (const auto& [button, pause] : {std::pair{"btInspire", 0.15}, {"btSign", 0.4}}) {
        const engine::Vec2 place = Find(button).ToWorld({20, 20});
        for (int tap = 1; tap <= 2; ++tap) {
            engine::TheEngine().touches.Began(1, place);
            engine::TheEngine().touches.Ended(1, place);
            Step(pause);
        }
        Step(1);
    }
    EXPECT_EQ(country.inspireCount(), 2);
    EXPECT_EQ(server.requests[MSG_TAG::War_ServantSignCity], 1);
}

// After the first tap the next official moves up to the same place.
TEST_F(CountryOffices, TwoQuickTapsDismissOneOfficial) {
    Post(1, PlayerId());
    for (const int64_t post : {2, 3}) {
        const int64_t official = server.FindOrCreateLord("official" + std::to_string(post)).playerId();
        Post(post, official);
        World().Add<record::warCountryServantApply>({.warPlayerId = official});
    }
    SyncWorld();
    Open("war.country.uicountryofficeappoint", 2);
    Step(1);
    const engine::Vec2 place = Find("btDismiss").ToWorld({20, 20});
    for (int tap = 1; tap <= 2; ++tap) {
        engine::TheEngine().touches.Began(1, place);
        engine::TheEngine().touches.Ended(1, place);
        Step(0.2);
    }
    EXPECT_EQ(World().All<record::warCountryServant>().size(), 2);
}

TEST_F(CountryOffices, AKingAppointsOnlyASeenApplicant) {
    Post(1, PlayerId());
    const auto apply = [this](int64_t devotion) {
        const int64_t lord = server.FindOrCreateLord("new" + std::to_string(devotion)).playerId();
        World().Add<record::warCountryServantApply>({.warPlayerId = lord, .totalDevote = devotion});
        SyncWorld();
    };
    apply(100);
    apply(50);
    Open("war.country.uicountryofficeappoint", 2);
    Step(1);
    apply(200);  // is listed above the others
    const engine::Vec2 second = FindWidgetIn(FindRowIn(Find("lyList"), 2), "btAppoint")->ToWorld({20, 20});
    const auto tap = [&] {
        engine::TheEngine().touches.Began(1, second);
        engine::TheEngine().touches.Ended(1, second);
        Step(0.3);
    };
    tap();
    EXPECT_EQ(RequestCount(MSG_TAG::War_ServantAppoint), 0);
    tap();
    EXPECT_EQ(RequestCount(MSG_TAG::War_ServantAppoint), 1);
}

TEST_F(CountryOffices, AResourceCityCountsUntilItsYieldIsCollected) {
    for (auto* row : World().All<record::resourcecity>()) World().Delete(*row);
    int64_t built = LogicGlobalDef.Int("WarCountryRes_BuildTime"),
            total = LogicGlobalDef.Int("WarCountryRes_TotalTime"), now = ServerTime();
    struct Case {
        int64_t city, age;
        bool has, harvest, listed;
    };
    constexpr int64_t nobodys = 112, foreign = 201;
    for (const Case& c : std::initializer_list<Case>{{101, built - 30, true, false, true},
                                                     {101, built, true, true, true},
                                                     {101, total + 1, false, false, false},
                                                     {nobodys, total + 1, true, false, false},
                                                     {foreign, built, true, true, false}}) {
        World().Add<record::resourcecity>({.cityId = c.city, .startTime = now - c.age, .rwdParam = 2});
        SyncWorld();
        EXPECT_EQ(Treasury().isCityHaveResource(c.city), c.has) << c.city << " " << c.age;
        EXPECT_EQ(Treasury().isCityHaveResourceHarvest(c.city), c.harvest) << c.city << " " << c.age;
        EXPECT_EQ(Treasury().getResourceCityList().size(), c.listed) << c.city << " " << c.age;
        World().DeleteAll<record::resourcecity>();
    }
    World().FindOrThrow<record::wartime>().Set({.warTmplId = 77});  // a season without a treasury
    SyncWorld();
    EXPECT_FALSE(Treasury().isOpening() || Treasury().isCityHaveResource(101) ||
                 Treasury().getResourceTakeTmpl(2));
}

TEST_F(CountryOffices, TheKingSharesTheTreasury) {
    Post(1, PlayerId());
    World().Add<record::countryresource>({.dropParam = 2, .dropAmount = 64000});
    SyncWorld();
    int64_t coin = PlayerRecord()->coin();
    Open("war.country.uicountryexchequerofficial", Treasury().getResourceTakeTmpl(2));
    ASSERT_TRUE(RunUntil([&] { return Shows("btAward"); }));
    const engine::Vec2 award = Find("btAward").ToWorld({20, 20});
    engine::TheEngine().touches.Began(1, award);
    engine::TheEngine().touches.Ended(1, award);
    Step(0.4);
    EXPECT_EQ(RequestCount(MSG_TAG::WarCountryRes_Take), 0)
        << "a tap before the player can have seen the name gives nothing";
    EXPECT_EQ(Treasury().getTaken(PlayerId()), 0);
    Tap("btAward");
    ASSERT_TRUE(RunUntil([&] { return Treasury().getTaken(PlayerId()) == 1; }));
    EXPECT_EQ(PlayerRecord()->coin(), coin + Treasury().getResourceTakeTmpl(2).dropAmount());
    const int waits = WaitCount();
    World().FindOrThrow<record::countryrestaken>().Set({.refreshTime = ServerTime() - 1});
    SyncWorld();
    EXPECT_EQ(Treasury().getTaken(PlayerId()), 0);
    EXPECT_EQ(WaitCount(), waits) << "a change of the treasury doesn't lock the player's input";
}

TEST_F(CountryOffices, ACastellansFiefYieldsFiftyPercentMore) {
    for (auto* fief : World().All<record::warplyPowerCity>()) World().Delete(*fief);
    World().Add<record::warplyPowerCity>({.cityId = 101});
    SyncWorld();
    FiefYields plain = SumFiefYields();
    ASSERT_FALSE(plain.hourly.empty());
    Joiner().Set({.castellanCityId = 101});
    SyncWorld();
    FiefYields scope = SumFiefYields();
    for (auto [currency, yield] : scope.hourly)
        EXPECT_EQ(yield, plain.hourly[currency] + plain.hourly[currency] / 2);
    World().Add<record::warplyPowerCity>({.cityId = 102});  // yields of the same currency add up
    SyncWorld();
    for (auto [currency, yield] : SumFiefYields().hourly)
        EXPECT_GT(yield, scope.hourly[currency]) << currency;
}
