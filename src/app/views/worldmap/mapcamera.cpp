#include "app/views/worldmap/mapcamera.h"

#include "engine/action.h"
#include "engine/engine.h"

using namespace engine;

namespace {

constexpr float stretchTop = 1.8f * MapCamera::MAP_SCALE, stretchBottom = 0.4f * MapCamera::MAP_SCALE;
constexpr float fastest = 1200, deceleration = 800;
constexpr double outsideClock = 45000 / 800.0, springSeconds = 1;
constexpr float follow = 0.5f, approach = 0.1f;  // the share of the way that each frame covers

Size Screen() { return TheEngine().VisibleSize(); }
Vec2 Middle() { return {Screen().width / 2, Screen().height / 2}; }
Vec2 Rounded(Vec2 point) { return {std::floor(point.x + 0.5f), std::floor(point.y + 0.5f)}; }

CameraViewPort Between(const CameraViewPort& from, const CameraViewPort& to, float share) {
    return {from.pos + (to.pos - from.pos) * share, from.scale + (to.scale - from.scale) * share};
}

// The part beyond a limit follows less and less, and at most half of the room.
float Bend(float excess, float room) {
    excess = std::min(excess, room);
    return excess - excess * excess / (2 * room);
}

}  // namespace

MapCamera::MapCamera(Node& map, Size mapSize, std::function<void(const CameraViewPort&)> changed)
    : map_(map), size_(mapSize), changed_(std::move(changed)) {}

// Whole units: the map's pictures aren't drawn between pixels.
Vec2 MapCamera::NodePosition(const CameraViewPort& v) const { return Rounded(Middle() - v.pos * v.scale); }

void MapCamera::SetCameraViewPort(CameraViewPort v, bool clamp) {
    if (clamp) v = FixPos(v);
    const Vec2 node = NodePosition(v);
    map_.SetScale(v.scale);
    map_.SetPosition(node);
    current_ = {(Middle() - node) / v.scale, v.scale};
    screen_ = Screen();
    changed_(current_);
}

bool MapCamera::Shows(Vec2 place) const {
    const Vec2 off = place - current_.pos;
    return std::abs(off.x) * current_.scale < screen_.width / 2 && std::abs(off.y) * current_.scale < screen_.height / 2;
}

CameraViewPort MapCamera::FixPos(CameraViewPort v) const {
    const Vec2 node = Middle() - v.pos * v.scale;
    const Vec2 fixed = Rounded({std::min(std::max(node.x, Screen().width - size_.width * v.scale), 0.f),
                                std::min(std::max(node.y, Screen().height - size_.height * v.scale), 0.f)});
    v.pos = (Middle() - fixed) / v.scale;
    return v;
}

Vec2 MapCamera::Correction(const CameraViewPort& v) const {
    const Vec2 node = NodePosition(v);
    auto axis = [](float at, float extent, float screen) {
        if (at > 0) return -at;
        return at + extent < screen ? screen - (at + extent) : 0.f;
    };
    return Vec2{axis(node.x, size_.width * v.scale, Screen().width),
                axis(node.y, size_.height * v.scale, Screen().height)} *
           (-1 / v.scale);
}

void MapCamera::Stop() {
    scroll_.reset();
    glide_.reset();
    if (auto ended = zoom_ ? std::move(zoom_->ended) : nullptr; zoom_.reset(), ended) ended();
}

void MapCamera::MoveCameraViewPort(const CameraViewPort& viewPort, std::function<void()> done, bool animate) {
    Stop();
    if (animate) {
        auto superseded = move_ ? std::move(move_->done) : nullptr;
        move_ = Move{FixPos(viewPort), std::move(done)};
        if (superseded) superseded();  // whoever waits for a flight waits no longer
    } else {
        SetCameraViewPort(viewPort, true);
        if (done) done();
    }
}

void MapCamera::ScaleTo(float scale, std::function<void()> ended) {
    zoom_ = Zoom{current_.scale, scale - current_.scale, std::move(ended)};
}

// ---- each frame

void MapCamera::Update(double elapsed) {
    if (!(screen_ == Screen())) SetCameraViewPort(current_, true);  // a window was resized
    if (move_) return StepMove();
    if (isTouched_) return StepDrag(elapsed);
    if (scroll_)
        StepScroll(elapsed);
    else if (glide_)
        StepGlide(elapsed);
    if (zoom_) StepZoom(elapsed);
}

void MapCamera::StepMove() {
    const CameraViewPort next = Between(current_, move_->target, approach);
    const Vec2 step = next.pos - current_.pos;
    const bool isThere =
        std::abs(step.x) < 1 && std::abs(step.y) < 1 && std::abs(next.scale - current_.scale) < 0.001f;
    SetCameraViewPort(isThere ? move_->target : next, false);
    if (!isThere) return;
    auto done = std::move(move_->done);
    move_.reset();
    if (done) done();
}

void MapCamera::StepDrag(double elapsed) {
    isFollowed_ = true;
    if (current_.Equals(target_)) {
        velocity_ = {};
        return;
    }
    const CameraViewPort next = Between(current_, target_, follow);
    velocity_ = (current_.pos - next.pos) * static_cast<float>(0.5 / elapsed) + velocity_ * 0.5f;
    SetCameraViewPort(next, false);
}

void MapCamera::StepScroll(double elapsed) {
    scroll_->elapsed += elapsed;
    const double share = std::min(1.0, scroll_->elapsed / springSeconds);
    const Vec2 pos =
        scroll_->start + scroll_->delta * static_cast<float>(Ease(Curve::Quintic, Direction::Out)(share));
    if (share >= 1) scroll_.reset();
    SetCameraViewPort({pos, current_.scale}, false);
}

void MapCamera::StepZoom(double elapsed) {
    zoom_->elapsed += elapsed;
    const double share = std::min(1.0, zoom_->elapsed / springSeconds);
    const float scale =
        zoom_->start + zoom_->delta * static_cast<float>(Ease(Curve::Quadratic, Direction::InOut)(share));
    SetCameraViewPort({current_.pos, scale}, false);
    if (share < 1) return;
    auto ended = std::move(zoom_->ended);
    zoom_.reset();
    if (ended) ended();
}

void MapCamera::StepGlide(double elapsed) {
    glide_->elapsed += Correction(current_) == Vec2() ? elapsed : elapsed * (1 + outsideClock);
    const double share = glide_->elapsed / glide_->seconds;
    if (share >= 1) {
        glide_.reset();
        SpringBack();
        return;
    }
    const auto left = static_cast<float>(1 - Ease(Curve::Quartic, Direction::Out)(share));
    SetCameraViewPort(
        {current_.pos - velocity_ * (left * static_cast<float>(elapsed) / current_.scale), current_.scale},
        false);
}

// ---- fingers

void MapCamera::Listen(Node& touched, std::function<void()> onTouch) {
    auto lifted = [this](const Touch& touch) {
        fingers_.Up(touch);
        start_ = current_;
        if (fingers_.Count() == 0) Release();
    };
    touched.ListenTouch({[this, onTouch = std::move(onTouch)](const Touch& touch) {
                             if (move_) return false;
                             Stop();
                             isTouched_ = true;
                             isFollowed_ = false;
                             fingers_.Down(touch);
                             start_ = target_ = current_;
                             onTouch();
                             return true;
                         },
                         [this](const Touch& touch) {
                             fingers_.Move(touch);
                             Drag();
                         },
                         [lifted](const Touch& touch) {
                             lifted(touch);
                             return false;
                         },
                         lifted, false, true, TouchListener::Beneath::Moves});
    touched.OnExit([this] {
        fingers_.Clear();
        isTouched_ = false;
    });
}

void MapCamera::Drag() {
    target_ = start_;
    const bool pinches = fingers_.Count() > 1;
    if (pinches) {
        const float scale = start_.scale * fingers_.Spread();
        target_.scale = scale > highest  ? highest + Bend(scale - highest, stretchTop - highest)
                        : scale < lowest ? lowest - Bend(lowest - scale, lowest - stretchBottom)
                                         : scale;
    }
    target_.pos = fingers_.Hold(start_.pos, start_.scale, target_.scale, Middle());
    const Vec2 fix = Correction(target_);
    auto resist = [&](float way, float factor, float screen) {
        return way * factor * std::min(1.f, std::abs(way) * target_.scale / screen);
    };
    target_.pos += {resist(fix.x, pinches ? 0.75f : 0.9f, Screen().width),
                    resist(fix.y, pinches ? 0.6f : 0.9f, Screen().height)};
}

void MapCamera::Release() {
    isTouched_ = false;
    if (!isFollowed_) SetCameraViewPort(target_, false);  // a turn of the wheel is over before the next frame
    if (SpringBack()) return;
    velocity_ = {std::clamp(velocity_.x, -fastest, fastest), std::clamp(velocity_.y, -fastest, fastest)};
    if (velocity_.Length() > 0.1f) glide_ = Glide{velocity_.Length() / deceleration};
}

bool MapCamera::SpringBack() {
    const float covers = std::max({Screen().width / size_.width, Screen().height / size_.height, lowest});
    const CameraViewPort wanted{current_.pos, std::min(std::max(current_.scale, covers), highest)};
    if (wanted.scale != current_.scale) ScaleTo(wanted.scale);
    const Vec2 fix = Correction(wanted);
    if (fix != Vec2()) scroll_ = Scroll{current_.pos, fix};
    return zoom_ || scroll_;
}
