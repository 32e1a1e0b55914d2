// The home city as the player uses it, on the development server's world.
#include "app/controls/component/scenestack.h"
#include "app/models/city/citythings.h"
#include "app/models/currency/currencymanager.h"
#include "app/models/login/loginmanager.h"
#include "app/views/city/uicity.h"
#include "base/files.h"
#include "devserver/server.h"
#include "engine/picture.h"
#include "script/script.h"
#include "support/game.h"

namespace {

struct HomeCity : Game {
    dev::Server server;
    LoginManager& login = GetManager<LoginManager>();

    void SetUp() override {
        Game::SetUp();
        script::SetGlobal("SERVER_PORT", server.Port());
        base::Files::RemovePath(base::TheFiles().WritablePath() + "savedLogin.xml");
        City().lastBgInfo.reset();
        scenestack.rootScene.clear();
        AppStatic->enterScene("MainScene");
        Step(0.1);
        Tap("btLogin");
        ASSERT_TRUE(Until([&] { return scenestack.rootScene == "city.uicity" && !scenestack.IsChanging(); }));
    }
    void TearDown() override {
        login.DoDisConnect();
        Until([&] { return !server.FirstSession(); }, 1);
        Game::TearDown();
    }
    // On the currency bar.
    std::string Amount(const std::string& currency) {
        auto& bar = dynamic_cast<ViewBase&>(Find("city.uicitymainuicurrency"));
        for (const script::Entry& cell : bar.ReadMember("currency").AsTable().Entries())
            if (cell.value.As<engine::Node>()->Property() == currency)
                return cell.value.As<engine::Node>()->Find<engine::Text>("#cyValue")->GetText();
        return "no such currency";
    }
    // Shows the building in the middle and opens its dialog.
    void OpenBuilding(int64_t building) {
        GoToCityBuilding(building);
        Step(0.5);
        ASSERT_TRUE(Shows("city.uihallbuilding"));
    }
    int64_t Gold() { return NeedPlayer()->Int("gold"); }
    // The bubble over a building.
    void TapOn(int64_t building) {
        engine::Node& city = Find("city.uicity");
        auto marker = city.ScriptGet("buildUi").AsTable().Sub(building)["view"].As<ViewBase>();
        engine::Node& bubble = *marker->Bound("collectContainer");
        TapAt(bubble.ToWorld({bubble.GetSize().width / 2, bubble.GetSize().height / 2}));
    }
};

}  // namespace

TEST_F(HomeCity, TheCameraComesDownToTheTownAndReturnsToWhereItWas) {
    Step(3);
    ASSERT_TRUE(City().lastBgInfo);
    EXPECT_NEAR(City().lastBgInfo->scX, 0.7, 0.001);
    Until([] { return engine::ThePictures().IsLoaded("icon/city/bg_2_1.jpg"); });
    Shot("city");
    Shot("city_tablet", {1024, 768});
    Drag({500, 300}, {300, 250});
    Step(2);
    CityMgr::Camera left = *City().lastBgInfo;
    AppStatic->enterScene("city.uicity");
    Step(3);
    EXPECT_EQ(City().lastBgInfo->x, left.x);
    EXPECT_EQ(City().lastBgInfo->scX, left.scX);
}

TEST_F(HomeCity, YieldsAreCollectedAndTheBarCountsThemAfterwards) {
    Step(3);
    double coin = Currencies().GetCurrency(CURRENCY_TYPE::Coin);
    TapOn(121);  // the market's bubble
    ASSERT_TRUE(Until([&] { return Shows("bag.uibagmultget"); }));
    Step(0.3);
    Shot("collected");
    EXPECT_GT(Currencies().GetCurrency(CURRENCY_TYPE::Coin), coin);
    std::string before = Currencies().GetCurrencyString(coin),
                after = Currencies().GetCurrencyString(Currencies().GetCurrency(CURRENCY_TYPE::Coin));
    EXPECT_EQ(Amount("coin"), before);
    TapAt({20, 20});  // any touch closes the rewards, which fly to the bar
    Step(6);
    EXPECT_EQ(Amount("coin"), after);
}

TEST_F(HomeCity, ABuildingIsUpgradedAndFinishedForGold) {
    Step(3);
    OpenBuilding(102);
    Shot("upgrade");
    Shot("upgrade_tablet", {1024, 768});
    EXPECT_EQ(Text("lbBuildTitle"), "酒馆");
    Tap("btUpgrade");
    ASSERT_TRUE(Until([] { return StateOf(102).upgradeTime > 0; }));
    Step(1);
    EXPECT_FALSE(Shows("city.uihallbuilding"));
    Shot("upgrading");

    OpenBuilding(102);
    EXPECT_FALSE(Shows("nodeNormal"));
    Shot("speedup");
    int64_t gold = Gold();
    Tap("btSpeedUp");
    ASSERT_TRUE(Until([] { return StateOf(102).level == 4; }));
    EXPECT_LT(Gold(), gold);
    Step(1);
    EXPECT_FALSE(Shows("city.uihallbuilding"));
}

TEST_F(HomeCity, TheListOffersWhatCanBeRaisedAndTellsWhatIsMissing) {
    Step(3);
    Open("city.uihall", Scene().Self());
    Step(1);
    Until([] { return engine::ThePictures().IsLoaded("icon/city/icon_farm.png"); });
    Step(0.1);
    Shot("hall");
    Shot("hall_tablet", {1024, 768});
    Tap("building_103");
    EXPECT_TRUE(Shows("city.uihallbuilding"));
    Tap("btClose");
    Step(0.5);
    Tap("building_106");  // the hall must rise first
    EXPECT_FALSE(Shows("city.uihallbuilding"));
    EXPECT_EQ(Text("lbUpgradeErr"), "需要主城大厅5级");
    Shot("hall_hint");
}

TEST_F(HomeCity, TheWorkQueuesShowTheirPlacesAndHireMore) {
    Step(3);
    OpenBuilding(102);
    Tap("btUpgrade");
    ASSERT_TRUE(Until([] { return StateOf(102).upgradeTime > 0; }));
    Step(1);
    Open("city.uicitycdgroup", Scene().Self(), 1);
    Step(0.1);
    Shot("queue");
    int64_t builders = NeedPlayer()->Int("worker");
    Tap("btOpon");
    Step(0.3);
    Shot("hire");
    Tap("btSure");
    ASSERT_TRUE(Until([&] { return NeedPlayer()->Int("worker") == builders + 1; }));
    Step(1);
    Tap("btTab_2");
    Shot("queue_train");
}
