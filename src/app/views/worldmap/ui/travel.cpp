#include "app/views/worldmap/ui/travel.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/recordwait.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/playernode.h"
#include "message/lands.h"

void TravelTo(int64_t building, const script::Value& ground) {
    const std::weak_ptr<GroundLayer> layer = ground.As<GroundLayer>();
    if (const auto map = layer.lock()) map->sprPlayer->MoveTo({});
    AskServer(request::Building_Transfer{.buildId = building}, [layer, former = Maps().GetMapID()] {
        AwaitRecords([former] { return Maps().GetMapID() != former; },
                     [layer] {
                         if (const auto map = layer.lock(); map && map->IsRunning())
                             map->ResetPlayerPos();
                         else
                             AppStatic->enterScene("worldmap.mapscene");
                     },
                     // The player waits for the new map's records. Otherwise the marker's position on the old
                     // map would be sent for the new one.
                     WaitMode::PlayerWaits);
    });
}
