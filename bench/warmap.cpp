// The country war's map at the camera's greatest distance, with 400 armies on its roads.
#include "app/controls/popup.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/mapscene.h"
#include "bench/mapframes.h"
#include "config/warmap.h"
#include "record/country.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/player.h"
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"

namespace {

void OpenWarMap() {
    static bool open = false;
    if (std::exchange(open, true)) return;
    EnterMap("campaignmap.mapscene", [](dev::RealmView& world) {
        const int64_t player = world.FindOrThrow<record::player>().id(), now = ServerTime();
        world.FindOrThrow<row::dsplayerinfo>().Set({.countryId = 1});
        world.Add<record::wartime>({.startTime = now - 100,
                                    .seasonTime = now,
                                    .warCamId = 1,
                                    .warTmplId = 1,
                                    .season = 1,
                                    .endTime = now + 1000000});
        world.Add<record::warjoiner>({.warPlayerId = player, .countryId = 1, .cityId = 1, .firstEnter = 1});
        world.Add<record::warcountry>({.countryId = 1, .homeCity = 1});
        const auto map = WarMapConfig::Read(1, Config<config::barrier>());
        for (const auto& [id, city] : map->cities)
            if (city.isWarCity) world.Add<record::warcity>({.cityId = id, .countryId = id % 4});
        for (int64_t army = 0; army < 400;)
            for (const auto& [id, city] : map->cities)
                for (int64_t next : city.neibour)
                    world.Add<record::wararmy>({.armyPlayerId = 9,
                                                .heroTmplId = 111,
                                                .cityId = id,
                                                .pathKey = BuildPathKey(id, next),
                                                .moveEndTime = now + 100000 + 2 * ++army});
    });
    CampaignMap& map = *dynamic_cast<WarMapScene&>(*FindSceneView("campaignmap.mapscene")).mapView;
    map.Camera().MoveCameraViewPort({{2048, 1408}, 0.3f}, nullptr, false);
    for (int i = 0; i < 300; ++i) TheEngine().RunFrame();
}

}  // namespace

MAP_BENCHMARKS(OpenWarMap);
