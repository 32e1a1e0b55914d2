#include "app/models/worldmap/navmesh/navmesh.h"
#include "record/world.h"

#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "base/files.h"
#include "base/format.h"
#include "rules/world/buildingmanager.h"
#include "script/json.h"
#include "worldmap/mapworld.h"

using namespace shapes;

namespace {

// A corridor of three squares of 10 × 10, each cut from its lower left to its upper right corner. The first
// half of the middle one belongs to a building.
struct Corridor : MapWorld {
    static constexpr int building = 7;

    static void SetUpTestSuite() {
        MapWorld::SetUpTestSuite();
        const std::string folder =
            std::filesystem::temp_directory_path() / ("navmesh_test_" + std::to_string(getpid()));
        auto write = [&](const char* map, const std::string& part, const std::string& text) {
            std::filesystem::create_directories(folder + "/worldmap/navmesh/" + map);
            std::ofstream(folder + "/worldmap/navmesh/" + map + "/" + part + ".json") << text;
        };
        for (const char* map : {"open", "held"}) {
            for (int i = 0; i < 3; ++i) {
                const int x = 10 * i, upper = 2 * i + 1, lower = upper + 1;
                const std::string owner =
                    i == 1 && map == std::string("held") ? base::Format(",%d", building) : "";
                const std::string before = i ? base::Format(",[%d,%d,10]", upper - 1, upper) : "",
                                  after = i < 2 ? base::Format(",[%d,%d,10]", lower, lower + 1) : "";
                write(map, base::Format("%d_0", i),
                      base::Format("[[[%d,0],[%d,10],[%d,10],[%d,0]],[[[[1,2,3,%d%s],[1,3,4,%d]],[[%d,%d,7]%"
                                   "s%s],[%s%s%s]]]]",
                                   x, x, x + 10, x + 10, upper, owner, lower, upper, lower, before, after,
                                   i ? std::to_string(upper) : "", i == 1 ? "," : "",
                                   i < 2 ? std::to_string(lower) : ""));
            }
            write(
                map, "edges",
                R"([[[2,"0_0",[7,3]],[3,"1_0",[13,7]],[4,"1_0",[17,3]],[5,"2_0",[23,7]]],[[1,2,10],[2,3,7],[3,4,10]],[10,10]])");
        }
        base::TheFiles().AddSearchPath(folder, true);
        base::TheFiles().ForgetFoundPaths();
    }

    static std::string Legs(NavMesh& mesh, Vector2f start, Vector2f end) {
        auto path = mesh.FindPath(start, end);
        if (!path) return "no way";
        std::string text;
        for (NavMesh::Leg leg{start, 0}; text.size() < 100;) {
            leg = mesh.FindNextWayPoint(leg.wayPoint, leg.node, *path);
            text += base::Format("%.1f,%.1f ", leg.wayPoint.x, leg.wayPoint.y);
            if (vec_equal(leg.wayPoint, path->end)) break;
        }
        return text;
    }
};

}  // namespace

TEST_F(Corridor, SquaresAreLoadedAlongTheWay) {
    NavMesh mesh("open");
    EXPECT_EQ(Legs(mesh, {1, 5}, {2, 6}), "2.0,6.0 ");
    EXPECT_EQ(Legs(mesh, {1, 5}, {29, 5}), "29.0,5.0 ");
    EXPECT_EQ(Legs(mesh, {29, 9}, {1, 1}), "1.0,1.0 ");
    mesh.ClearGridMesh({25, 5}, 4);
    EXPECT_FALSE(mesh.GetNodeByPoint({5, 5}));
    EXPECT_EQ(Legs(mesh, {1, 5}, {29, 5}), "29.0,5.0 ");
    EXPECT_EQ(Legs(mesh, {1, 5}, {12, 15}), "no way");
}

TEST_F(Corridor, AClosedBuildingEndsTheWay) {
    NavMesh mesh("held");
    // The closed building is only noticed when its square is loaded.
    EXPECT_EQ(Legs(mesh, {1, 5}, {29, 5}).substr(0, 3), "7.1");
    EXPECT_EQ(Legs(mesh, {1, 5}, {29, 5}), "no way");
    Add<record::building>({.tmplId = building, .status = BUILDING_STATUS::OPENED});
    SendChanges();
    EXPECT_EQ(Legs(mesh, {1, 5}, {29, 5}), "29.0,5.0 ");
}

TEST(NavMeshFile, ListsPointsOnceAndEachPairOfNeighbours) {
    const std::vector<Triangle> triangles = delaunay::create({{{{0, 0}, {0, 6}, {8, 6}, {8, 0}}}});
    EXPECT_EQ(
        script::WriteJson(NavMeshTable(triangles)),
        script::WriteJson(script::ReadJson(
            R"([[{"x":0,"y":0},{"x":0,"y":6},{"x":8,"y":6},{"x":8,"y":0}],[[1,2,3],[1,3,4]],[[1,2,1,2]]])")));
}
