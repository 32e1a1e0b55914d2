#include "app/controls/musicutil.h"
#include "app/controls/popup.h"
#include "app/controls/screenturn.h"
#include "app/models/mapnews.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "app/views/worldmap/obstacle/building.h"
#include "engine/action.h"
#include "engine/timeline.h"
#include "record/world.h"
#include "rules/world/mapmanager.h"

using namespace engine;

namespace {

// Celebrates a field that was just taken: the sign flies onto the building.
class UIOccupyBuilding final : public ViewBase {
    Member<Node> nodeOccupy{*this, "nodeOccupy"};
    int64_t dataId = 0;

    void onCreate(CallArgs args) override {  // args: dataId of the "building" record
        HoldScreen(*this);
        dataId = args[0].Int();
        const auto scene = std::dynamic_pointer_cast<MapScene>(FindSceneView("worldmap.mapscene"));
        const auto record = GetRecord<record::building>(dataId);
        if (!scene || !record) return AfterCreate([this] { End(); });
        if (const BuildEntry* place = scene->m_tMapConfig->Building(record->tmplId()))
            scene->Camera().MoveCameraViewPort({place->position, scene->Camera().ViewAfterMotion().scale},
                                               nullptr, false);
        PlayEffect("audio/sound/base/occupy.mp3");
        const auto rise = [this, id = record->tmplId(), weak = std::weak_ptr<MapScene>(scene)] {
            const auto map = weak.lock();
            Building* building = map ? map->m_groundLayer->FindBuilding(id) : nullptr;
            if (!building) return End();
            constexpr double flight = 4 / 15.0;
            building->PlayOccupyEffect();
            nodeOccupy->Run(ScaleTo(flight, 0.25f));
            nodeOccupy->Run(
                Sequence({MoveTo(flight, nodeOccupy->Parent()->ToLocal(building->GetTitleIconPos())),
                          Wait(flight), Call([this] { End(); })}));
        };
        Timeline::Of(*getResourceNode()).PlayWithEvents("show", {{"end", rise}});
    }

    void End() {
        MapNews().TriggerOccupyBuildingComplete(dataId);
        RemoveFromParent();
    }
};

const ViewClass occupyBuildingView{"worldmap.ui.uioccupybuilding",
                                   {.layout = "ui/worldmap/map_occupy.csb", .autoLayout = true},
                                   Make<UIOccupyBuilding>};

}  // namespace
