// The whole first world map without its fog, at the camera's greatest distance.
#include "app/controls/popup.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "bench/mapframes.h"
#include "record/world.h"

namespace {

void OpenWorld() {
    static bool open = false;
    if (std::exchange(open, true)) return;
    EnterMap("worldmap.mapscene", [](dev::RealmView& world) {
        for (const auto& [id, building] : Maps().GetMapConfig(1)->build)
            if (building.id != 1010001) world.Add<record::building>({.tmplId = building.id, .status = 3});
    });
    auto& map = dynamic_cast<MapScene&>(*FindSceneView("worldmap.mapscene"));
    map.Camera().SetCameraViewPort({{2500, 1600}, MapScene::lowestScale}, true);
    for (int i = 0; i < 60; ++i) {
        TheEngine().RunFrame();
        TheEngine().Draw();
    }
}

// Finds the way from the first district to the portal in the last one.
void FindWay(benchmark::State& state) {
    OpenWorld();
    const auto map = Maps().GetMapConfig(1);
    const BuildEntry& portal = *map->Building(1040000);
    const base::Vec2 start = map->TileCenter(map->startpos), end = portal.position + portal.moveTarget;
    PathFinder finder(map);
    for (auto _ : state) benchmark::DoNotOptimize(finder.FindPath(start, end));
    if (!finder.FindPath(start, end)) state.SkipWithError("no way");
}

}  // namespace

MAP_BENCHMARKS(OpenWorld);
BENCHMARK(FindWay)->Unit(benchmark::kMicrosecond);
