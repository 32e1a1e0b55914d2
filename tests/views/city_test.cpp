// The home city as the player uses it, on the development server's world.
#include "app/controls/component/scenestack.h"
#include "app/models/city/citymgr.h"
#include "app/models/currency/currencymanager.h"
#include "app/models/login/loginmanager.h"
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
            if (cell.value.As<engine::Node>()->Property() == currency) return cell.value.As<engine::Node>()->Find<engine::Text>("#cyValue")->GetText();
        return "no such currency";
    }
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
    std::string before = Currencies().GetCurrencyString(coin), after = Currencies().GetCurrencyString(Currencies().GetCurrency(CURRENCY_TYPE::Coin));
    EXPECT_EQ(Amount("coin"), before);
    TapAt({20, 20});  // any touch closes the rewards, which fly to the bar
    Step(6);
    EXPECT_EQ(Amount("coin"), after);
}
