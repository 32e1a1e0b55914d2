// The war's lessons, as a new lord plays them.
#include "app/controls/component/listening.h"
#include "app/controls/component/scenestack.h"
#include "app/controls/message/msgtag.h"
#include "app/models/campaignmap/warentry.h"
#include "app/models/guide/guidewarmgr.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/mapscene.h"
#include "app/views/campaignmap/uicampaigncity.h"
#include "citywar.h"

namespace {

constexpr int64_t capital = 1;

struct FirstWar : CityWar {
    FirstWar() { account = "newlord"; }

    void SetUp() override {
        CityWar::SetUp();
        DispatchPlayerDataChangeImmediately("playerReset");
    }
    bool Entered(const std::string& scene) {
        return Until([&] { return Step(0.05), Shows(scene) && !scenestack.IsChanging(); }, 20);
    }
    void EnterWithCountry() {
        EnterWar();
        ASSERT_TRUE(Until([&] { return Shows("war.uiwarselectcountry"); }));
        Step(0.5);
        Tap("country_1");
        Tap("btSelect");
        ASSERT_TRUE(Until([&] { return Shows("war.uiwarnextseason"); }));
        Step(0.5);
        Tap("btClose");
        ASSERT_TRUE(Entered("campaignmap.mapscene"));
    }
    void TapCity(int64_t city) {
        CampaignMap& map = *dynamic_cast<WarMapScene&>(Find("campaignmap.mapscene")).mapView;
        map.MoveCameraToCity(city, {.animate = false});
        ASSERT_TRUE(Until([&] { return map.GetCityView(city) != nullptr; }));
        ASSERT_TRUE(Until([] { return MsgDelegate.GetWaitingDesc().empty(); }));
        Step(0.5);
        const engine::Node& picture = *map.GetCityView(city)->Bound("lyIcon");
        TapAt(picture.ToWorld({picture.GetSize().width / 2, picture.GetSize().height / 2}));
        ASSERT_TRUE(Until([&] { return Shows("war.uihintcitywar"); }));
        Step(0.5);
    }
    void HearStory() {
        for (int line = 0; line < 20 && Shows("plot.uiplot"); ++line) TapAt({500, 100}), Step(0.6);
        ASSERT_FALSE(Shows("plot.uiplot"));
    }
};

}  // namespace

TEST_F(FirstWar, TheCapitalIsDefended) {
    EnterWithCountry();
    ASSERT_TRUE(WarLessons().isGuide);
    TapCity(capital);
    Shot("lesson_city");
    Tap("Button_5");
    ASSERT_TRUE(Entered("war.uiwarbattleguide"));
    Step(0.5);
    Shot("lesson_story");
    HearStory();
    Shot("lesson_before");
    Tap("btDef");
    Step(0.5);
    Shot("lesson_dispatch");
    EXPECT_FALSE(Shows("btTrans"));
    EXPECT_EQ(Asked(MSG_TAG::WarGuide_Start), 0);
    Tap("btDispatch");
    ASSERT_TRUE(Until([&] { return World().Must("warguide").Int("time") > 0; }));
    for (int second = 0; second < 90 && !Shows("war.uiwarresultguide"); ++second) {
        ++server.timeOffset;
        Until([] { return false; }, 0.05);
        Step(0.9);
        if (second % 5 == 4) Shot("lesson_battle" + std::to_string(second));
    }
    ASSERT_TRUE(Shows("war.uiwarresultguide"));
    Step(0.5);
    Shot("lesson_result");
    Tap("btClose");
    ASSERT_TRUE(Entered("campaignmap.mapscene"));
}
