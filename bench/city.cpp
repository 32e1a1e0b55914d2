// The home city with all its buildings, markers and bars.
#include "app/models/city/citymgr.h"
#include "bench/mapframes.h"

namespace {

void OpenCity() {
    static bool open = false;
    if (std::exchange(open, true)) return;
    EnterMap("city.uicity", [](dev::World& world) {
        for (const script::Entry& entry : City().GetBuildingTmpls().Entries())
            if (!world.One("homebuilding", {{"tmplId", entry.key.Int()}}))
                world.Add("homebuilding", {{"tmplId", entry.key.Int()}, {"level", 5}});
    });
}

}  // namespace

MAP_BENCHMARKS(OpenCity);
