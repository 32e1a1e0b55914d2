// The land that is made around every season's cities.
#include "app/views/campaignmap/warground.h"

#include "engine/picture.h"
#include "rules/tables/config.h"
#include "rules/war/warmapconfig.h"
#include "support/game.h"

using namespace engine;

struct WarLand : Game {};

TEST_F(WarLand, EveryMapHasItsPictures) {
    for (const char* sheet : {"spritesheets/campaign.plist", "spritesheets/campaignobs01.plist"})
        ThePictures().LoadSheet(sheet);
    for (int64_t id : {1, 2}) {
        const auto map = WarMapConfig::Read(id, Config("war/warpathbreak"));
        ASSERT_TRUE(map);
        for (const auto& [city, entry] : map->cities)
            EXPECT_TRUE(ThePictures().HasFrame(entry.icon)) << entry.icon;
        for (const auto& [plot, entry] : map->citySub)
            EXPECT_TRUE(ThePictures().HasFrame(entry.icon)) << entry.icon;
        for (const auto& cloud : map->clouds) EXPECT_TRUE(ThePictures().HasFrame(cloud.icon)) << cloud.icon;

        auto layer = New<Node>();
        WarGround ground(*layer, id);
        ground.ShowAreas(AreaRange::Of({0, 0, map->width, map->height}, WarGround::areaSize));
        while (ground.BuildNearest()) continue;
        const Node &tiles = *layer->Children()[0], &things = *layer->Children()[2];
        EXPECT_EQ(tiles.GetSize(), (Size{map->width, map->height}));
        EXPECT_GT(things.Children().size(), 200u);

        // What two squares share is built once and goes with the last of them.
        const size_t built = things.Children().size();
        ground.ShowAreas({});
        for (const NodePtr& thing : things.Children()) ASSERT_FALSE(thing->IsVisible());
        ground.ShowAreas(AreaRange::Of({0, 0, map->width, map->height}, WarGround::areaSize));
        EXPECT_EQ(things.Children().size(), built);
        for (const NodePtr& thing : things.Children()) ASSERT_TRUE(thing->IsVisible());
    }
}
