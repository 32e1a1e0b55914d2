// The country war's map, which pans and zooms: "campaignmap.campaignmap" (the armies' side bar or nothing, a
// callback for touched cities, and a table in which the camera's place outlives the view).
#pragma once
#include "app/controls/mapcamera.h"
#include "app/controls/mapgoal.h"
#include "app/views/worldmap/ui/mappointer.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"
#include "rules/war/warmapconfig.h"

class ArmyLayer;
class BarrierShow;
class CityNodes;
class RaidLines;
class UICampaignCity;
class WarClouds;
class WarGround;
struct WarPlace;

// What the camera does at its goal.
struct MapVisit {
    bool tap = false;  // its node, on arrival
    bool animate = true;
    bool waits = false;  // for the node, when it isn't shown yet; until the camera leaves it
    // With the tapped node and the tooltip that it opened, if any.
    std::function<void(UICampaignCity* node, const ViewPtr& opened)> arrived = nullptr;
};

class CampaignMap final : public ViewBase, public PointedMap {
  public:
    CampaignMap();
    ~CampaignMap() override;

    const WarMapConfig& Config() const { return *m_tMapConfig; }
    MapCamera& Camera() { return *mapView; }
    const base::Rect& Shown() const { return curViewRect; }  // the part of the map in view
    CityNodes& Nodes() { return *nodes; }
    WarClouds& Clouds() { return *clouds; }
    base::Vec2 OnScreen(base::Vec2 place) const { return nodeMap->ToWorld(place); }

    void FlyTo(const CameraViewPort& look, bool animate = true, std::function<void()> arrived = nullptr);
    // These keep the scale.
    void MoveCamera(base::Vec2 place, bool animate = true);
    void MoveCameraToCity(int64_t city, MapVisit visit = {});  // a lesson's city too
    void MoveCameraToCitySub(int64_t plot, MapVisit visit = {});
    void MoveCameraToPathBreak(int64_t pathKey, MapVisit visit = {});

    UICampaignCity* GetCityView(int64_t city) const;  // null while its node isn't shown
    void SelectArmy(int64_t army, int64_t team);  // opens its marker, or closes it, or looks where it stands
    void ShowIdleArmies(RecordList armies);  // "wararmy" records of the player
    // What follows the records anyway, at once.
    void onUpdateArmy();
    void onUpdateRaid();
    void onUpdatePathBreak();

    engine::NodePtr nodeMap, nodeBg, nodeUi, nodeTxt, nodeLine, nodeArmy, nodeCityUi, nodeCloud;
    std::weak_ptr<engine::Node> curOpenCity;  // whose option view shows
    int64_t curOpenCityId = 0;

    std::optional<base::Vec2> PointerTarget() override;
    void GoToPointerTarget() override;
    void UpdateViewPort(const CameraViewPort& now);  // shows what lies there
    const script::Methods* ScriptMethods() const override;

  protected:
    void onCreate(CallArgs args) override;

  private:
    void AddLayers();
    void PlaceCamera();
    void ComeHome();
    void Update(double elapsed);
    void TellServer();
    void Work();
    void SettleLetters();
    void VisitPlace(const WarPlace* place, MapVisit visit);
    void Arrive(const WarPlace& place, const MapVisit& visit);
    std::optional<base::Vec2> Home() const;  // the capital of the player's country
    // For data texts (mapscript.cpp)
    script::Table CameraTable();
    script::Value ShownCities();
    script::Value OpenCity() { return curOpenCity.lock(); }

    std::shared_ptr<const WarMapConfig> m_tMapConfig;
    std::unique_ptr<WarGround> ground;
    std::unique_ptr<WarClouds> clouds;
    std::unique_ptr<CityNodes> nodes;
    std::unique_ptr<ArmyLayer> armies;
    std::unique_ptr<RaidLines> raids;
    std::unique_ptr<BarrierShow> barriers;
    std::unique_ptr<MapCamera> mapView;
    script::Table mapInfo;
    base::Rect curViewRect;
    bool isRectDirty = false, isOpening = true, wasFar = false, knowsHome = false;
    double sinceReport = 0, sinceWork = 0, sinceLetters = 0;
    MapGoal goal{*this};
};
