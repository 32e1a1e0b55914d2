// Tests the land that is generated around the cities of every season.
#include "app/views/campaignmap/warground.h"

#include "base/log.h"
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
        ground.ShowAreas(AreaRange::Covering({0, 0, map->width, map->height}, WarGround::areaSize));
        while (ground.BuildNearestArea()) continue;
        // The layer's first two children are the tiles and the things that stand on them. The roads lie above
        // these.
        const Node &tiles = *layer->Children()[0], &things = *layer->Children()[1];
        EXPECT_EQ(tiles.GetSize(), (Size{map->width, map->height}));
        EXPECT_GT(things.Children().size(), 200u);

        // Things that two squares share are built once. They disappear with the last of these squares.
        const size_t built = things.Children().size();
        ground.ShowAreas({});
        for (const NodePtr& thing : things.Children()) ASSERT_FALSE(thing->IsVisible());
        ground.ShowAreas(AreaRange::Covering({0, 0, map->width, map->height}, WarGround::areaSize));
        EXPECT_EQ(things.Children().size(), built);
        for (const NodePtr& thing : things.Children()) ASSERT_TRUE(thing->IsVisible());
    }
}

TEST_F(WarLand, AnUnknownMapDoesNoHarm) {
    std::vector<base::Harm> harms;
    base::SetErrorHook([&](const std::string&, base::Harm harm) { harms.push_back(harm); });
    EXPECT_FALSE(WarMapConfig::Read(77, Config("war/warpathbreak")));
    EXPECT_EQ(harms, std::vector{base::Harm::None});
}

// Pictures, names below cities and castles, fiefs and barriers must not overlap, so that each can be tapped.
TEST_F(WarLand, TappableNodesDontOverlap) {
    ThePictures().LoadSheet("spritesheets/campaign.plist");
    for (int64_t id : {1, 2}) {
        const auto map = WarMapConfig::Read(id, Config("war/warpathbreak"));
        std::vector<std::pair<std::string, Rect>> places;
        const auto add = [&places](const std::string& name, Vec2 pos, const std::string& icon, Vec2 offset,
                                   Vec2 name_, Size plate) {
            const Size size = ThePictures().Find(icon)->size;
            Rect box{pos.x + offset.x, pos.y + offset.y, size.width, size.height};
            if (plate.width > 0)
                box = box.Union({pos.x + name_.x - plate.width / 2, pos.y + name_.y - plate.height,
                                 plate.width, plate.height});
            places.emplace_back(name, box);
        };
        for (const auto& [city, entry] : map->cities)
            add("city " + std::to_string(city), entry.pos, entry.icon, entry.imgoffset, entry.anchorT,
                entry.isWarCity ? Size{280, 40} : Size{230, 38});
        for (const auto& [plot, entry] : map->citySub)
            add("fief " + std::to_string(plot), entry.pos, entry.icon, entry.imgoffset, {}, {});
        for (const auto& [key, barrier] : map->barriers) {
            const auto size = [&row = barrier.row](const char* field) {
                return static_cast<float>(row.Number(field));
            };
            places.emplace_back("barrier " + std::to_string(key),
                                Rect{barrier.pos.x - size("iconOffsetX"), barrier.pos.y - size("iconOffsetY"),
                                     size("iconWidth"), size("iconHeight")});
        }
        EXPECT_GT(places.size(), 100u);
        for (size_t i = 0; i < places.size(); ++i)
            for (size_t j = 0; j < i; ++j)
                EXPECT_FALSE(places[i].second.Intersects(places[j].second))
                    << "map " << id << ": " << places[i].first << " overlaps " << places[j].first;
    }
}
