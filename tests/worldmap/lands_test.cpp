// Checks for every land that its places can be reached in the order in which their guards let the player
// through.
#include <algorithm>

#include "app/models/worldmap/pathfinder.h"
#include "app/views/worldmap/fog.h"
#include "base/files.h"
#include "config/lands.h"
#include "record/world.h"
#include "rules/tables/config.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/discovery.h"
#include "rules/world/mapmanager.h"
#include "worldmap/mapworld.h"

namespace {

const int lands = static_cast<int>(base::TheFiles().List("config/worldmap/reach").size());

bool HasPicture(const std::string& name) {  // a picture of a sheet, such as "places/lair.png"
    const std::string sheet = name.substr(0, name.find('/'));
    return base::TheFiles().Exists("spritesheets/" + sheet + "/" + name.substr(0, name.size() - 3) + "svg");
}

struct Lands : MapWorld, testing::WithParamInterface<int> {
    const int64_t land = GetParam();
    std::shared_ptr<const WorldMapConfig> map = Maps().GetMapConfig(land);
    PathFinder finder{map};
    const std::vector<config::reach> places = ConfigList<config::reach>(land).Rows();
    base::Vec2 start = map->TileCenter(map->startpos);

    const BuildEntry& Entry(int64_t id) {
        const BuildEntry* entry = map->Building(id);
        if (!entry) throw std::runtime_error("the map has no building " + std::to_string(id));
        return *entry;
    }
    std::string Kind(int64_t id) { return Buildings().GetBuildingTmpl(id).buildingtype(); }
    bool CanReach(base::Vec2 point) { return finder.FindPath(start, point).has_value(); }
    bool CanVisit(int64_t id) { return CanReach(Entry(id).position + Entry(id).moveTarget); }
    void Open(int64_t id) {
        Add<record::building>({.tmplId = id, .status = BUILDING_STATUS::OCCUPIED | BUILDING_STATUS::OPENED});
        SendChanges();
    }
    int64_t Level(int64_t id) {
        return Config<config::guards>(Config<config::landplace>(id).monsterId()).level();
    }
};

}  // namespace

TEST_P(Lands, ShowTheWayBackOnArrival) {
    if (land == 1) return;
    const int64_t circle = Maps().getTransferMap(land).buildId(), shown = discovery::After(land, circle);
    EXPECT_EQ(Kind(shown), "portal") << shown;
    EXPECT_EQ(Buildings().GetBuildingTmpl(shown).param(), land - 1);
}

TEST_P(Lands, OpenGateByGate) {
    for (const script::Table& place : places) {
        const int64_t id = place.Int("buildId"), behind = place.Int("behind");
        EXPECT_TRUE(Kind(id) == "simple" || CanVisit(id)) << id;
        if (behind && Kind(id) == "outpost") {
            EXPECT_LE(Level(behind), Level(id)) << id << " is weaker than the gate before it";
        }
        if (Kind(id) != "outpost") continue;
        auto isBehind = [&](const script::Table& other) {
            return other.Int("behind") == id && Kind(other.Int("buildId")) != "simple";
        };
        for (const script::Table& other : places)
            if (isBehind(other)) {
                EXPECT_FALSE(CanVisit(other.Int("buildId")))
                    << other.Int("buildId") << " can be reached past its gate " << id;
            }
        Open(id);
        for (const script::Table& other : places)
            if (isBehind(other)) {
                EXPECT_TRUE(CanVisit(other.Int("buildId")))
                    << other.Int("buildId") << " stays closed behind " << id;
            }
    }

    // The rings of rock can be entered through their doors, and through the passage that the switch opens.
    auto boxes = [&] {
        int open = 0;
        for (const auto& [id, box] : map->treasure) open += CanReach(box.position + base::Vec2{36, 25});
        return open;
    };
    int open = boxes();
    int64_t passage = 0;
    for (const auto& [id, entry] : map->build) {
        if (Kind(entry.id) == "switch") passage = Buildings().GetBuildingTmpl(entry.id).opens().Int(1);
        if (Kind(entry.id) != "secretdoor") continue;
        EXPECT_TRUE(finder.FindPath(start, entry.position + entry.moveTarget, entry.id)) << entry.id;
        Open(entry.id);
        EXPECT_EQ(boxes(), ++open) << "wrong number of boxes within reach after door " << entry.id;
    }
    Open(passage);
    EXPECT_EQ(boxes(), ++open);
    for (const auto& [id, box] : map->treasure)
        EXPECT_TRUE(CanReach(box.position + base::Vec2{36, 25})) << "no way to box " << id;
}

TEST_P(Lands, AreCompleteAndWithoutOverlaps) {
    std::set<int64_t> known;
    for (const config::reach& place : places) EXPECT_TRUE(known.insert(place.buildId()).second);
    std::map<int64_t, base::Rect> hints;
    for (const auto& [key, entry] : map->build) {
        const script::Table row = Buildings().GetBuildingTmpl(entry.id);
        ASSERT_TRUE(row) << key;
        EXPECT_EQ(known.contains(entry.id), !entry.undiscover) << key;
        for (const BuildingPart& part : entry.parts)
            for (const std::string& picture : {part.normal.image, part.occupied.image, part.opened.image})
                EXPECT_TRUE(picture.empty() || HasPicture(picture))
                    << key << " names a missing picture: " << picture;
        for (const char* condition : {"arrivalCondition", "occupyCondition"}) {
            EXPECT_TRUE(!row.Int(condition) || Config("condition", row.Int(condition)))
                << key << " names an unknown " << condition;
        }
        if (row.Text("buildingtype") == "plot") {
            EXPECT_TRUE(Config("plots", row.Int("param"))) << key << " has no story";
        }
        if (const int64_t id = row.Int("monsterId")) {
            const script::Table guards = Config("worldmap/monster", id);
            ASSERT_TRUE(guards) << id;
            EXPECT_TRUE(Config("combatmap", guards.Int("fieldId"))) << id << " has no board to fight on";
            for (const char* team : {"team1", "team2", "team3"})
                EXPECT_TRUE(!guards.Int(team) || Config("combatteam", guards.Int(team)))
                    << id << " names an unknown combat team in " << team;
        }
        // The place to stand is close enough for the building's hint, and no other building's hint overlaps
        // it.
        if (row.Text("buildingtype") == "simple") continue;  // these have no hint
        const base::Rect box = entry.HintBox();
        const base::Rect hint{entry.position.x + box.x, entry.position.y + box.y, box.width, box.height};
        const base::Vec2 middle{hint.x + hint.width / 2, hint.y + hint.height / 2};
        EXPECT_LT(middle.Distance(entry.position + entry.moveTarget), std::hypot(box.width, box.height) / 2)
            << key;
        for (const auto& [other, rect] : hints)
            EXPECT_FALSE(hint.Intersects(rect)) << key << " overlaps " << other;
        hints[entry.id] = hint;
    }
    for (const auto& [id, box] : map->treasure)
        EXPECT_TRUE(HasPicture(box.image) && Config<config::chest>(std::atoll(id.c_str()))) << id;
    for (const auto& [name, scenery] : map->obsTmpl)
        for (const MapPicture& picture : scenery.images)
            EXPECT_TRUE(HasPicture(picture.image)) << picture.image;
}

TEST_P(Lands, ShowKnownPlacesCompletely) {
    for (const auto& [key, entry] : map->build) {
        if (entry.undiscover || Kind(entry.id) == "simple") continue;
        Fog fog({static_cast<float>(map->width), static_cast<float>(map->height)});
        FogBrush brush{std::min(300.f, entry.radius), entry.radius};
        while (const auto size = brush.Step(entry.position)) fog.Clear(entry.position, *size);
        const base::Rect box = entry.HintBox();
        const base::Vec2 roof{box.x + box.width / 2, entry.hintposT.y};
        EXPECT_FALSE(fog.Covers(entry.position + roof)) << key << " " << entry.parts[0].normal.image;
    }
}

TEST_P(Lands, HaveAnExitAndRewardsForExploring) {
    const int64_t circle = Maps().getTransferMap(land).buildId();
    EXPECT_EQ(Kind(circle), "transfer");
    EXPECT_TRUE(map->Building(circle));
    int portals = 0;
    for (const auto& [key, entry] : map->build)
        if (Kind(entry.id) == "portal") {
            ++portals;
            EXPECT_EQ(std::abs(Buildings().GetBuildingTmpl(entry.id).param() - land), 1);
        }
    EXPECT_EQ(portals, land == 1 || land == lands ? 1 : 2);

    const auto discovery = Maps().GetDiscoveryInfo(land);
    ASSERT_TRUE(discovery);
    EXPECT_LT(discovery->count, 31);  // one bit for each chest
    for (int i = 1; i <= discovery->count; ++i) {
        const config::explored entry = discovery->table.Sub(i);
        EXPECT_TRUE(map->Building(entry.buildId()) && Maps().getExplorePos(entry.buildId()) &&
                    Maps().getBoxExplorePos(entry.buildId()));
        EXPECT_TRUE(base::TheFiles().Exists("icon/exploremap/mask" + entry.icon() + ".png"));
    }
    EXPECT_EQ(Config<config::exploredall>(land).dropList().Length(), 6);
    EXPECT_TRUE(base::TheFiles().Exists("icon/exploremap/" + std::to_string(land) + ".png"));
}

INSTANTIATE_TEST_SUITE_P(All, Lands, testing::Range(1, lands + 1));

// At the start, the player sees the home castle and, to its east, the outpost that blocks the way.
TEST(FirstLand, BeginsWithAnOutpostBesideTheHomeCastle) {
    const auto map = Maps().GetMapConfig(1);
    const base::Vec2 way = map->Building(1051001)->position - map->Building(1010001)->position;
    EXPECT_GT(way.x, 100);
    EXPECT_LT(way.Length(), 500);
}
