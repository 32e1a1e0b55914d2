// The camera of a large map: one finger pans, two zoom. The map stretches beyond its limits against a growing resistance,
// glides on after a fling and springs back.
#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "app/controls/fingers.h"
#include "engine/node.h"

struct CameraViewPort {
    base::Vec2 pos;  // the map's point in the middle of the screen
    float scale = 1;  // of the map
    bool Equals(const CameraViewPort& other) const;
};

struct CameraOptions {
    float lowest = 1, highest = 1;  // scales at which fingers may leave the map
    float fastest = 800;  // of a fling, in points a second
    float follow = 1;  // the share of the way to the fingers that each frame covers
    bool level = false;  // the map moves sideways only
    std::function<void(const CameraViewPort& now)> changed = nullptr;  // hears of every placement
    std::function<void()> touched = nullptr, clicked = nullptr;
};

class MapCamera {
  public:
    // The area is what may be seen of the map. Works until the map node is cleaned up; whoever holds it keeps it as long.
    MapCamera(engine::Node& map, engine::Node& touched, engine::Rect area, CameraOptions options = {});
    ~MapCamera();
    MapCamera(const MapCamera&) = delete;

    CameraViewPort Current() const;  // where the map node stands, while it is stretched beyond the limits
    void SetCameraViewPort(CameraViewPort viewPort, bool clamp = false);
    bool Shows(engine::Vec2 place) const;
    bool IsAt(const CameraViewPort& goal) const;  // as near as the area allows
    CameraViewPort FixPos(CameraViewPort viewPort) const;  // the nearest one that shows only the area
    // Touches wait until an animated move has ended.
    void MoveCameraViewPort(const CameraViewPort& viewPort, std::function<void()> done = nullptr,
                            bool animated = true);
    // Softly to another scale; `ended` comes also when something else takes the camera over.
    void ScaleTo(float scale, std::function<void()> ended = nullptr);
    void ScaleTo(const CameraViewPort& goal,
                 std::function<void()> ended = nullptr);  // around its place, within the area
    void SetArea(engine::Rect area) { area_ = area; }

    bool m_bTouchMoved = false;  // this touch has moved the map: a tap on something is none
    bool TakeClick();  // by something on the map that answers this tap; false: something else does

  private:
    struct Move {
        CameraViewPort target;
        std::function<void()> done;
    };
    struct Scroll {
        engine::Vec2 start, delta;
        double elapsed = 0;
    };
    struct Zoom {
        float start, delta;
        std::function<void()> ended;
        double elapsed = 0;
        std::optional<engine::Vec2> place = {};
    };
    struct Glide {
        double seconds, elapsed = 0;
    };
    void Listen(engine::Node& touched);
    void Lifted(const engine::Touch& touch);
    void Update(double elapsed);
    void Stop();
    void StepMove();
    void StepDrag(double elapsed);
    void StepScroll(double elapsed);
    void StepGlide(double elapsed);
    void StepZoom(double elapsed);
    void Drag();
    void Release();
    bool SpringBack();
    engine::Vec2 NodePosition(const CameraViewPort& viewPort) const;
    // The way back into the area, in map points
    engine::Vec2 Correction(const CameraViewPort& viewPort) const;

    engine::Node& map_;
    engine::Rect area_;
    CameraOptions options_;
    engine::Size screen_;
    CameraViewPort last_, target_,
        start_;  // of the last frame, where the fingers want it, where they took it
    engine::Vec2 velocity_;
    std::optional<Move> move_;
    std::optional<Scroll> scroll_;
    std::optional<Zoom> zoom_;
    std::optional<Glide> glide_;
    Fingers fingers_;
    bool isTouched_ = false, isFollowed_ = false;  // by the camera, since the first finger came
    bool clickTaken_ = false;
    uint64_t timer_ = 0;
    std::shared_ptr<char> alive_ = std::make_shared<char>();
};
