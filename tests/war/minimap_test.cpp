// Tests the small war map: its dots, and how it moves the large map.
#include "app/controls/scenestack.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/controls/signalcolors.h"
#include "engine/image.h"
#include "record/country.h"
#include "row/season.h"
#include "script/script.h"
#include "war/citywar.h"

namespace {

struct MiniMap : CityWar {
    // Returns the images at a city's place: the mark of a battle, and the city's dot in front of it.
    std::vector<engine::Image*> At(int64_t city) {
        engine::Node& field = Find("lyField");
        const engine::Vec2 place = War().GetCityConfig(city)->pos;
        const engine::Vec2 point{place.x * field.GetSize().width / War().Map()->width,
                                 place.y * field.GetSize().height / War().Map()->height};
        std::vector<engine::Image*> found;
        for (const engine::NodePtr& child : field.Children())
            if (child->Position().Distance(point) < 0.5f)
                found.push_back(dynamic_cast<engine::Image*>(child.get()));
        return found;
    }
    std::string Frame(int64_t city) { return At(city).back()->PictureName(); }
};

}  // namespace

TEST_F(MiniMap, DotsFollowTheStateOfTheCities) {
    Open("war.uiwarminimap", nullptr, [] {});
    EXPECT_FALSE(Shows("selected")) << "no frame without a large map";
    EXPECT_EQ(Frame(204), "campaign/xiaocheng.png");
    EXPECT_EQ(At(204).back()->Tint(), CountryColor(2));
    EXPECT_FALSE(At(204).front()->IsVisible());
    EXPECT_FALSE(Shows("lyActivity_2"));

    World().Add<record::monstercity>({.cityId = 204, .hasBoss = 1});
    World().FindOrThrow<row::waractivity>().Set({.activityType = 2});
    constexpr int64_t nobodys = 64;
    Set(City(204), {.attackCountry = nobodys, .activityType = 2});
    Set(City(205), {.countryId = 1, .attackCountry = 0b110});
    auto& country = World().FindOrThrow<record::warcountry>({.countryId = 1});
    Set(country, {.signCityId = 206, .signCityTime = Now() - 300});
    Step(0.2);
    TakeScreenshot("war_minimap");
    EXPECT_EQ(Frame(204), "campaign/nationdots_monster_b.png");
    EXPECT_EQ(At(204).front()->Tint(), CountryColor(0)) << "a siege by monsters has no country's colour";
    EXPECT_TRUE(Shows("lyActivity_3"));
    EXPECT_EQ(At(205).back()->Tint(), CountryColor(1));
    EXPECT_TRUE(At(205).front()->IsVisible());
    EXPECT_EQ(At(205).front()->Tint(), CountryColor(3)) << "the colour of the last attacker comes first";
    EXPECT_EQ(Frame(206), "campaign/dacheng8.png");
    const engine::NodePtr other = engine::New<engine::Node>();  // config tables can draw the same icon
    script::Evaluate("function(node) UIWarMiniMap.SetMiniCityIcon(node, 206) end", "test")
        .AsFunction()(other);
    ASSERT_EQ(other->Children().size(), 1u);
    EXPECT_EQ(dynamic_cast<engine::Image&>(*other->Children()[0]).PictureName(), "campaign/dacheng8.png");
    Set(country, {.signCityTime = Now() - 599});
    EXPECT_TRUE(RunUntil([&] { return Frame(206) == "campaign/xiaocheng.png"; }))
        << "the king's order ends by itself";
}

TEST_F(MiniMap, AFingerMovesTheLargeMap) {
    AppStatic->enterScene("campaignmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("btMinimap") && !scenestack.IsChanging(); }));
    Step(1);
    Tap("btMinimap");
    Step(0.3);
    ASSERT_TRUE(Shows("selected"));
    TakeScreenshot("war_minimap_frame");
    auto& map = dynamic_cast<CampaignMap&>(Find("campaignmap.campaignmap"));
    const engine::Vec2 before = map.Camera().Current().pos;
    engine::Node& touch = Find("ndTouch");
    TapAt(touch.ToWorld({touch.GetSize().width * 0.75f, touch.GetSize().height * 0.3f}));
    Step(3);
    const engine::Vec2 now = map.Camera().Current().pos;
    EXPECT_NEAR(now.x, 0.75f * map.Config().width, 2);
    EXPECT_NEAR(now.y, 0.3f * map.Config().height, 2);
    EXPECT_GT(now.Distance(before), 100);
    const engine::Vec2 corner = touch.ToWorld({1, 1});
    TapAt(corner);
    Step(3);
    EXPECT_GT(map.Camera().Current().pos.x, 100) << "the camera stays inside of the map";
    EXPECT_LT(Find("selected")
                  .ToWorld({Find("selected").GetSize().width / 2, Find("selected").GetSize().height / 2})
                  .Distance(corner),
              2)
        << "the frame stays under the finger";
    TakeScreenshot("war_minimap_corner");
    Tap("btnClose");
    EXPECT_FALSE(Shows("war.uiwarminimap"));
}
