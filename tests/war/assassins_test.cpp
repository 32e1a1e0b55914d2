// Tests assassinations at a city's gate.
#include "native/tags/war.h"
#include "record/army.h"
#include "war/citywar.h"

struct Assassins : CityWar {
    void OpenPanel() {
        Open("war.uiwardispatchteambayonet", 101, 5);
        Step(0.5);
    }
};

TEST_F(Assassins, NeedARestedTeamInTheCityAndAStandingGate) {
    OpenPanel();
    Tap("btDispatch");
    EXPECT_EQ(RequestCount(MSG_TAG::War_Assasin), 0) << "no assassins without a team in the city";
    Tap("btClose");
    Step(0.5);

    Set(Army(2), {.cityId = 101});
    auto& team = World().FindOrThrow<record::team>({.dataId = 2});
    Set(team, {.tiredTime = Now() + 99 * 300 + 10});  // just above 99 points of tiredness
    OpenPanel();
    TakeScreenshot("war_assassin");
    EXPECT_TRUE(Shows("lbTiredFull"));
    Tap("btDispatch");
    EXPECT_EQ(RequestCount(MSG_TAG::War_Assasin), 0);
    Tap("btTiredHint");
    Step(0.3);
    ASSERT_TRUE(Shows("base.view.uiconfirmitem"));
    Tap("btOk");
    ASSERT_TRUE(RunUntil([&] { return !Shows("lbTiredFull"); })) << "items reduce the tiredness";

    Set(City(101), {.durable = 0});
    Step(0.3);
    Tap("btDispatch");
    EXPECT_EQ(RequestCount(MSG_TAG::War_Assasin), 0) << "no assassins after the gate has fallen";
    Set(City(101), {.durable = 500});
    Step(0.3);
    Tap("war.uiwardispatchteambeforenode");  // deselects the team
    Tap("btDispatch");
    EXPECT_EQ(RequestCount(MSG_TAG::War_Assasin), 0);
    Tap("war.uiwardispatchteambeforenode");
    Tap("btDispatch");
    EXPECT_TRUE(RunUntil([&] { return RequestCount(MSG_TAG::War_Assasin) == 1; }));
}
