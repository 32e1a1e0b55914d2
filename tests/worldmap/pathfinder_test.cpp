// Finds paths on small maps that are drawn in the tests: '.' is open, '#' is blocked, 'A' to 'C' are cells of
// a building.
#include "app/models/worldmap/pathfinder.h"
#include "record/world.h"

#include "base/log.h"
#include "rules/world/buildingmanager.h"
#include "worldmap/mapworld.h"

namespace {

struct Walks : MapWorld {
    static constexpr float cell = 10;

    static PathFinder Map(const std::vector<std::string>& rows) {
        script::Table grid = script::Table::New(), buildings = script::Table::New();
        std::string bits, data;
        int index = 0;
        for (const std::string& row : rows)
            for (char letter : row) {
                bits += letter == '.' ? '1' : '0';
                if (letter >= 'A') grid.Set(std::to_string(index), letter - 'A');
                ++index;
            }
        while (bits.size() % 4) bits += '0';
        for (size_t i = 0; i < bits.size(); i += 4)
            data += "0123456789ABCDEF"[std::stoi(bits.substr(i, 4), nullptr, 2)];
        for (int id : {101, 102, 103}) buildings.Append(id);
        grid.Set("data", data);
        grid.Set("obsid", buildings);
        return PathFinder(
            std::make_shared<WorldMapConfig>(script::Table::New({{"width", rows[0].size() * cell},
                                                                 {"height", rows.size() * cell},
                                                                 {"tilewidth", cell},
                                                                 {"tileheight", cell},
                                                                 {"pathminigrid", grid}})));
    }

    // Returns every point that the marker passes, up to the end.
    static std::string Legs(PathFinder& finder, PathFinder::Point start, PathFinder::Point end,
                            int64_t building = 0) {
        const auto path = finder.FindPath(start, end, building);
        if (!path) return "no way";
        std::string text;
        for (PathFinder::Leg leg{start, 0}; text.size() < 200;) {
            leg = finder.FindNextWayPoint(leg.wayPoint, leg.cell, *path);
            text += (text.empty() ? "" : " ") + script::Value(leg.wayPoint.x).Text() + "," +
                    script::Value(leg.wayPoint.y).Text();
            if (shapes::vec_equal(leg.wayPoint, path->end)) break;
        }
        return text;
    }
};

}  // namespace

TEST_F(Walks, GoStraightOrAroundCorners) {
    PathFinder open = Map({"....", "....", "...."});
    EXPECT_EQ(Legs(open, {5, 5}, {37, 22}), "37,22");
    EXPECT_EQ(Legs(open, {5, 5}, {7, 8}), "7,8");  // inside one cell

    PathFinder plain = Map(std::vector<std::string>(40, std::string(60, '.')));
    EXPECT_EQ(Legs(plain, {15, 15}, {555, 345}), "555,345");
    EXPECT_EQ(Legs(plain, {555, 12}, {101, 395}), "101,395");

    PathFinder corner = Map({"...", ".##", ".##"});
    EXPECT_EQ(Legs(corner, {5, 5}, {25, 25}), "10,20 25,25");
    EXPECT_EQ(Legs(corner, {5, 5}, {15, 5}), "no way");
    EXPECT_EQ(Legs(corner, {5, 5}, {-5, 5}), "no way");

    // The hollow is open at the bottom.
    PathFinder wall = Map({"......", ".####.", ".#..#.", ".#.##.", "......"});
    EXPECT_EQ(Legs(wall, {25, 25}, {55, 45}), "30,10 50,10 55,45");

    const auto walked = wall.FindPath({25, 25}, {55, 45});
    ASSERT_TRUE(walked && wall.FindPath({55, 45}, {25, 25}));
    EXPECT_TRUE(shapes::vec_equal(wall.FindNextWayPoint({25, 25}, 0, *walked).wayPoint, {30, 10}))
        << "a search from the middle of the way finds the same corner";
}

TEST_F(Walks, EachDigitOfAMapHoldsFourCells) {
    PathFinder finder =
        Map({"#####", ".####"});  // the first cell of the second row is the second bit of the second digit
    EXPECT_TRUE(finder.IsPosOpen({5, 5}));
    EXPECT_FALSE(finder.IsPosOpen({5, 15}));
    EXPECT_FALSE(finder.IsPosOpen({15, 5}));
    EXPECT_FALSE(finder.IsPosOpen({500, 5}));
}

TEST_F(Walks, EndAtTheEdgeOfABuildingUntilItIsOpen) {
    PathFinder finder = Map({".....", "..AA.", "..AA.", "....."});
    EXPECT_EQ(Legs(finder, {5, 15}, {35, 15}), "no way");
    EXPECT_EQ(Legs(finder, {5, 15}, {35, 15}, 101), "19,15");  // the middle of the side that faces the player
    EXPECT_EQ(Legs(finder, {25, 35}, {25, 15}, 101), "25,31");
    EXPECT_FALSE(finder.IsPosOpen({25, 15}));
    EXPECT_TRUE(finder.IsPosOpen({25, 15}, 101));

    Add<record::building>({.tmplId = 101, .status = BUILDING_STATUS::OPENED});
    SendChanges();
    EXPECT_EQ(Legs(finder, {5, 15}, {35, 15}, 101), "35,15");
    EXPECT_EQ(Legs(finder, {5, 15}, {45, 15}), "45,15");
}

TEST_F(Walks, CanBeginAtTheEdgeOfABlockedCell) {
    PathFinder finder = Map({"...", ".#.", "..."});
    EXPECT_EQ(Legs(finder, {10, 15}, {5, 5}), "5,5");  // from the left edge of the blocked cell
    std::vector<std::string> errors;
    base::SetErrorHook([&](const std::string& text, base::Harm) { errors.push_back(text); });
    EXPECT_EQ(Legs(finder, {15, 15}, {5, 5}), "no way");
    base::SetErrorHook(nullptr);
    EXPECT_EQ(errors.size(), 1u);

    PathFinder rock = Map({"####.", "#####", "#####"});
    EXPECT_TRUE(shapes::vec_equal(rock.NearestOpenPoint({5, 5}), {45, 25}));
    EXPECT_TRUE(shapes::vec_equal(rock.NearestOpenPoint({43, 22}), {43, 22}));
    EXPECT_TRUE(shapes::vec_equal(rock.NearestOpenPoint({5000, -700}), {45, 25}))
        << "a point far outside of the map has a nearest square, too";
}
