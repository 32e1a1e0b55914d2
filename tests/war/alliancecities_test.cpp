// Tests cities that alliances fight for: declaring war on one, giving up others for it, and residing there.
#include "native/tags/war.h"
#include "record/alliance.h"
#include "support/neighbours.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"
#include "war/citywar.h"

namespace {

struct AllianceCities : CityWar {
    void SetUp() override {
        dev::AddServerLords(server.realm);
        CityWar::SetUp();
        JoinFirstAlliance(server);
        for (int64_t city : {101, 102, 112, 115, 215}) Hold(1, city);
        Hold(2, 202);
        int64_t post = 0;
        for (const char* name : {"Edwin", "Matilda", "白鹿"})
            World().Add<record::dsplayercity>(
                {.memPlayerId = dev::RequireLordNamed(server.realm, name).playerId(),
                 .cityId = 101,
                 .cityWork = ++post % 3});
        SyncWorld();
    }
    void Hold(int64_t alliance, int64_t city) {
        World().FindOrThrow<record::warmap>({.cityId = city}).Set({.guildId = alliance});
    }
    void OpenList() {
        AppStatic->enterScene("alliance.uialliancemain", 3);
        ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uimainwarnode"); }));
        Step(0.5);
    }
};

}  // namespace

TEST_F(AllianceCities, WarIsDeclaredOnceTheForceSuffices) {
    OpenList();
    TakeScreenshot("war_alliance_list");
    TapAt({213, 433});
    Step(0.5);
    EXPECT_TRUE(Shows("btVisitCity")) << "the own alliance's cities come first";
    for (const script::Value& city : FindListIn(Find("lyList")).Rows())
        EXPECT_NE(city.Int(), 103) << "cities of the own country can't be taken";
    OpenHint("war.uihintwarcity", 201);
    TakeScreenshot("war_alliance_city");
    Tap("btDeclareWar");
    Step(0.5);
    ASSERT_TRUE(Shows("war.uiwardeclare"));
    TakeScreenshot("war_declare");
    EXPECT_TRUE(Shows("imgOccupyLimitRight"));
    EXPECT_TRUE(Shows("imgForceLimitWrong"));
    Tap("btDeclare");
    EXPECT_EQ(RequestCount(MSG_TAG::War_DeclareWar), 0);

    Tap("btSelRetreat");
    Step(0.8);
    ASSERT_TRUE(Shows("war.uiwarretreatcity"));
    Tap("war.uiwarretreatcitynode");  // selects the last city
    TakeScreenshot("war_retreat");
    EXPECT_TRUE(Shows("ndSelect"));
    Tap("btRetreat");
    ASSERT_TRUE(RunUntil([&] { return !Shows("war.uiwarretreatcity"); }));
    Step(0.3);
    EXPECT_TRUE(Shows("lbSelRetreat"));
    ASSERT_TRUE(Shows("imgForceLimitRight"));
    Tap("btDeclare");
    ASSERT_TRUE(RunUntil([&] { return !Shows("war.uiwardeclare"); }));
    EXPECT_TRUE(OneRecord<record::wardeclare>({.cityId = 201, .guildId = 1}));

    OpenHint("war.uihintwarcitybattle", 201);
    TakeScreenshot("war_alliance_battle");
    EXPECT_EQ(Text("lbGuildNameAtk"), "[STR] Morningstar");
    Tap("btDispatch");
    EXPECT_TRUE(Shows("war.uiwardispatchteam"));
}

TEST_F(AllianceCities, MembersResideInTheirCities) {
    OpenHint("war.uihintwarcity", 202);
    EXPECT_FALSE(Shows("btVisitCity")) << "members can't reside in another alliance's city";
    OpenHint("war.uihintwarcity", 101);
    Tap("btVisitCity");
    Step(0.5);
    ASSERT_TRUE(Shows("war.uiwarcityinfo"));
    EXPECT_FALSE(Shows("btWorkInfo"));
    Tap("btTrans");
    ASSERT_TRUE(RunUntil([&] { return !Shows("war.uiwarcityinfo"); }));
    Set(World().FindOrThrow<record::dsplayercity>({.memPlayerId = PlayerId()}), {.cityWork = 3});
    Open("war.uiwarcityinfo", 101);
    TakeScreenshot("war_residents");
    EXPECT_EQ(Text("lbMemAmt"), "居民 4");
    Tap("btWorkInfo");
    TakeScreenshot("war_posts");
    HintBase::CloseHint();
    Step(0.5);
    Tap("btDismiss");
    EXPECT_TRUE(RunUntil([] { return !OneRecord<record::dsplayercity>({.memPlayerId = PlayerId()}); }));
}
