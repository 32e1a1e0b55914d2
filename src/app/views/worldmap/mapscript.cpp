// What data texts reach of the world map: the scene, its ground, the player's marker and the buildings.
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "app/views/worldmap/obstacle/building.h"
#include "app/views/worldmap/obstacle/treasure.h"
#include "app/views/worldmap/playernode.h"
#include "rules/tables/localization.h"
#include "rules/world/discovery.h"
#include "script/points.h"

namespace {

using script::Args;
using script::Field;
using script::Function;
using script::Member;
using script::Method;
using script::Object;
using script::PointTable;
using script::Results;
using script::Table;
using script::Value;

// A field that is made for the text.
template <class T, auto tell>
constexpr Member Told{[](Object& self, Args) -> Results { return tell(dynamic_cast<T&>(self)); }, true};

Value PointOrNil(const std::optional<engine::Vec2>& point) {
    return point ? Value(PointTable(*point)) : Value();
}

std::function<void(ViewBase&)> TellOpened(const Function& opened) {
    if (!opened) return nullptr;
    return [opened](ViewBase& hint) { opened(hint.Self(), false); };
}

}  // namespace

const script::Methods* MapScene::ScriptMethods() const {
    static const script::Methods methods{
        {// The map.
         {"m_nMapId", Field<&MapScene::m_nMapId>},
         {"m_tMapConfig", Told<MapScene, [](MapScene& scene) { return scene.m_tMapConfig->source; }>},
         {"mapSize", Told<MapScene, [](MapScene& scene) {
              return Table::New({{"width", scene.m_tMapConfig->width}, {"height", scene.m_tMapConfig->height}});
          }>},
         {"AREA_SIZE", Field<[] { return Table::New({{"width", areaSize}, {"height", areaSize}}); }>},
         {"m_nodeMap", Field<&MapScene::m_nodeMap>},
         {"m_groundLayer", Field<&MapScene::m_groundLayer>},
         {"upGroundNode", Field<&MapScene::upGroundNode>},
         {"downGroundNode", Field<&MapScene::downGroundNode>},
         {"nodeWarning", Field<&MapScene::nodeWarning>},

         // The camera.
         {"MAP_SCALE", Field<[] { return usualScale; }>},
         {"initAnima", Field<&MapScene::initAnima>},
         {"m_curViewPort", Told<MapScene, [](MapScene& scene) { return Value(scene.camera->Current()); }>},
         {"SetCameraViewPort",
          [](Object& self, Args args) {
              dynamic_cast<MapScene&>(self).camera->SetCameraViewPort(CameraViewPort::From(args[0]),
                                                                      args[1].Truth());
          }},
         {"FixPos",  // the text's own view port is put right
          [](Object& self, Args args) {
              const CameraViewPort fixed =
                  dynamic_cast<MapScene&>(self).camera->FixPos(CameraViewPort::From(args[0]));
              args[0].AsTable().Set("pos", PointTable(fixed.pos));
              return args[0];
          }},
         {"MoveCameraViewPort",
          [](Object& self, Args args) {
              dynamic_cast<MapScene&>(self).camera->MoveCameraViewPort(
                  CameraViewPort::From(args[0]), script::Convert<std::function<void()>>::From(args[1]),
                  args[2].Truth());
          }},
         {"ShowCursor", Method<&MapScene::ShowCursor>},
         {"HideCursor", Method<&MapScene::HideCursor>},

         // Ways to its buildings.
         {"SetPlayerTarget", Method<&MapScene::SetPlayerTarget>},
         {"GetPlayerTarget", Told<MapScene, [](MapScene& scene) {
              return PointOrNil(scene.m_groundLayer->sprPlayer->m_playerTarget);
          }>.call},
         {"OpenBuildingHint", Method<&MapScene::OpenBuildingHint>},
         {"gotoBuilding",
          [](Object& self, Args args) {
              const Table words = args[1].AsTable();  // a text and what fills it
              std::vector<Value> filling;
              for (int i = 2; i <= words.Length(); ++i) filling.push_back(words[i]);
              dynamic_cast<MapScene&>(self).gotoBuilding(
                  args[0].Int(), words ? localization.Describe(words.Text(1), filling).Text() : "");
          }},
         {"LeadTo",
          [](Object& self, Args args) {
              auto& scene = dynamic_cast<MapScene&>(self);
              scene.gotoBuilding(discovery::WayTo(scene.m_nMapId, args[0].Int()), "");
          }},
         {"areaPosToId", Method<[](int x, int y) { return int64_t{x} << 16 | y; }>}},
        ViewBase::ScriptMethods()};
    return &methods;
}

const script::Methods* GroundLayer::ScriptMethods() const {
    static const script::Methods methods{
        {{"mapScene", Told<GroundLayer, [](GroundLayer& ground) { return Value(ground.scene.Self()); }>},
         {"upGroundNode",
          Told<GroundLayer, [](GroundLayer& ground) { return Value(ground.scene.upGroundNode); }>},
         {"downGroundNode",
          Told<GroundLayer, [](GroundLayer& ground) { return Value(ground.scene.downGroundNode); }>},
         {"m_tBuilding", Told<GroundLayer,
                              [](GroundLayer& ground) {
                                  Table shown = Table::New();
                                  for (const auto& [id, building] : ground.buildings_)
                                      shown.Set(std::to_string(id), building->Self());
                                  return shown;
                              }>},
         {"m_tTreasure", Field<&GroundLayer::m_tTreasure>},
         {"CheckBuildings", Method<&GroundLayer::CheckBuildings>},
         {"GetObstacleZOrder",  // of what stands on that line of the map
          [](Object& self, Args args) {
              const DrawingOrder order = DrawingOrder::Of(args[0].AsTable());
              return Value(order.At(dynamic_cast<GroundLayer&>(self).GetSize().height,
                                    static_cast<float>(args[1].Number())));
          }},
         {"GetBuildingProperty",
          [](Object& self, Args args) {
              auto& ground = dynamic_cast<GroundLayer&>(self);
              const BuildEntry* entry = ground.GetBuildingProperty(args[0].Int());
              return entry ? ground.scene.m_tMapConfig->source.Sub("build")[std::to_string(entry->id)]
                           : Value();
          }},
         {"OpenBuildingHint",
          [](Object& self, Args args) {
              return Value(dynamic_cast<GroundLayer&>(self).OpenBuildingHint(
                  args[0].Int(), TellOpened(args[1].AsFunction())));
          }},

         {"sprPlayer", Field<&GroundLayer::sprPlayer>},
         {"playerMoving", Field<&GroundLayer::playerMoving>},
         {"ResetPlayerPos", Method<&GroundLayer::ResetPlayerPos>},
         {"movePlayerTo",  // the point, what follows, the cursor, the node that is meant, its building
          [](Object& self, Args args) {
              const std::string cursor = args[2].RawText();
              dynamic_cast<GroundLayer&>(self).movePlayerTo(
                  script::Convert<engine::Vec2>::From(args[0]),
                  script::Convert<std::function<void()>>::From(args[1]),
                  cursor.empty() ? nullptr : cursor.c_str(), args[4].Int());
          }},
         {"SetPlayerTarget", Method<&GroundLayer::SetPlayerTarget>},
         {"GetPlayerTarget",
          Told<GroundLayer, [](GroundLayer& ground) { return PointOrNil(ground.sprPlayer->m_playerTarget); }>.call}},
        Node::ScriptMethods()};
    return &methods;
}

const script::Methods* PlayerNode::ScriptMethods() const {
    static const script::Methods methods{{{"SetNodePosition", Method<&PlayerNode::SetNodePosition>},
                                          {"MoveTo", Method<&PlayerNode::MoveTo>},
                                          {"SyncMapPos", Method<&PlayerNode::SyncMapPos>},
                                          {"cameraFollow", script::Variable<&PlayerNode::cameraFollow>}},
                                         Node::ScriptMethods()};
    return &methods;
}

const script::Methods* Building::ScriptMethods() const {
    static const script::Methods methods{
        {{"tmplId", Field<&Building::tmplId>},
         {"OpenHint",
          [](Object& self, Args args) {
              dynamic_cast<Building&>(self).OpenHint(TellOpened(args[0].AsFunction()), args[1].Truth());
          }},
         {"UpdateDisplay", Method<&Building::UpdateDisplay>},
         {"UpdateTitle", Method<&Building::UpdateTitle>},
         {"GetTitleIconPos",
          [](Object& self, Args) {
              return Value(PointTable(dynamic_cast<Building&>(self).GetTitleIconPos()));
          }},
         {"PlayOccupyEffect", Method<&Building::PlayOccupyEffect>}},
        Node::ScriptMethods()};
    return &methods;
}
