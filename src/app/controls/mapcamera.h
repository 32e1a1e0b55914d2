// The camera of a large map: one finger pans, two zoom. Most maps stretch beyond their limits against a
// growing resistance, glide on after a fling and spring back.
#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "app/controls/fingers.h"
#include "engine/action.h"
#include "engine/node.h"

struct CameraViewPort {
    base::Vec2 pos;  // the map's point in the middle of the screen
    float scale = 1;  // the map's scale
    bool Equals(const CameraViewPort& other) const;
    static CameraViewPort From(const script::Value& table);  // converts the form that scripts use
    operator script::Value() const;
};

// How a map reacts to fingers.
enum class MapKind {
    City,  // can't be dragged beyond its edges, and stops with the finger
    World,  // follows the finger smoothly
    War,  // sticks to the finger and glides far
    Battle  // moves sideways only
};

struct CameraOptions {
    MapKind kind;
    // Limits of the scale when no finger is down. The map always fills the screen, whatever they are.
    float lowest = 0, highest = 1;
    std::function<void(const CameraViewPort& now)> changed = nullptr;  // called after each move or zoom
    std::function<void()> touched = nullptr, clicked = nullptr;
};

struct MapEdges {  // the bits by which scripts name a map's edges
    int left, right, top = 0, bottom = 0;
};

class MapCamera {
  public:
    // `area` is the part of the map that may be seen. The camera works until the map node is cleaned up, and
    // its owner must keep it that long.
    MapCamera(engine::Node& map, engine::Node& touched, engine::Rect area, CameraOptions options = {});
    ~MapCamera();
    MapCamera(const MapCamera&) = delete;

    CameraViewPort Current() const;  // the map node's current place, even if it is dragged beyond the limits
    // The view after the current zoom or spring back has ended. Code that moves the view meanwhile should
    // keep this scale.
    CameraViewPort ViewAfterMotion() const {
        return motion_ && !motion_->isFlight ? motion_->goal : Current();
    }
    bool IsFlying() const { return motion_ && motion_->isFlight; }
    void SetCameraViewPort(CameraViewPort viewPort, bool clamp = false);
    bool Shows(engine::Vec2 place) const;
    // How far `viewPort` must be moved to show nothing beyond the area, in map points.
    engine::Vec2 ShiftIntoArea(const CameraViewPort& viewPort) const;
    // For scripts: whether one of these edges is inside the screen. With `wantsFix`, also returns the
    // movement that brings the edges outside. It is for `viewPort`, in map points. Without a `viewPort`, it
    // is for the map's node.
    script::Results IsEdgeOnScreen(int edges, const MapEdges& names, bool wantsFix,
                                   const script::Table& viewPort) const;
    // Whether the camera is at the goal, or as near to it as the area allows.
    bool IsAt(const CameraViewPort& goal) const;
    CameraViewPort FixPos(CameraViewPort viewPort) const;  // the nearest view that shows only the area
    // Moves the camera to a view. During an animated move, the map takes no touches, and neither the guide's
    // hand nor news lead the player elsewhere. `done` is also called when something else takes over the
    // camera. Actions that need the player to arrive belong to the map's goal (mapgoal.h).
    void MoveCameraViewPort(const CameraViewPort& viewPort, Kept<void()> done = nullptr,
                            bool animated = true);
    // Moves the camera to `goal`, which may be beyond the area. Without `seconds`, the map chooses the
    // duration. A finger stops the movement, unless it is a flight.
    void StartAutoScroll(const CameraViewPort& goal, std::optional<double> seconds = {},
                         std::function<void()> done = nullptr, bool isFlight = false);
    void startInertiaScroll();  // lets the map glide on after a fling
    bool startBounceBackIfNeeded();
    // Changes the scale smoothly, within the area. `ended` is also called when something else takes over the
    // camera.
    void ZoomTo(const CameraViewPort& goal, std::function<void()> ended);
    void SetArea(engine::Rect area) { area_ = area; }

    void Update(double elapsed);  // called in every frame

    int FingerCount() const { return isTouched_ ? fingers_.Count() : 0; }
    bool m_bTouchMoved = false;  // this touch has moved the map or stopped it, so it isn't a tap on something
    bool ClaimTap();  // called by something on the map that handles this tap; false if another one does

  private:
    struct Motion {
        CameraViewPort goal;
        double seconds = 0;
        engine::Rate way = nullptr, zoom = nullptr;  // null: each frame covers a tenth of the remaining way
        std::function<void()> done = nullptr;
        bool isFlight = false;
        double elapsed = 0;
    };
    struct Glide {
        double seconds, elapsed = 0;
    };
    void Listen(engine::Node& touched);
    void OnFingerUp(const engine::Touch& touch);
    void StartMotion(std::optional<Motion> motion);
    void Stop() { StartMotion({}); }
    Motion PlanMotion(const CameraViewPort& goal, std::optional<double> seconds = {}) const;
    void StepMotion(double elapsed);
    void StepDrag(double elapsed);
    void StepGlide(double elapsed);
    double RemainingGlideShare() const;  // share of the fingers' speed that is left
    double GlideSpeed() const;  // units on the screen per second
    void MeasureSpeed(double elapsed);
    void Drag();
    float AllowedScale(float scale) const;  // the nearest scale at which the map covers the screen
    float StretchedScale(
        float scale) const;  // the scale that a pinch reaches, with resistance beyond the limits
    engine::Vec2 NodePosition(const CameraViewPort& viewPort) const;

    engine::Node& map_;
    engine::Rect area_;
    CameraOptions options_;
    engine::Size screen_;
    CameraViewPort last_, target_, start_;  // last placement, goal of the fingers, view when they came down
    engine::Vec2 velocity_;
    CameraViewPort measured_;  // the view when the speed was last measured
    double sinceMeasured_ = 0;
    std::optional<Motion> motion_;
    std::optional<Glide> glide_;
    Fingers fingers_;
    // `isFollowed_`: the camera has followed the fingers since the last one came down.
    bool isTouched_ = false, isFollowed_ = false;
    bool rests_ = false;  // a finger rests while another one taps; lifting the resting one isn't a tap
    int newest_ = 0;  // id of the last finger that came down
    bool isTapClaimed_ = false;
    uint64_t timer_ = 0;
    std::shared_ptr<char> alive_ = std::make_shared<char>();
};
