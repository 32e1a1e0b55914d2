// The camera of a large map: one finger pans, two zoom. Most maps stretch beyond their limits against a growing resistance,
// glide on after a fling and spring back.
#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "app/controls/fingers.h"
#include "engine/action.h"
#include "engine/node.h"

struct CameraViewPort {
    base::Vec2 pos;  // the map's point in the middle of the screen
    float scale = 1;  // of the map
    bool Equals(const CameraViewPort& other) const;
    static CameraViewPort From(const script::Value& table);  // as data texts have it
    operator script::Value() const;
};

// How a map answers the fingers, each in its own way.
enum class MapKind {
    City,  // never leaves the screen's edge, and stops with the finger
    World,  // comes after the finger softly
    War,  // sticks to the finger and glides far
    Battle  // moves sideways only
};

struct CameraOptions {
    MapKind kind;
    float lowest = 0,
          highest = 1;  // scales at which fingers may leave the map, which always covers the screen
    std::function<void(const CameraViewPort& now)> changed = nullptr;  // hears of every placement
    std::function<void()> touched = nullptr, clicked = nullptr;
};

struct MapEdges {  // as data texts name them, in one number
    int left, right, top = 0, bottom = 0;
};

class MapCamera {
  public:
    // The area is what may be seen of the map. Works until the map node is cleaned up; whoever holds it keeps it as long.
    MapCamera(engine::Node& map, engine::Node& touched, engine::Rect area, CameraOptions options = {});
    ~MapCamera();
    MapCamera(const MapCamera&) = delete;

    CameraViewPort Current() const;  // where the map node stands, while it is stretched beyond the limits
    // Where a zoom or a spring brings it. Whoever moves the view meanwhile keeps this scale.
    CameraViewPort Settled() const { return motion_ && !motion_->isFlight ? motion_->goal : Current(); }
    bool IsFlying() const { return motion_ && motion_->isFlight; }
    void SetCameraViewPort(CameraViewPort viewPort, bool clamp = false);
    bool Shows(engine::Vec2 place) const;
    // The way back into the area, in map points
    engine::Vec2 Correction(const CameraViewPort& viewPort) const;
    // For data texts: whether one of these edges lies inside the screen, and if they want the way back, that of their own view port
    // in map points, or that of the map's node.
    script::Results IsOutside(int edges, const MapEdges& names, bool wantsFix,
                              const script::Table& viewPort) const;
    bool IsAt(const CameraViewPort& goal) const;  // as near as the area allows
    CameraViewPort FixPos(CameraViewPort viewPort) const;  // the nearest one that shows only the area
    // Until an animated move has ended the map takes no touches, and neither the hand nor news lead the player elsewhere. `done` comes
    // also when something else takes the camera over: what waits for the player at the place belongs to the map's goal (mapgoal.h).
    void MoveCameraViewPort(const CameraViewPort& viewPort, std::function<void()> done = nullptr,
                            bool animated = true);
    // Also beyond the area, and without `seconds` in its own time. A finger ends it, unless it is a flight.
    void StartAutoScroll(const CameraViewPort& goal, std::optional<double> seconds = {},
                         std::function<void()> done = nullptr, bool isFlight = false);
    void startInertiaScroll();  // goes on as the fingers threw it
    bool startBounceBackIfNeeded();
    // Softly to another scale within the area; `ended` comes also when something else takes the camera over.
    void ZoomTo(const CameraViewPort& goal, std::function<void()> ended);
    void SetArea(engine::Rect area) { area_ = area; }

    void Update(double elapsed);  // comes with each frame

    int FingerCount() const { return isTouched_ ? fingers_.Count() : 0; }
    bool m_bTouchMoved =
        false;  // this touch has moved the map, or stopped its flight: a tap on something is none
    bool TakeClick();  // by something on the map that answers this tap; false: something else does

  private:
    struct Motion {
        CameraViewPort goal;
        double seconds = 0;
        engine::Rate way = nullptr, zoom = nullptr;  // without them a tenth of what is left in each frame
        std::function<void()> done = nullptr;
        bool isFlight = false;
        double elapsed = 0;
    };
    struct Glide {
        double seconds, elapsed = 0;
    };
    void Listen(engine::Node& touched);
    void Lifted(const engine::Touch& touch);
    void Start(std::optional<Motion> motion);
    void Stop() { Start({}); }
    Motion WayTo(const CameraViewPort& goal, std::optional<double> seconds = {}) const;
    void StepMotion(double elapsed);
    void StepDrag(double elapsed);
    void StepGlide(double elapsed);
    double GlideShare() const;  // of the fingers' speed that is left
    double GlideSpeed() const;  // on the screen, in a second
    void MeasureSpeed(double elapsed);
    void Drag();
    float Allowed(float scale) const;  // the nearest at which the map covers the screen
    float Stretched(float scale) const;  // what a pinch makes of it beyond the limits
    engine::Vec2 NodePosition(const CameraViewPort& viewPort) const;

    engine::Node& map_;
    engine::Rect area_;
    CameraOptions options_;
    engine::Size screen_;
    CameraViewPort last_, target_,
        start_;  // where it was placed, where the fingers want it, where they took it
    engine::Vec2 velocity_;
    CameraViewPort measured_;  // when the speed was taken last
    double sinceMeasured_ = 0;
    std::optional<Motion> motion_;
    std::optional<Glide> glide_;
    Fingers fingers_;
    bool isTouched_ = false, isFollowed_ = false;  // by the camera, since the first finger came
    bool rests_ = false;  // a finger beside which another has tapped: it taps nothing when it leaves
    int newest_ = 0;  // of the fingers
    bool clickTaken_ = false;
    uint64_t timer_ = 0;
    std::shared_ptr<char> alive_ = std::make_shared<char>();
};
