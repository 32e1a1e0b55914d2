// The camera of a large map: one finger pans, two zoom. The map follows beyond its edges against a growing resistance,
// glides on after a fling and springs back.
#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "app/controls/component/fingers.h"
#include "engine/node.h"

struct CameraViewPort {
    base::Vec2 pos;   // the map's point in the middle of the screen
    float scale = 1;  // of the map
    bool Equals(const CameraViewPort& other) const;
};

class MapViewUtil {
  public:
    using Changed = std::function<void(const std::optional<CameraViewPort>& former, const CameraViewPort& now)>;

    // Works until the map node is cleaned up; whoever holds it keeps it as long. Place the camera once before any touch.
    MapViewUtil(engine::Node& map, engine::Node& touched, base::Size mapSize, Changed changed, std::function<void()> clicked = nullptr);
    ~MapViewUtil();
    MapViewUtil(const MapViewUtil&) = delete;

    static float MAP_SCALE();  // at this scale a map unit is a pixel of the screen

    void SetCameraViewPort(const CameraViewPort& viewPort);
    CameraViewPort GetRealViewPort() const;                 // where the map node stands, perhaps beyond its edges
    const CameraViewPort& Current() const { return *current_; }  // the last one announced, within the edges
    CameraViewPort FixPos(CameraViewPort viewPort) const;   // the nearest one that shows only map
    // Touches wait until an animated move has ended.
    void MoveCameraViewPort(const CameraViewPort& viewPort, std::function<void()> done = nullptr, bool animated = true);
    void SetScaleLimits(float lowest, float highest) { lowest_ = lowest, highest_ = highest; }  // in MAP_SCALE

    bool m_bTouch = false;       // from the first finger to the last; false suppresses the click of this touch
    bool m_bTouchMoved = false;  // this touch has moved the map: a tap on something is none

  private:
    enum class Style { Glide, Spring, Move };
    struct Scroll {
        Style style;
        std::function<void()> done;
        std::shared_ptr<engine::Action> action;
    };
    void Update(double elapsed);
    void Apply();
    void Listen(engine::Node& touched);
    void Drag();
    void Release();
    bool Correction(const CameraViewPort& viewPort, base::Vec2& fix) const;
    void StartScroll(const CameraViewPort& target, std::optional<double> seconds, std::function<void()> done, Style style);
    bool SpringBack();
    void Glide();
    base::Vec2 NodePosition(const CameraViewPort& viewPort) const;

    engine::Node& map_;
    base::Size size_;
    Changed changed_;
    std::function<void()> clicked_;
    std::optional<CameraViewPort> current_, last_;
    CameraViewPort start_;  // when the fingers' start points were taken
    base::Vec2 velocity_;
    std::optional<Scroll> scroll_;
    Fingers fingers_;
    float lowest_ = 0.6f, highest_ = 1.5f;
    uint64_t timer_ = 0;
    std::shared_ptr<char> alive_ = std::make_shared<char>();
};
