#include "app/controls/component/mapviewutil.h"

#include "app/controls/component/listening.h"
#include "engine/action.h"
#include "engine/engine.h"

using namespace engine;

namespace {

constexpr double tick = 0.03;
constexpr float deceleration = 800, fastest = 800, tapDistance = 10;
constexpr int scrollTag = 77003;

Size Screen() { return TheEngine().VisibleSize(); }
Vec2 Center() { return {Screen().width / 2, Screen().height / 2}; }

// The part beyond an edge follows less and less.
float Resist(float fix, float factor, float scale, float extent) { return fix * factor * std::min(1.f, std::abs(fix) * scale / extent); }

}  // namespace

bool CameraViewPort::Equals(const CameraViewPort& other) const {
    constexpr float same = 1e-6f;
    return std::abs(scale - other.scale) < same && std::abs(pos.x - other.pos.x) < same && std::abs(pos.y - other.pos.y) < same;
}

float MapViewUtil::MAP_SCALE() { return designSize.height / TheEngine().ScreenPixels().height; }

MapViewUtil::MapViewUtil(Node& map, Node& touched, Size mapSize, Changed changed, std::function<void()> clicked)
    : map_(map), size_(mapSize), changed_(std::move(changed)), clicked_(std::move(clicked)) {
    timer_ = TheEngine().scheduler.Every(tick, [this](double elapsed) { Update(elapsed); });
    auto stop = [this, alive = std::weak_ptr<char>(alive_)] {
        if (!alive.expired()) TheEngine().scheduler.Cancel(std::exchange(timer_, 0));
    };
    map.OnCleanup(stop);
    Listen(touched);
}

MapViewUtil::~MapViewUtil() { TheEngine().scheduler.Cancel(timer_); }

// ---- placing

Vec2 MapViewUtil::NodePosition(const CameraViewPort& v) const {
    Vec2 center = Center();
    return {std::floor(center.x - v.pos.x * v.scale + 0.5f), std::floor(center.y - v.pos.y * v.scale + 0.5f)};
}

void MapViewUtil::SetCameraViewPort(const CameraViewPort& viewPort) {
    map_.SetScale(viewPort.scale);
    map_.SetPosition(NodePosition(viewPort));
    if (!current_) Apply();
}

CameraViewPort MapViewUtil::GetRealViewPort() const {
    float scale = map_.Scale();
    return {(Center() - map_.Position()) / scale, scale};
}

CameraViewPort MapViewUtil::FixPos(CameraViewPort v) const {
    Vec2 center = Center();
    auto fix = [&](float middle, float pos, float screen, float map) {
        float node = std::floor(std::min(std::max(middle - pos * v.scale, screen - map * v.scale), 0.f) + 0.5f);
        return (middle - node) / v.scale;
    };
    v.pos = {fix(center.x, v.pos.x, Screen().width, size_.width), fix(center.y, v.pos.y, Screen().height, size_.height)};
    return v;
}

void MapViewUtil::Apply() {
    CameraViewPort now = FixPos(GetRealViewPort());
    std::optional<CameraViewPort> former = current_;
    current_ = now;
    if ((!former || !former->Equals(now)) && changed_) changed_(former, now);
}

// The way back into the edges, in map units. False when the view port lies within them.
bool MapViewUtil::Correction(const CameraViewPort& v, Vec2& fix) const {
    Vec2 node = NodePosition(v);
    fix = {};
    auto axis = [&](float at, float extent, float screen) {
        if (at > 0) return -at;
        return at + extent < screen ? screen - (at + extent) : 0.f;
    };
    Vec2 shift{axis(node.x, size_.width * v.scale, Screen().width), axis(node.y, size_.height * v.scale, Screen().height)};
    fix = shift * (-1 / v.scale);
    return shift.x != 0 || shift.y != 0;
}

// ---- the tick

void MapViewUtil::Update(double elapsed) {
    CameraViewPort real = GetRealViewPort();
    Apply();
    if (last_) {
        if (real.Equals(*last_))
            velocity_ = {};
        else
            velocity_ = velocity_ * 0.5f + (last_->pos - real.pos) * static_cast<float>(0.5 / elapsed);
    }
    last_ = real;
    if (!scroll_) return;
    if (m_bTouch) {
        map_.StopAction(scrollTag);
        scroll_.reset();
    } else if (!map_.IsActing(scrollTag)) {
        auto done = std::move(scroll_->done);
        scroll_.reset();
        SpringBack();
        if (done) done();
    } else if (Vec2 fix; scroll_->style == Style::Glide && Correction(real, fix)) {
        static_cast<Speed&>(*scroll_->action).SetSpeed(50);
    }
}

void MapViewUtil::StartScroll(const CameraViewPort& target, std::optional<double> seconds, std::function<void()> done, Style style) {
    Vec2 position = NodePosition(target);
    float distance = position.Distance(map_.Position());
    if (!seconds) {
        bool there = distance < 1e-6f && std::abs(target.scale - map_.Scale()) < 1e-6f;
        seconds = there ? 0.01 : std::max(0.2, std::sqrt(2.0 * distance / deceleration));
    }
    map_.StopAction(scrollTag);
    auto action = std::make_shared<Speed>(
        Parallel({Eased(MoveTo(*seconds, position), Ease(Curve::Quartic, Direction::Out)),
                  Eased(ScaleTo(*seconds, target.scale), Ease(Curve::Quartic, Direction::Out))}), 1);
    scroll_ = Scroll{style, std::move(done), action};
    map_.Run(action, scrollTag);
}

void MapViewUtil::Glide() {
    Vec2 v{std::clamp(velocity_.x, -fastest, fastest), std::clamp(velocity_.y, -fastest, fastest)};
    if (v.Length() <= 0.1f) return;
    float seconds = v.Length() / deceleration;
    StartScroll({current_->pos - v * (seconds / 2), map_.Scale()}, seconds, nullptr, Style::Glide);
}

bool MapViewUtil::SpringBack() {
    CameraViewPort real = GetRealViewPort(), fixed = real;
    float unit = MAP_SCALE(), covers = std::max(Screen().width / size_.width, Screen().height / size_.height);
    fixed.scale = std::min(std::max({real.scale, covers, lowest_ * unit}), highest_ * unit);
    Vec2 fix;
    bool out = Correction(fixed, fix);
    fixed.pos += fix;
    if (out || fixed.scale != real.scale) StartScroll(fixed, std::nullopt, nullptr, Style::Spring);
    return scroll_.has_value();
}

void MapViewUtil::MoveCameraViewPort(const CameraViewPort& wanted, std::function<void()> done, bool animated) {
    CameraViewPort target = FixPos(wanted);
    if (!animated) {
        SetCameraViewPort(target);
        if (done) done();
        return;
    }
    auto superseded = scroll_ ? std::move(scroll_->done) : nullptr;
    StartScroll(target, std::nullopt, std::move(done), Style::Move);
    if (superseded) superseded();
}

// ---- fingers

void MapViewUtil::Listen(Node& touched) {
    auto restart = [this] { start_ = GetRealViewPort(); };
    auto lifted = [this, restart](const Touch& touch) {
        fingers_.Up(touch);
        restart();
        bool click = m_bTouch && !m_bTouchMoved && clicked_;
        if (fingers_.Count() == 0) Release();
        if (click) clicked_();
        CallLater([this, alive = std::weak_ptr<char>(alive_)] {
            if (!alive.expired() && !m_bTouch) m_bTouchMoved = false;
        });
    };
    auto alive = std::weak_ptr<char>(alive_);
    touched.ListenTouch({[=, this](const Touch& touch) {
                             if (alive.expired() || (scroll_ && scroll_->style == Style::Move)) return false;
                             map_.StopAction(scrollTag);
                             scroll_.reset();
                             if (fingers_.Count() == 0) m_bTouchMoved = false;
                             m_bTouch = true;
                             fingers_.Down(touch);
                             restart();
                             return true;
                         },
                         [=, this](const Touch& touch) {
                             if (alive.expired()) return;
                             fingers_.Move(touch);
                             Drag();
                         },
                         [=](const Touch& touch) {
                             if (!alive.expired()) lifted(touch);
                             return false;
                         },
                         [=](const Touch& touch) {
                             if (!alive.expired()) lifted(touch);
                         },
                         false, true, TouchListener::Beneath::Moves});
    touched.OnExit([=, this] {
        if (alive.expired()) return;
        fingers_.Clear();
        m_bTouch = m_bTouchMoved = false;
    });
}

void MapViewUtil::Drag() {
    CameraViewPort next = start_;
    bool pinches = fingers_.Count() > 1;
    if (pinches) {
        // Beyond its limits the scale follows less and less.
        float unit = MAP_SCALE(), scale = start_.scale * fingers_.Spread();
        auto bend = [](float excess, float room) { return excess = std::min(excess, room), excess - excess * excess / (2 * room); };
        if (scale > highest_ * unit) scale = highest_ * unit + bend(scale - highest_ * unit, 0.5f * unit);
        if (scale < lowest_ * unit) scale = lowest_ * unit - bend(lowest_ * unit - scale, 0.1f * unit);
        next.scale = scale;
    }
    next.pos = fingers_.Hold(start_.pos, start_.scale, next.scale, Center());
    Vec2 fix;
    if (Correction(next, fix)) {
        next.pos.x += Resist(fix.x, pinches ? 0.75f : 0.9f, next.scale, Screen().width);
        next.pos.y += Resist(fix.y, pinches ? 0.6f : 0.9f, next.scale, Screen().height);
    }
    Vec2 moved = next.pos - start_.pos;
    if (std::abs(moved.x) > tapDistance || std::abs(moved.y) > tapDistance || next.scale != start_.scale) m_bTouchMoved = true;
    SetCameraViewPort(next);
}

void MapViewUtil::Release() {
    if (!SpringBack()) Glide();
    m_bTouch = false;
}
