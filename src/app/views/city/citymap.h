// The map of the home city under its camera. What stands on it keeps to its point of the map, but grows and
// shrinks more slowly than the ground, so that labels stay readable from afar.
#pragma once
#include "app/controls/mapcamera.h"
#include "app/controls/screenturn.h"
#include "engine/node.h"

class CityMap final : public engine::Node {
  public:
    CityMap();

    static constexpr engine::Size size{3690, 2694};
    float LowestScale() const;

    // Layers over the ground, from below. The overlay stays on the screen, under everything that is built.
    engine::Node& Art() { return *layers_[0]; }
    engine::Node& Marks() { return *layers_[1]; }
    engine::Node& Options() { return *layers_[2]; }

    // Keeps the node at a point of the map, or at this distance from a parent that is pinned itself. With a
    // size it grows with the ground, else with its layer. Until the node is cleaned up.
    void Pin(engine::Node& node, engine::Vec2 point, float growingSize = 0);

    // The camera. An animated move takes the screen.
    void SetScaleTo(engine::Vec2 point, float scale);
    void ScaleTo(engine::Vec2 point, float scale, std::function<void()> done = nullptr);
    float MapScale() const { return ground_->Scale(); }
    bool IsAt(engine::Vec2 point) const;  // as near as the map's edges allow
    double WayTo(engine::Vec2 point) const;  // that the ground moves until the map is there
    void Follow();  // lets everything on the map move along with it
    bool WasDragged() const { return camera_->m_bTouchMoved; }  // this touch has moved the map: no tap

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
    void Place(const PinnedNode& pin) const;
    engine::Vec2 Target(engine::Vec2 point, float scale) const;

    engine::NodePtr ground_, overlay_, layers_[3], surface_, clouds_;
    std::unique_ptr<MapCamera> camera_;
    std::optional<TakenScreen> flight_;
    std::vector<PinnedNode> pins_;
    engine::Vec2 position_;
    float scale_ = 0;
};
