// The whole first world map without its fog, from as far as the camera goes.
#include "app/controls/component/baseutil.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "bench/mapframes.h"

namespace {

void OpenWorld() {
    static bool open = false;
    if (std::exchange(open, true)) return;
    EnterMap("worldmap.mapscene", [](dev::World& world) {
        for (const auto& [id, building] : Maps().GetMapConfig(1)->build)
            if (building.id != 1010001) world.Add("building", {{"tmplId", building.id}, {"status", 1}});
        world.Must("map").Set("posX", 2050);
        world.Must("map").Set("posY", 1000);
    });
    auto& map = dynamic_cast<MapScene&>(*FindSceneView("worldmap.mapscene"));
    map.Camera().SetCameraViewPort({{1900, 1280}, MapCamera::lowest}, true);
    for (int i = 0; i < 60; ++i) {
        TheEngine().Frame();
        TheEngine().Draw();
    }
}

void FindWay(benchmark::State& state) {  // along the whole river
    OpenWorld();
    PathFinder finder(Maps().GetMapConfig(1));
    for (auto _ : state) benchmark::DoNotOptimize(finder.FindPath({500, 500}, {1600, 2300}));
    if (!finder.FindPath({500, 500}, {1600, 2300})) state.SkipWithError("no way");
}

}  // namespace

MAP_BENCHMARKS(OpenWorld);
BENCHMARK(FindWay)->Unit(benchmark::kMicrosecond);
