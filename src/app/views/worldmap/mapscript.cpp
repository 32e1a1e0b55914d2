// What data scripts can use of the world map: the scene, its ground, the player's marker and the buildings.
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "app/views/worldmap/obstacle/building.h"
#include "app/views/worldmap/obstacle/treasure.h"
#include "app/views/worldmap/playernode.h"
#include "rules/tables/localization.h"
#include "rules/world/discovery.h"
#include "script/points.h"

namespace {

using engine::Vec2;
using script::Args;
using script::Field;
using script::Function;
using script::Method;
using script::Object;
using script::Table;
using script::Value;

template <class T, class R, class... P>
script::Results Run(Object& self, Args args, R (*function)(T&, P...)) {
    return script::Signature<R, P...>::Call(args, [&](auto&&... values) -> R {
        return function(dynamic_cast<T&>(self), std::forward<decltype(values)>(values)...);
    });
}
// `ScriptMethod` and `ReadOnlyField` turn a function into a member for scripts. The function gets the object
// first, then the script's arguments.
template <auto function>
constexpr script::Member ScriptMethod = [](Object& self, Args args) { return Run(self, args, +function); };
template <auto function>
constexpr script::Member ReadOnlyField{ScriptMethod<function>.call, true};

Value PointOrNil(const std::optional<Vec2>& point) {
    return point ? Value(script::PointTable(*point)) : Value();
}

Kept<void(ViewBase&)> TellOpened(const Function& opened) {
    if (!opened) return nullptr;
    return [opened](ViewBase& hint) { opened(hint.Self(), false); };
}

}  // namespace

const script::Methods* MapScene::ScriptMethods() const {
    static const script::Methods methods{
        {// The map.
         {"m_nMapId", Field<&MapScene::m_nMapId>},
         {"m_tMapConfig", ReadOnlyField<[](MapScene& scene) { return scene.m_tMapConfig->source; }>},
         {"mapSize", ReadOnlyField<[](MapScene& scene) {
              return Table::New(
                  {{"width", scene.m_tMapConfig->width}, {"height", scene.m_tMapConfig->height}});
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
         {"m_curViewPort", ReadOnlyField<[](MapScene& scene) { return scene.camera->Current(); }>},
         {"SetCameraViewPort", ScriptMethod<[](MapScene& scene, const CameraViewPort& place, bool clamp) {
              scene.camera->SetCameraViewPort(place, clamp);
          }>},
         {"FixPos", ScriptMethod<[](MapScene& scene, Table place) {  // corrects the script's own table
              place.Set("pos", script::PointTable(scene.camera->FixPos(CameraViewPort::From(place)).pos));
              return place;
          }>},
         {"MoveCameraViewPort",
          ScriptMethod<[](MapScene& scene, const CameraViewPort& place, Kept<void()> done, bool animated) {
              scene.camera->MoveCameraViewPort(place, std::move(done), animated);
          }>},
         {"startAutoScroll", ScriptMethod<[](MapScene& scene, Vec2 way, double seconds) {
              CameraViewPort goal = scene.camera->Current();
              goal.pos += way;
              scene.camera->StartAutoScroll(goal, seconds);
          }>},
         {"startAutoScale", ScriptMethod<[](MapScene& scene, float more, double seconds) {
              CameraViewPort goal = scene.camera->Current();
              goal.scale += more;
              scene.camera->StartAutoScroll(goal, seconds);
          }>},
         {"startInertiaScroll", ScriptMethod<[](MapScene& scene) { scene.camera->startInertiaScroll(); }>},
         {"startBounceBackIfNeeded",
          ScriptMethod<[](MapScene& scene) { return scene.camera->startBounceBackIfNeeded(); }>},
         {"isOutOfBoundary",
          ScriptMethod<[](MapScene& scene, int edges, bool wantsFix, const Table& viewPort) {
              return scene.camera->IsEdgeOnScreen(edges, {.left = 4, .right = 8, .top = 1, .bottom = 2},
                                                  wantsFix, viewPort);
          }>},
         {"ShowCursor", Method<&MapScene::ShowCursor>},
         {"HideCursor", Method<&MapScene::HideCursor>},

         // Leading the player to the map's buildings.
         {"SetPlayerTarget", Method<&MapScene::SetPlayerTarget>},
         {"GetPlayerTarget", ScriptMethod<[](MapScene& scene) {
              return PointOrNil(scene.m_groundLayer->sprPlayer->m_playerTarget);
          }>},
         {"OpenBuildingHint", Method<&MapScene::OpenBuildingHint>},
         {"gotoBuilding", ScriptMethod<[](MapScene& scene, int64_t building, const Table& words) {
              std::vector<Value> filling;  // values for the placeholders of words[1], a source text
              for (int i = 2; i <= words.Length(); ++i) filling.push_back(words[i]);
              scene.gotoBuilding(building,
                                 words ? localization.TranslateWithValues(words.Text(1), filling) : "");
          }>},
         {"LeadTo", ScriptMethod<[](MapScene& scene, int64_t place) {
              scene.gotoBuilding(discovery::FirstPlaceToTake(scene.m_nMapId, place), "");
          }>},
         {"areaPosToId", Method<[](int x, int y) { return int64_t{x} << 16 | y; }>}},
        ViewBase::ScriptMethods()};
    return &methods;
}

const script::Methods* GroundLayer::ScriptMethods() const {
    static const script::Methods methods{
        {{"mapScene", ReadOnlyField<[](GroundLayer& ground) { return Value(ground.scene.Self()); }>},
         {"upGroundNode", ReadOnlyField<[](GroundLayer& ground) { return ground.scene.upGroundNode; }>},
         {"downGroundNode", ReadOnlyField<[](GroundLayer& ground) { return ground.scene.downGroundNode; }>},
         {"m_tTreasure", Field<&GroundLayer::m_tTreasure>},
         {"GetObstacleZOrder", ScriptMethod<[](GroundLayer& ground, const Table& thing, float line) {
              return DrawingOrder::Of(thing).At(ground.GetSize().height, line);
          }>},

         // Visible objects.
         {"m_tBuilding", ReadOnlyField<[](GroundLayer& ground) {
              Table shown = Table::New();
              for (const auto& [id, building] : ground.buildings_)
                  shown.Set(std::to_string(id), building->Self());
              return shown;
          }>},
         {"CheckBuildings", Method<&GroundLayer::CheckBuildings>},
         {"GetBuildingProperty", ScriptMethod<[](GroundLayer& ground, int64_t id) {
              const Table places = ground.scene.m_tMapConfig->source.Sub("build");
              return ground.GetBuildingProperty(id) ? places[std::to_string(id)] : Value();
          }>},
         {"OpenBuildingHint", ScriptMethod<[](GroundLayer& ground, int64_t id, const Function& opened) {
              return ground.OpenBuildingHint(id, TellOpened(opened));
          }>},

         // The player.
         {"sprPlayer", Field<&GroundLayer::sprPlayer>},
         {"playerMoving", ReadOnlyField<[](GroundLayer& ground) { return ground.sprPlayer->IsWalking(); }>},
         {"ResetPlayerPos", Method<&GroundLayer::ResetPlayerPos>},
         {"movePlayerTo", ScriptMethod<[](GroundLayer& ground, Vec2 place, Kept<void()> arrived,
                                          const std::string& cursor, const Value&, int64_t building) {
              ground.movePlayerTo(place, std::move(arrived), cursor.empty() ? nullptr : cursor.c_str(),
                                  building);
          }>},
         {"SetPlayerTarget", Method<&GroundLayer::SetPlayerTarget>},
         {"GetPlayerTarget",
          ScriptMethod<[](GroundLayer& ground) { return PointOrNil(ground.sprPlayer->m_playerTarget); }>}},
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
         {"OpenHint", ScriptMethod<[](Building& building, const Function& opened, bool noCamera) {
              building.OpenHint(TellOpened(opened), noCamera);
          }>},
         {"UpdateDisplay", Method<&Building::UpdateDisplay>},
         {"UpdateTitle", Method<&Building::UpdateTitle>},
         {"GetTitleIconPos",
          ScriptMethod<[](Building& building) { return script::PointTable(building.GetTitleIconPos()); }>},
         {"PlayOccupyEffect", Method<&Building::PlayOccupyEffect>}},
        Node::ScriptMethods()};
    return &methods;
}
