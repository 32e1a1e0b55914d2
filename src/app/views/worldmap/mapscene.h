// The explorable world map: "worldmap.mapscene".
#pragma once
#include "app/controls/app.h"
#include "app/controls/mapcamera.h"
#include "app/controls/screenturn.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/guide/guideview.h"
#include "app/views/worldmap/ui/mappointer.h"
#include "engine/skeleton.h"
#include "rules/world/mapmanager.h"

class CloudLayer;
class GroundLayer;
class TreasureSight;

class MapScene final : public ViewBase, public PointedMap, public TargetMap {
  public:
    ~MapScene() override;

    static constexpr float usualScale = 0.7f, lowestScale = 0.6f * usualScale,
                           highestScale = 1.5f * usualScale;

    int64_t m_nMapId = 0;
    std::shared_ptr<const WorldMapConfig> m_tMapConfig;
    std::shared_ptr<GroundLayer> m_groundLayer;
    engine::NodePtr upGroundNode, downGroundNode;  // above and below what stands on the ground

    MapCamera& Camera() { return *camera; }
    std::string SoundId() const;  // names the sounds of the map: music and hooves
    std::string Music() const override;

    // Marks a tapped point: "TapNor", "TapObj", or "TapErr" if it can't be reached.
    void ShowCursor(engine::Vec2 point, const std::string& animation, bool loop = false);
    void HideCursor();

    // For guides and tasks.
    void OpenBuildingHint(int64_t building);
    void gotoBuilding(int64_t building,
                      const std::string& refusal);  // source text of the message if there is no way
    void SetPlayerTarget(const script::Table& point) override;
    bool HasPlayerTarget() const override;

  protected:
    void onCreate(CallArgs args) override;
    const script::Methods* ScriptMethods() const override;

  private:
    void ReportMapEntered();
    void AddLayers();
    void AddBars();
    void PlaceCamera();
    void ShowMapName();
    GuidePlace PlaceOf(int64_t building);
    void OnCameraMoved(const CameraViewPort& viewPort);
    std::optional<engine::Vec2> PointerTarget() override;
    void GoToPointerTarget() override;

    engine::NodePtr m_nodeMap, nodeWarning;
    std::shared_ptr<CloudLayer> m_cloudLayer;
    std::unique_ptr<MapCamera> camera;
    std::unique_ptr<TreasureSight> treasures;
    std::shared_ptr<engine::Skeleton> m_cursor;
    std::optional<ScreenLock> openingLock_;
    bool initAnima = false;
};
