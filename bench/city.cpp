// The home city with all its buildings, markers and bars.
#include "bench/mapframes.h"
#include "record/city.h"
#include "rules/city/citymgr.h"

namespace {

void OpenCity() {
    static bool open = false;
    if (std::exchange(open, true)) return;
    EnterMap("city.uicity", [](dev::RealmView& world) {
        for (const script::Entry& entry : City().GetBuildingTmpls().Entries())
            if (!world.FindOne<record::homebuilding>({.tmplId = entry.key.Int()}))
                world.Add<record::homebuilding>({.tmplId = entry.key.Int(), .level = 5});
    });
}

}  // namespace

MAP_BENCHMARKS(OpenCity);
