#include "app/controls/mapcamera.h"

#include "app/controls/listening.h"
#include "app/controls/screenturn.h"
#include "engine/engine.h"
#include "script/points.h"

using namespace engine;

namespace {

struct DragBehavior {
    double tick;  // seconds between measurements of the speed; each is averaged with the previous speed
    bool trails;  // moves half of the way to the fingers in each tick; otherwise it sticks to them
    float above, below;  // how far a pinch can exceed the highest and the lowest scale, as shares of them
    float fastest;       // highest speed of a fling on each axis; 0: no fling
    float push;          // a fling starts with this multiple of the fingers' speed
    int fade;            // the fling's speed decreases with this power of the remaining time
};
constexpr DragBehavior dragBehaviors[] = {{.tick = 1},  // by MapKind
                                          {1 / 60.0, true, 1 / 5.f, 1 / 3.f, 1200, 1, 4},
                                          {0.03, false, 1 / 3.f, 1 / 6.f, 800, 2, 3},
                                          {0.01, true, 0, 0, 800, 1, 4}};
const DragBehavior& DragBehaviorOf(MapKind kind) { return dragBehaviors[static_cast<int>(kind)]; }

constexpr float deceleration = 800, tapDistance = 10;
// A touch with two fingers isn't a tap if their distance changes by more than this share. Smaller changes are
// ignored, because a resting thumb trembles.
constexpr float tapSpread = 0.02f;
constexpr float stoppedSpeed = 100;  // if the map glides faster than this, a touch only stops it
constexpr double outsideClock = 45000 / 800.0, springSeconds = 1;

Size Screen() { return TheEngine().VisibleSize(); }
Vec2 Middle() { return {Screen().width / 2, Screen().height / 2}; }

// The share of a way that is covered after `elapsed` seconds, if each tick covers half of what remains.
float ShareCovered(double elapsed, double tick) {
    return static_cast<float>(1 - std::pow(0.5, elapsed / tick));
}

// How far a pinch stretches the scale beyond its limit. The result grows more and more slowly with `excess`,
// up to half of `room`.
float DampExcess(float excess, float room) {
    excess = std::min(excess, room);
    return room > 0 ? excess - excess * excess / (2 * room) : 0;
}

}  // namespace

bool CameraViewPort::Equals(const CameraViewPort& other) const {
    constexpr float same = 1e-6f;
    return std::abs(scale - other.scale) < same && std::abs(pos.x - other.pos.x) < same &&
           std::abs(pos.y - other.pos.y) < same;
}
CameraViewPort CameraViewPort::From(const script::Value& table) {
    return {script::ReadPoint(table.AsTable().Sub("pos")),
            static_cast<float>(table.AsTable().Number("scale", 1))};
}
CameraViewPort::operator script::Value() const {
    return script::Table::New({{"pos", script::PointTable(pos)}, {"scale", scale}});
}

MapCamera::MapCamera(Node& map, Node& touched, Rect area, CameraOptions options)
    : map_(map), area_(area), options_(std::move(options)) {
    timer_ = TheEngine().scheduler.Every(0, [this](double elapsed) { Update(elapsed); });
    map.OnCleanup([this, alive = std::weak_ptr(alive_)] {
        if (alive.expired()) return;
        TheEngine().scheduler.Cancel(std::exchange(timer_, 0));
        alive_.reset();  // touches on another node no longer move the map
    });
    Listen(touched);
}

MapCamera::~MapCamera() { TheEngine().scheduler.Cancel(timer_); }

// ---- placing

CameraViewPort MapCamera::Current() const {
    const float scale = map_.Scale();
    return {(Middle() - map_.Position()) / scale, scale};
}

// The position of the map's node for a view. It is rounded to whole units, so that the map's pictures aren't
// drawn between pixels.
Vec2 MapCamera::NodePosition(const CameraViewPort& v) const {
    const Vec2 node = Middle() - v.pos * v.scale;
    return {std::floor(node.x + 0.5f),
            (options_.kind == MapKind::Battle) ? map_.Position().y : std::floor(node.y + 0.5f)};
}

void MapCamera::SetCameraViewPort(CameraViewPort v, bool clamp) {
    if (clamp) v = FixPos(v);
    const Vec2 node = NodePosition(v);
    map_.SetScale(v.scale);
    map_.SetPosition(node);
    last_ = Current();
    screen_ = Screen();
    if (options_.changed) options_.changed(last_);
}

bool MapCamera::Shows(Vec2 place) const {
    const CameraViewPort view = ViewAfterMotion();
    const Vec2 off = (place - view.pos) * view.scale;
    return std::abs(off.x) < Screen().width / 2 && std::abs(off.y) < Screen().height / 2;
}

bool MapCamera::IsAt(const CameraViewPort& goal) const {
    const CameraViewPort now = Current(), there = FixPos(goal);
    return std::abs(now.scale / there.scale - 1) < 0.01f && (now.pos - there.pos).Length() * now.scale < 1;
}

CameraViewPort MapCamera::FixPos(CameraViewPort v) const {
    v.pos += ShiftIntoArea(v);
    return v;
}

Vec2 MapCamera::ShiftIntoArea(const CameraViewPort& v) const {
    const Vec2 node = NodePosition(v);
    auto axis = [&](float at, float from, float extent, float screen) {
        const float left = at + from * v.scale, right = left + extent * v.scale;
        if (left > 0) return -left;
        // A gap of less than one unit doesn't count.
        return right <= screen - 1 ? std::min(screen - right, -left) : 0.f;
    };
    return Vec2{axis(node.x, area_.x, area_.width, Screen().width),
                (options_.kind == MapKind::Battle) ? 0
                                                   : axis(node.y, area_.y, area_.height, Screen().height)} *
           (-1 / v.scale);
}

script::Results MapCamera::IsEdgeOnScreen(int edges, const MapEdges& names, bool wantsFix,
                                          const script::Table& viewPort) const {
    const CameraViewPort place = viewPort ? CameraViewPort::From(viewPort) : Current();
    Vec2 fix = ShiftIntoArea(place);
    if (!(edges & (fix.x > 0 ? names.left : names.right))) fix.x = 0;
    if (!(edges & (fix.y > 0 ? names.bottom : names.top))) fix.y = 0;
    const bool isOut = fix != Vec2();
    if (!wantsFix) return isOut;
    return {isOut, script::PointTable(viewPort ? fix : fix * -place.scale)};
}

float MapCamera::AllowedScale(float scale) const {
    const float across = Screen().width / area_.width,
                up = options_.kind == MapKind::Battle ? 0 : Screen().height / area_.height;
    return std::min(std::max({scale, options_.lowest, across, up}), options_.highest);
}

void MapCamera::StartMotion(std::optional<Motion> motion) {
    glide_.reset();
    const auto former = std::exchange(motion_, std::move(motion));
    IsFlying() ? HoldScreen(map_) : ReleaseScreen(map_);
    if (former && former->done) former->done();  // the previous movement has ended
}

MapCamera::Motion MapCamera::PlanMotion(const CameraViewPort& goal, std::optional<double> seconds) const {
    if (options_.kind == MapKind::War) {  // slows down evenly
        const double distance = NodePosition(goal).Distance(map_.Position());
        const Rate rate = Ease(Curve::Quartic, Direction::Out);
        return {goal, seconds.value_or(std::sqrt(2 * distance / deceleration)), rate, rate};
    }
    if (!seconds) return {goal};
    return {goal, *seconds, Ease(Curve::Quintic, Direction::Out), Ease(Curve::Quadratic, Direction::InOut)};
}

void MapCamera::StartAutoScroll(const CameraViewPort& goal, std::optional<double> seconds,
                                std::function<void()> done, bool isFlight) {
    Motion motion = PlanMotion(goal, seconds);
    motion.done = std::move(done);
    motion.isFlight = isFlight;
    if (isFlight) isTouched_ = false;
    StartMotion(std::move(motion));
}

void MapCamera::MoveCameraViewPort(const CameraViewPort& viewPort, Kept<void()> done, bool animated) {
    if (animated) return StartAutoScroll(FixPos(viewPort), {}, std::move(done), true);
    Stop();
    SetCameraViewPort(viewPort, true);
    if (done) done();
}

void MapCamera::ZoomTo(const CameraViewPort& goal, std::function<void()> ended) {
    const Rate rate = Ease(Curve::Quadratic, Direction::InOut);
    StartMotion(Motion{FixPos(goal), springSeconds, rate, rate, std::move(ended)});
}

// ---- each frame

void MapCamera::Update(double elapsed) {
    if (screen_.width > 0 && !(screen_ == Screen()))  // a window was resized
        SetCameraViewPort({last_.pos, AllowedScale(last_.scale)}, true);
    last_ = Current();
    if (IsFlying()) return StepMotion(elapsed);
    if (isTouched_) return StepDrag(elapsed);
    if (motion_)
        StepMotion(elapsed);
    else if (glide_)
        StepGlide(elapsed);
}

// Moves the map towards the goal for one frame. The step starts at the map's current place, because code that
// follows the player may have moved the map meanwhile.
void MapCamera::StepMotion(double elapsed) {
    const bool isBattle = options_.kind == MapKind::Battle;
    const float approach = isBattle ? ShareCovered(elapsed, DragBehaviorOf(options_.kind).tick) : 0.1f,
                near = isBattle ? 1 : 10;
    const CameraViewPort now = Current(), goal = motion_->goal;
    const double seconds = motion_->seconds, before = motion_->elapsed, after = before + elapsed;
    const bool isTimed = motion_->way != nullptr;
    const bool isThere = isTimed ? after >= seconds
                                 : NodePosition(goal).Distance(map_.Position()) < near &&
                                       std::abs(goal.scale - now.scale) < 0.01f;
    const auto share = [&](const Rate& rate) {
        if (!isTimed) return approach;
        const double gone = rate(before / seconds);
        return static_cast<float>((rate(after / seconds) - gone) / (1 - gone));
    };
    motion_->elapsed = after;
    if (!isThere)
        return SetCameraViewPort({now.pos + (goal.pos - now.pos) * share(motion_->way),
                                  now.scale + (goal.scale - now.scale) * share(motion_->zoom)});
    auto done = std::move(motion_->done);
    motion_.reset();
    ReleaseScreen(map_);
    SetCameraViewPort(goal);
    if (done) done();
}

void MapCamera::StepDrag(double elapsed) {
    isFollowed_ = true;
    const DragBehavior& behavior = DragBehaviorOf(options_.kind);
    const CameraViewPort now = Current();
    const float share = behavior.trails ? ShareCovered(elapsed, behavior.tick) : 1;
    if (!now.Equals(target_))
        SetCameraViewPort(
            {now.pos + (target_.pos - now.pos) * share, now.scale + (target_.scale - now.scale) * share});
    MeasureSpeed(elapsed);
}

void MapCamera::MeasureSpeed(double elapsed) {
    const double tick = DragBehaviorOf(options_.kind).tick;
    sinceMeasured_ += elapsed;
    if (sinceMeasured_ < tick * 0.99) return;
    const CameraViewPort now = Current();
    const Vec2 speed = (measured_.pos - now.pos) / static_cast<float>(sinceMeasured_);
    velocity_ =
        now.Equals(measured_) ? Vec2() : velocity_ + (speed - velocity_) * ShareCovered(sinceMeasured_, tick);
    measured_ = now;
    sinceMeasured_ = 0;
}

double MapCamera::RemainingGlideShare() const {
    const DragBehavior& behavior = DragBehaviorOf(options_.kind);
    return behavior.push * std::pow(std::max(0.0, 1 - glide_->elapsed / glide_->seconds), behavior.fade);
}

// On the war's map, a glide keeps its speed in map units, on other maps that on the screen.
double MapCamera::GlideSpeed() const {
    return glide_ ? velocity_.Length() * RemainingGlideShare() *
                        (options_.kind == MapKind::War ? Current().scale : 1)
                  : 0;
}

// Continues a glide for one frame. Beyond an edge, the glide ends almost at once.
void MapCamera::StepGlide(double elapsed) {
    const CameraViewPort now = Current();
    glide_->elapsed += ShiftIntoArea(now) == Vec2() ? elapsed : elapsed * (1 + outsideClock);
    if (glide_->elapsed >= glide_->seconds) {
        glide_.reset();
        startBounceBackIfNeeded();
        return;
    }
    const double unit = options_.kind == MapKind::War ? 1 : now.scale,
                 way = RemainingGlideShare() * elapsed / unit;
    SetCameraViewPort({now.pos - velocity_ * static_cast<float>(way), now.scale});
}

// ---- fingers

void MapCamera::Listen(Node& touched) {
    auto alive = std::weak_ptr(alive_);
    auto lifted = [this, alive](const Touch& touch) {
        if (!alive.expired()) OnFingerUp(touch);
    };
    touched.ListenTouch({[this, alive](const Touch& touch) {
                             if (alive.expired() || IsFlying()) return false;
                             const bool stopsIt = GlideSpeed() > stoppedSpeed;
                             Stop();
                             if (!isTouched_ || std::exchange(rests_, false)) {
                                 m_bTouchMoved = stopsIt;
                                 velocity_ = {};
                                 measured_ = Current();
                                 sinceMeasured_ = 0;
                             }
                             isTouched_ = true;
                             isFollowed_ = false;
                             fingers_.Down(touch);
                             newest_ = touch.id;
                             start_ = target_ = Current();
                             if (options_.touched) options_.touched();
                             return true;
                         },
                         [this, alive](const Touch& touch) {
                             if (alive.expired()) return;
                             fingers_.Move(touch);
                             Drag();
                         },
                         [lifted](const Touch& touch) {
                             lifted(touch);
                             return false;
                         },
                         lifted, false, true, TouchListener::DragPolicy::Moves});
    touched.OnExit([this, alive] {
        if (alive.expired()) return;
        fingers_.Clear();
        m_bTouchMoved = false;
        if (std::exchange(isTouched_, false)) startBounceBackIfNeeded();
    });
}

bool MapCamera::ClaimTap() {
    if (std::exchange(isTapClaimed_, true)) return false;
    CallLater([this, alive = std::weak_ptr(alive_)] {
        if (!alive.expired()) isTapClaimed_ = false;
    });
    return true;
}

void MapCamera::OnFingerUp(const Touch& touch) {
    fingers_.Up(touch);
    const bool clicks = !touch.isLost && !m_bTouchMoved && !isTapClaimed_ && options_.clicked;
    if (isTouched_) {  // otherwise a flight has taken over the map
        // Moves the map to the fingers now, if no frame has run since they moved.
        if (!isFollowed_ || !DragBehaviorOf(options_.kind).trails) SetCameraViewPort(target_);
        start_ = Current();
        if (fingers_.Count() == 0) {
            isTouched_ = false;
            if (!startBounceBackIfNeeded()) startInertiaScroll();
        }
    }
    // Whether another finger rests on the map. When two thumbs tap in turn, the older touch ends first, and
    // this is false.
    const bool rests = fingers_.Count() > 0 && touch.id == newest_;
    if (clicks) options_.clicked();
    // Sets these values only after all handlers of this touch have run, because the handlers read them.
    CallLater([this, rests, alive = std::weak_ptr(alive_)] {
        if (alive.expired() || (isTouched_ && m_bTouchMoved)) return;
        m_bTouchMoved = rests_ = rests;
    });
}

void MapCamera::Drag() {
    const bool pinches = fingers_.Count() > 1, isBattle = options_.kind == MapKind::Battle;
    if (pinches && !isBattle) target_.scale = StretchedScale(start_.scale * fingers_.PinchFactor());
    Vec2 shift = fingers_.Movement();
    if (isBattle) shift.y = 0;
    if (std::abs(shift.x) > tapDistance || std::abs(shift.y) > tapDistance ||
        std::abs(fingers_.PinchFactor() - 1) > tapSpread) {
        m_bTouchMoved = true;
        rests_ = false;
    }

    if (options_.kind == MapKind::City) {  // the same points of the map stay under the fingers
        target_.pos = fingers_.CenterAfterPinch(start_.pos, start_.scale, target_.scale, Middle());
        target_ = FixPos(target_);
        return;
    }
    target_.pos = start_.pos - shift / target_.scale;
    const Vec2 fix = ShiftIntoArea(target_);
    auto resist = [&](float way, float factor, float screen) {
        return way * factor * std::min(1.f, std::abs(way) * target_.scale / screen);
    };
    target_.pos += {resist(fix.x, pinches ? 0.75f : 0.9f, Screen().width),
                    resist(fix.y, pinches ? 0.6f : 0.9f, Screen().height)};
}

float MapCamera::StretchedScale(float scale) const {
    if (options_.kind == MapKind::City) return AllowedScale(scale);
    const DragBehavior& behavior = DragBehaviorOf(options_.kind);
    const float lowest = options_.lowest, highest = options_.highest;
    if (scale > highest) return highest + DampExcess(scale - highest, highest * behavior.above);
    return scale < lowest ? lowest - DampExcess(lowest - scale, lowest * behavior.below) : scale;
}

void MapCamera::startInertiaScroll() {
    const float speed = velocity_.Length(), fastest = DragBehaviorOf(options_.kind).fastest;
    velocity_ = {std::clamp(velocity_.x, -fastest, fastest), std::clamp(velocity_.y, -fastest, fastest)};
    if (speed <= 0.1f || fastest == 0) return;
    // On a battlefield, a faster fling also lasts longer.
    glide_ = Glide{(options_.kind == MapKind::Battle ? speed : velocity_.Length()) / deceleration};
}

bool MapCamera::startBounceBackIfNeeded() {
    const CameraViewPort now = Current();
    CameraViewPort wanted{now.pos, AllowedScale(now.scale)};
    const Vec2 fix = ShiftIntoArea(wanted);
    if (fix == Vec2() && wanted.scale == now.scale) return false;
    wanted.pos += fix;
    StartMotion(
        PlanMotion(wanted, options_.kind == MapKind::War ? std::nullopt : std::optional(springSeconds)));
    return true;
}
