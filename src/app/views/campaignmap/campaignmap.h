// The country war's map, with panning and zooming: "campaignmap.campaignmap" (the armies' side bar or nil,
// an unused value, a table that stores the camera's position for the next visit).
#pragma once
#include "app/controls/mapcamera.h"
#include "app/controls/mapgoal.h"
#include "app/views/worldmap/ui/mappointer.h"
#include "packages/mvc/viewbase.h"
#include "record/names/warmap.h"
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

// Options for moving the camera to a place.
struct CameraMoveOptions {
    bool tap = false;  // taps the target's node
    bool animate = true;
    bool waits = false;  // waits for the node if it isn't shown yet, until the camera moves on
    // Gets the tapped node and the tooltip that it has opened, or null.
    Kept<void(UICampaignCity* node, const ViewPtr& opened)> arrived = nullptr;
};

class CampaignMap final : public ViewBase, public PointedMap {
  public:
    CampaignMap();
    ~CampaignMap() override;

    const WarMapConfig& Config() const { return *m_tMapConfig; }
    MapCamera& Camera() { return *mapView; }
    const base::Rect& VisibleArea() const { return curViewRect; }
    CityNodes& Nodes() { return *nodes; }
    WarClouds& Clouds() { return *clouds; }
    base::Vec2 ScreenPosition(base::Vec2 place) const { return nodeMap->ToWorld(place); }

    void FlyTo(const CameraViewPort& look, bool animate = true, std::function<void()> arrived = nullptr);
    // These functions move the camera without changing its scale.
    void MoveCamera(base::Vec2 place, bool animate = true);
    void MoveCameraToCity(int64_t city,
                          CameraMoveOptions visit = {});  // accepts cities of the war tutorial, too
    void MoveCameraToCitySub(int64_t plot, CameraMoveOptions visit = {});  // `plot`: id of a fief
    void MoveCameraToPathBreak(int64_t pathKey, CameraMoveOptions visit = {});

    UICampaignCity* GetCityView(int64_t city) const;  // null while its node isn't shown
    // Toggles a marching army's marker, or moves the camera to a standing army.
    void SelectArmy(int64_t army, int64_t team);
    void ShowIdleArmies(PtrsTo<record::wararmy> armies);  // of the player
    // Immediate updates. They also happen by themselves when records change.
    void onUpdateArmy();
    void onUpdateRaid();
    void onUpdatePathBreak();

    engine::NodePtr nodeMap, nodeBg, nodeUi, nodeTxt, nodeLine, nodeArmy, nodeCityUi, nodeCloud;
    std::weak_ptr<engine::Node> curOpenCity;  // the city with open options
    int64_t curOpenCityId = 0;

    std::optional<base::Vec2> PointerTarget() override;
    void GoToPointerTarget() override;
    void UpdateViewPort(const CameraViewPort& now);  // shows the contents of the visible part
    const script::Methods* ScriptMethods() const override;

  protected:
    void onCreate(CallArgs args) override;

  private:
    void AddLayers();
    void PlaceCamera();
    void CenterOnCapital();
    void Update(double elapsed);
    void SendVisibleArea();
    void ProcessQueue();
    void ArrangeLabels();
    void VisitPlace(const WarPlace* place, CameraMoveOptions visit);
    void FinishVisit(const WarPlace& place, const CameraMoveOptions& visit);
    std::optional<base::Vec2> CapitalPosition() const;
    // For scripts in the game data (mapscript.cpp)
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
    double sinceReport = 0, sinceWork = 0, sinceLabels = 0;
    MapGoal goal{*this};
};
