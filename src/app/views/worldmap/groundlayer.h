// What stands on the ground: buildings, trees and rocks, treasure boxes and the player's marker. Objects are
// created and removed with the areas that the camera shows.
#pragma once
#include <deque>
#include <map>
#include <unordered_map>

#include "app/controls/arearange.h"
#include "app/controls/mapgoal.h"
#include "app/models/worldmap/pathfinder.h"

class BaseObstacle;
class Building;
class MapScene;
class PlayerNode;
class Treasure;
class ViewBase;

class GroundLayer final : public engine::Node {
  public:
    explicit GroundLayer(MapScene& scene);
    ~GroundLayer() override;
    void createPlayer();
    void registerTouch();

    static AreaRange AreasAround(const CameraViewPort& viewPort, engine::Size screen);
    void ShowAreas(const AreaRange& range);
    void CheckBuildings(const CameraViewPort& viewPort);  // hides the buildings outside of the screen

    // Moves the marker to the target, around obstacles. `arrived` runs only if it gets there.
    void movePlayerTo(engine::Vec2 target, Kept<void()> arrived = nullptr, const char* cursor = nullptr,
                      int64_t building = 0);
    void ResetPlayerPos();  // call after the server has moved the player
    MapGoal goal{*this};  // the stages that lead the player to the tapped target

    bool OpenBuildingHint(int64_t id, Kept<void(ViewBase&)> opened = nullptr);
    Building* FindBuilding(int64_t id) const;  // null if the building isn't near the screen
    const BuildEntry* GetBuildingProperty(int64_t id) const;
    void SetPlayerTarget(std::optional<engine::Vec2> point);

    MapScene& scene;
    PathFinder pathfinder;
    std::shared_ptr<PlayerNode> sprPlayer;
    std::map<std::string, std::shared_ptr<Treasure>> m_tTreasure;

    const script::Methods* ScriptMethods() const override;

  private:
    struct ShownObject {  // an object that one or more shown areas contain
        int areas = 0;
        std::shared_ptr<BaseObstacle> obstacle;
        std::shared_ptr<Building> building;
    };
    struct March {
        PathFinder::Path path;
        std::function<void()> arrived;
    };
    void UpdateArea(int x, int y, bool visible);
    void ShowObject(ShownObject& thing, const ObstacleEntry& entry);
    void HideObject(ShownObject& thing);
    void WalkLeg(PathFinder::Leg from, std::optional<bool> follow);

    AreaRange shown_;
    std::unordered_map<std::string, ShownObject> things_;  // by area and position in its list
    std::deque<std::shared_ptr<BaseObstacle>> baseObstacleQueue_;  // free for reuse
    std::unordered_map<int64_t, Building*> buildings_;
    std::shared_ptr<March> march_;
    engine::NodePtr skeletonTarget_;
};
