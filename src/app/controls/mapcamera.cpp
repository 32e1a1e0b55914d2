#include "app/controls/mapcamera.h"

#include "app/controls/listening.h"
#include "engine/action.h"
#include "engine/engine.h"

using namespace engine;

namespace {

constexpr float deceleration = 800, tapDistance = 10;
constexpr double outsideClock = 45000 / 800.0, springSeconds = 1;
constexpr float approach = 0.1f;  // the share of an animated way that each frame covers

Size Screen() { return TheEngine().VisibleSize(); }
Vec2 Middle() { return {Screen().width / 2, Screen().height / 2}; }

CameraViewPort Between(const CameraViewPort& from, const CameraViewPort& to, float share) {
    return {from.pos + (to.pos - from.pos) * share, from.scale + (to.scale - from.scale) * share};
}

// The part beyond a limit follows less and less, and at most half of the room.
float Bend(float excess, float room) {
    excess = std::min(excess, room);
    return excess - excess * excess / (2 * room);
}

}  // namespace

bool CameraViewPort::Equals(const CameraViewPort& other) const {
    constexpr float same = 1e-6f;
    return std::abs(scale - other.scale) < same && std::abs(pos.x - other.pos.x) < same &&
           std::abs(pos.y - other.pos.y) < same;
}

MapCamera::MapCamera(Node& map, Node& touched, Rect area, CameraOptions options)
    : map_(map), area_(area), options_(std::move(options)) {
    timer_ = TheEngine().scheduler.Every(0, [this](double elapsed) { Update(elapsed); });
    map.OnCleanup([this, alive = std::weak_ptr(alive_)] {
        if (!alive.expired()) TheEngine().scheduler.Cancel(std::exchange(timer_, 0));
    });
    Listen(touched);
}

MapCamera::~MapCamera() { TheEngine().scheduler.Cancel(timer_); }

// ---- placing

CameraViewPort MapCamera::Current() const {
    const float scale = map_.Scale();
    return {(Middle() - map_.Position()) / scale, scale};
}

// Whole points: the map's pictures aren't drawn between pixels.
Vec2 MapCamera::NodePosition(const CameraViewPort& v) const {
    const Vec2 node = Middle() - v.pos * v.scale;
    return {std::floor(node.x + 0.5f), options_.level ? map_.Position().y : std::floor(node.y + 0.5f)};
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
    const CameraViewPort now = Current();
    const Vec2 off = (place - now.pos) * now.scale;
    return std::abs(off.x) < Screen().width / 2 && std::abs(off.y) < Screen().height / 2;
}

bool MapCamera::IsAt(const CameraViewPort& goal) const {
    const CameraViewPort now = Current(), there = FixPos(goal);
    return std::abs(now.scale / there.scale - 1) < 0.01f && (now.pos - there.pos).Length() * now.scale < 1;
}

CameraViewPort MapCamera::FixPos(CameraViewPort v) const {
    v.pos += Correction(v);
    return v;
}

Vec2 MapCamera::Correction(const CameraViewPort& v) const {
    const Vec2 node = NodePosition(v);
    auto axis = [&](float at, float from, float extent, float screen) {
        const float left = at + from * v.scale, right = left + extent * v.scale;
        if (left > 0) return -left;
        return right <= screen - 1 ? std::min(screen - right, -left) : 0.f;  // a part of a point is none
    };
    return Vec2{axis(node.x, area_.x, area_.width, Screen().width),
                options_.level ? 0 : axis(node.y, area_.y, area_.height, Screen().height)} *
           (-1 / v.scale);
}

void MapCamera::Stop() {
    scroll_.reset();
    glide_.reset();
    if (auto ended = zoom_ ? std::move(zoom_->ended) : nullptr; zoom_.reset(), ended) ended();
}

void MapCamera::MoveCameraViewPort(const CameraViewPort& viewPort, std::function<void()> done,
                                   bool animated) {
    Stop();
    if (animated) {
        auto superseded = move_ ? std::move(move_->done) : nullptr;
        move_ = Move{FixPos(viewPort), std::move(done)};
        if (superseded) superseded();  // whoever waits for a flight waits no longer
    } else {
        SetCameraViewPort(viewPort, true);
        if (done) done();
    }
}

void MapCamera::ScaleTo(float scale, std::function<void()> ended) {
    const float now = map_.Scale();
    zoom_ = Zoom{now, scale - now, std::move(ended)};
}
void MapCamera::ScaleTo(const CameraViewPort& goal, std::function<void()> ended) {
    ScaleTo(goal.scale, std::move(ended));
    zoom_->place = goal.pos;
}

// ---- each frame

void MapCamera::Update(double elapsed) {
    if (screen_.width > 0 && !(screen_ == Screen())) SetCameraViewPort(last_, true);  // a window was resized
    last_ = Current();
    if (move_) return StepMove();
    if (isTouched_) return StepDrag(elapsed);
    if (scroll_)
        StepScroll(elapsed);
    else if (glide_)
        StepGlide(elapsed);
    if (zoom_) StepZoom(elapsed);
}

void MapCamera::StepMove() {
    const CameraViewPort now = Current(), next = Between(now, move_->target, approach);
    const Vec2 step = (next.pos - now.pos) * now.scale;
    const bool isThere =
        std::abs(step.x) < 1 && std::abs(step.y) < 1 && std::abs(next.scale - now.scale) < 0.001f;
    SetCameraViewPort(isThere ? move_->target : next);
    if (!isThere) return;
    auto done = std::move(move_->done);
    move_.reset();
    if (done) done();
}

void MapCamera::StepDrag(double elapsed) {
    isFollowed_ = true;
    const CameraViewPort now = Current();
    if (now.Equals(target_)) {
        velocity_ = {};
        return;
    }
    const CameraViewPort next = Between(now, target_, options_.follow);
    velocity_ = (now.pos - next.pos) * static_cast<float>(0.5 / elapsed) + velocity_ * 0.5f;
    SetCameraViewPort(next);
}

void MapCamera::StepScroll(double elapsed) {
    scroll_->elapsed += elapsed;
    const double share = std::min(1.0, scroll_->elapsed / springSeconds);
    const Vec2 pos =
        scroll_->start + scroll_->delta * static_cast<float>(Ease(Curve::Quintic, Direction::Out)(share));
    if (share >= 1) scroll_.reset();
    SetCameraViewPort({pos, map_.Scale()});
}

void MapCamera::StepZoom(double elapsed) {
    zoom_->elapsed += elapsed;
    const double share = std::min(1.0, zoom_->elapsed / springSeconds);
    const float scale =
        zoom_->start + zoom_->delta * static_cast<float>(Ease(Curve::Quadratic, Direction::InOut)(share));
    SetCameraViewPort({zoom_->place.value_or(Current().pos), scale}, zoom_->place.has_value());
    if (share < 1) return;
    auto ended = std::move(zoom_->ended);
    zoom_.reset();
    if (ended) ended();
}

void MapCamera::StepGlide(double elapsed) {
    const CameraViewPort now = Current();
    glide_->elapsed += Correction(now) == Vec2() ? elapsed : elapsed * (1 + outsideClock);
    const double share = glide_->elapsed / glide_->seconds;
    if (share >= 1) {
        glide_.reset();
        SpringBack();
        return;
    }
    const auto left = static_cast<float>(1 - Ease(Curve::Quartic, Direction::Out)(share));
    SetCameraViewPort({now.pos - velocity_ * (left * static_cast<float>(elapsed) / now.scale), now.scale});
}

// ---- fingers

void MapCamera::Listen(Node& touched) {
    auto alive = std::weak_ptr(alive_);
    auto lifted = [this, alive](const Touch& touch) {
        if (!alive.expired()) Lifted(touch);
    };
    touched.ListenTouch({[this, alive](const Touch& touch) {
                             if (alive.expired() || move_) return false;
                             Stop();
                             if (!isTouched_) {
                                 m_bTouchMoved = false;
                                 velocity_ = {};
                             }
                             isTouched_ = true;
                             isFollowed_ = false;
                             fingers_.Down(touch);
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
                         lifted, false, true, TouchListener::Beneath::Moves});
    touched.OnExit([this, alive] {
        if (alive.expired()) return;
        fingers_.Clear();
        isTouched_ = m_bTouchMoved = false;
    });
}

bool MapCamera::TakeClick() {
    if (std::exchange(clickTaken_, true)) return false;
    CallLater([this, alive = std::weak_ptr(alive_)] {
        if (!alive.expired()) clickTaken_ = false;
    });
    return true;
}

void MapCamera::Lifted(const Touch& touch) {
    fingers_.Up(touch);
    start_ = Current();
    const bool clicks = !m_bTouchMoved && !clickTaken_ && options_.clicked;
    if (fingers_.Count() == 0) Release();
    if (clicks) options_.clicked();
    CallLater([this, alive = std::weak_ptr(alive_)] {  // whoever is asked about this touch comes first
        if (!alive.expired() && !isTouched_) m_bTouchMoved = false;
    });
}

void MapCamera::Drag() {
    target_ = start_;
    const bool pinches = fingers_.Count() > 1;
    if (pinches) {
        const float scale = start_.scale * fingers_.Spread(), lowest = options_.lowest,
                    highest = options_.highest;
        target_.scale = scale > highest  ? highest + Bend(scale - highest, highest / 5)
                        : scale < lowest ? lowest - Bend(lowest - scale, lowest / 3)
                                         : scale;
    }
    target_.pos = fingers_.Hold(start_.pos, start_.scale, target_.scale, Middle());
    if (options_.level) target_.pos.y = start_.pos.y;
    const Vec2 fix = Correction(target_);
    auto resist = [&](float way, float factor, float screen) {
        return way * factor * std::min(1.f, std::abs(way) * target_.scale / screen);
    };
    target_.pos += {resist(fix.x, pinches ? 0.75f : 0.9f, Screen().width),
                    resist(fix.y, pinches ? 0.6f : 0.9f, Screen().height)};
    const Vec2 moved = target_.pos - start_.pos;
    if (std::abs(moved.x) > tapDistance || std::abs(moved.y) > tapDistance || target_.scale != start_.scale)
        m_bTouchMoved = true;
}

void MapCamera::Release() {
    isTouched_ = false;
    if (!isFollowed_) SetCameraViewPort(target_);  // a turn of the wheel is over before the next frame
    if (SpringBack()) return;
    const float fastest = options_.fastest;
    velocity_ = {std::clamp(velocity_.x, -fastest, fastest), std::clamp(velocity_.y, -fastest, fastest)};
    if (velocity_.Length() > 0.1f) glide_ = Glide{velocity_.Length() / deceleration};
}

bool MapCamera::SpringBack() {
    const CameraViewPort now = Current();
    const float covers = std::max(
        {Screen().width / area_.width, options_.level ? 0 : Screen().height / area_.height, options_.lowest});
    const CameraViewPort wanted{now.pos, std::min(std::max(now.scale, covers), options_.highest)};
    if (wanted.scale != now.scale) ScaleTo(wanted.scale);
    const Vec2 fix = Correction(wanted);
    if (fix != Vec2()) scroll_ = Scroll{now.pos, fix};
    return zoom_ || scroll_;
}
