// The map of the home city and its camera. Nodes on the map keep their position there, but scale less than
// the ground, so that labels stay readable from afar.
#pragma once
#include "app/controls/mapcamera.h"
#include "app/controls/screenturn.h"
#include "engine/node.h"

class CityMap final : public engine::Node {
  public:
    CityMap();

    static constexpr engine::Size size{3690, 2694};
    float LowestScale() const;

    // Layers above the ground, from bottom to top.
    engine::Node& BuildingLayer() { return *layers_[0]; }
    engine::Node& MarkerLayer() { return *layers_[1]; }

    // Keeps the node at a point of the map until the node is cleaned up. If its parent is pinned, too,
    // `point` is the offset from the parent. With `growingSize` the node scales with the ground, otherwise
    // with its layer.
    void Pin(engine::Node& node, engine::Vec2 point, float growingSize = 0);

    // These functions move the camera. Animated movements block touches and popups until they end.
    void SetScaleTo(engine::Vec2 point, float scale);
    void ScaleTo(engine::Vec2 point, float scale, std::function<void()> done = nullptr);
    float MapScale() const { return ground_->Scale(); }
    bool IsAt(engine::Vec2 point) const;  // whether the camera is there, or as near as the map's edges allow
    double DistanceTo(engine::Vec2 point) const;  // distance that the ground has to move to show the point
    void UpdateLayers();
    bool WasDragged() const { return camera_->m_bTouchMoved; }  // whether the current touch has moved the map

    void Visit(engine::Renderer& renderer) override;

  private:
    struct PinnedNode {
        std::weak_ptr<engine::Node> node;
        std::weak_ptr<void> life;
        engine::Vec2 point;
        float growingSize;
    };
    void BuildGround();
    engine::NodePtr AddScenery(const char* skeleton);
    void PlacePinned(const PinnedNode& pin) const;
    engine::Vec2 GroundPositionFor(engine::Vec2 point, float scale) const;

    engine::NodePtr ground_, overlay_, layers_[2], surface_, clouds_;
    std::unique_ptr<MapCamera> camera_;
    std::optional<ScreenLock> flight_;
    std::vector<PinnedNode> pins_;
    engine::Vec2 position_;
    float scale_ = 0;
};
