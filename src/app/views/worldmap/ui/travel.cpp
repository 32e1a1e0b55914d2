#include "app/views/worldmap/ui/travel.h"

#include "app/controls/app.h"
#include "app/controls/message/messagedelegate.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/playernode.h"
#include "native/msgtag.h"

void TravelTo(int64_t building, const script::Value& ground) {
    const std::weak_ptr<GroundLayer> layer = ground.As<GroundLayer>();
    if (const auto map = layer.lock(); map && map->playerMoving) {
        map->sprPlayer->MoveTo({});
        map->playerMoving = false;
    }
    MsgDelegate.SendSimpleWaitingMsg(MSG_TAG::Building_Transfer, {building}, true, [layer](const TqrNetMsg&) {
        if (const auto map = layer.lock(); map && map->IsRunning())
            map->ResetPlayerPos();
        else
            AppStatic->enterScene("worldmap.mapscene");
    });
}
