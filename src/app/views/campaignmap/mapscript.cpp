// Access to the war map for scripts in the game data.
#include "app/views/campaignmap/armylayer.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/citynodes.h"
#include "app/views/campaignmap/raidlines.h"
#include "app/views/campaignmap/warclouds.h"
#include "record/warmap.h"
#include "rules/war/campaignmapmgr.h"
#include "script/points.h"

using script::Args;
using script::Field;
using script::Function;
using script::Method;
using script::Object;
using script::Table;
using script::Value;

namespace {

CampaignMap& MapOf(Object& object) { return script::ObjectAs<CampaignMap>(object); }

// Reads the options of a camera movement from the script's arguments: id, tap, animate, callback, waits.
CameraMoveOptions ReadCameraMove(Args args) {
    return {.tap = args[1].IsTrue(),
            .animate = args[2].IsTrue(),
            .waits = args[4].IsTrue(),
            .arrived = [done = args[3].AsFunction()](UICampaignCity* node, const ViewPtr& opened) {
                if (done) done(node ? Value(node->Self()) : Value(), opened ? Value(opened) : Value());
            }};
}
template <void (CampaignMap::*move)(int64_t, CameraMoveOptions)>
script::Results MoveTo(Object& map, Args args) {
    (MapOf(map).*move)(args[0].Int(), ReadCameraMove(args));
    return {};
}

}  // namespace

Table CampaignMap::CameraTable() {
    const CameraViewPort now = mapView->Current();
    return Table::New(
        {{"m_curViewPort", Table::New({{"pos", script::PointTable(now.pos)}, {"scale", now.scale}})},
         {"m_bTouchMoved", mapView->m_bTouchMoved},
         {"nodeMap", nodeMap}});
}

Value CampaignMap::ShownCities() { return nodes->AsTable(); }

const script::Methods* CampaignMap::ScriptMethods() const {
    static const script::Methods methods{
        {{"MoveCameraToCity", MoveTo<&CampaignMap::MoveCameraToCity>},
         {"MoveCameraToCitySub", MoveTo<&CampaignMap::MoveCameraToCitySub>},
         {"MoveCameraToPathBreak", MoveTo<&CampaignMap::MoveCameraToPathBreak>},
         {"MoveCamera",
          [](Object& map, Args args) {
              MapOf(map).MoveCamera({script::Argument<float>(args, 0), script::Argument<float>(args, 1)},
                                    args[2].IsTrue());
          }},
         {"UpdateViewPort",  // the first argument, the previous view port, is ignored
          [](Object& map, Args args) {
              const Table now = args[1].AsTable();
              MapOf(map).UpdateViewPort(
                  {script::ReadPoint(now.Sub("pos")), static_cast<float>(now.Number("scale", 1))});
          }},
         {"mapView", Field<&CampaignMap::CameraTable>},
         {"nodeMap", Field<&CampaignMap::nodeMap>},
         {"m_tMapConfig", Field<[] { return War().TablesOfMap().map; }>},

         {"m_tUsedCity", Field<&CampaignMap::ShownCities>},
         {"curOpenCity", Field<&CampaignMap::OpenCity>},
         {"curOpenCityId", Field<&CampaignMap::curOpenCityId>},
         {"setNodeCityReadyCallback",
          [](Object& map, Args args) {
              CityNodes& nodes = MapOf(map).Nodes();
              if (const WarPlace* place = nodes.Find(args[0].RawText()))
                  nodes.WhenShown(
                      *place, [ready = args[1].AsFunction()](UICampaignCity& node) { ready(node.Self()); });
          }},
         {"triggerNodeCityReadyCallback",
          [](Object& map, Args args) {
              CityNodes& nodes = MapOf(map).Nodes();
              if (const WarPlace* place = nodes.Find(args[0].RawText()))
                  nodes.RunReadyCallback(*place, script::Argument<UICampaignCity>(args, 1));
          }},
         {"clearNodeCityReadyCallback", [](Object& map, Args) { MapOf(map).Nodes().ClearReadyCallbacks(); }},

         {"SelectArmy", Method<&CampaignMap::SelectArmy>},
         {"onUpdateMyArmy",  // a list of {army} with the standing armies
          [](Object& map, Args args) {
              PtrsTo<record::wararmy> standing;
              for (const script::Entry& entry : args[0].AsTable().Entries())
                  if (const auto army = entry.value["army"].As<record::wararmy>()) standing.push_back(army);
              MapOf(map).ShowIdleArmies(standing);
          }},
         {"onUpdateArmy", Method<&CampaignMap::onUpdateArmy>},
         {"onUpdateRaid", Method<&CampaignMap::onUpdateRaid>},
         {"onUpdatePathBreak", Method<&CampaignMap::onUpdatePathBreak>}},
        ViewBase::ScriptMethods()};
    return &methods;
}
