#include "app/controls/component/worldmapviewutil.h"

#include "app/controls/component/listening.h"
#include "engine/action.h"
#include "engine/engine.h"

using namespace engine;

namespace {
constexpr double tick = 0.01, springSeconds = 1, outsideClock = 45000 / 800.0;
constexpr float follow = 0.5f, deceleration = 800, fastest = 800, tapDistance = 10;
float Width() { return TheEngine().VisibleSize().width; }
}  // namespace

WorldMapViewUtil::WorldMapViewUtil(Node& map, Node& touched, float leftWidth, float rightWidth,
                                   std::function<void(float)> changed, std::function<void()> clicked)
    : map_(map), left_(leftWidth), right_(rightWidth), changed_(std::move(changed)), clicked_(std::move(clicked)) {
    timer_ = TheEngine().scheduler.Every(tick, [this](double elapsed) { Update(elapsed); });
    map.OnCleanup([this, alive = std::weak_ptr<char>(alive_)] {
        if (!alive.expired()) TheEngine().scheduler.Cancel(std::exchange(timer_, 0));
    });
    Listen(touched);
}

WorldMapViewUtil::~WorldMapViewUtil() { TheEngine().scheduler.Cancel(timer_); }

void WorldMapViewUtil::UpdateWidth(float rightWidth, float leftWidth) {
    right_ = rightWidth;
    left_ = leftWidth;
}

float WorldMapViewUtil::Correction(float x) const {
    float node = Width() / 2 - x;
    if (node + right_ < Width()) return -(Width() - node - right_);
    return node > left_ ? node - left_ : 0;
}

void WorldMapViewUtil::SetCameraViewPort(float x, bool fix) {
    if (fix) x += Correction(x);
    float node = std::floor(Width() / 2 - x + 0.5f);
    current_ = Width() / 2 - node;
    map_.SetPosition(node, map_.Position().y);
    if (changed_) changed_(node);
}

void WorldMapViewUtil::MoveCameraViewPort(float x, std::function<void()> done, bool animated) {
    spring_.reset();
    glide_.reset();
    if (animated) {
        move_ = Move{x + Correction(x), std::move(done)};
    } else {
        SetCameraViewPort(x, true);
        if (done) done();
    }
}

bool WorldMapViewUtil::SpringBack() {
    float fix = Correction(current_);
    if (fix != 0) spring_ = Eased{current_, fix, springSeconds};
    return fix != 0;
}

void WorldMapViewUtil::Update(double elapsed) {
    if (move_) {
        float x = current_ + (move_->target - current_) * follow;
        bool arrived = std::abs(move_->target - x) < 1;
        SetCameraViewPort(arrived ? move_->target : x);
        if (!arrived) return;
        auto done = std::move(move_->done);
        move_.reset();
        if (done) done();
    } else if (m_bTouch) {
        float former = current_;
        if (std::abs(target_ - current_) > 1e-6f) SetCameraViewPort(current_ + (target_ - current_) * follow);
        velocity_ = velocity_ * 0.5f + (former - current_) / static_cast<float>(elapsed) * 0.5f;
        if (former == current_) velocity_ = 0;
    } else if (spring_) {
        spring_->elapsed += elapsed;
        double share = std::min(1.0, spring_->elapsed / spring_->seconds);
        SetCameraViewPort(spring_->from + spring_->delta * static_cast<float>(Ease(Curve::Quintic, Direction::Out)(share)));
        if (share >= 1) spring_.reset();
    } else if (glide_) {
        glide_->elapsed += elapsed * (Correction(current_) != 0 ? 1 + outsideClock : 1);
        double share = glide_->elapsed / glide_->seconds;
        if (share >= 1) {
            glide_.reset();
            SpringBack();
        } else {
            auto left = static_cast<float>(1 - Ease(Curve::Quartic, Direction::Out)(share));
            SetCameraViewPort(current_ - velocity_ * left * static_cast<float>(elapsed));
        }
    }
}

void WorldMapViewUtil::Listen(Node& touched) {
    auto alive = std::weak_ptr<char>(alive_);
    auto listener = std::make_shared<std::weak_ptr<TouchListener>>();
    auto swallow = [listener](bool on) {
        if (auto kept = listener->lock()) kept->swallow = on;
    };
    auto lifted = [this](const Touch& touch) {
        fingers_.Up(touch);
        start_ = current_;
        bool click = m_bTouch && !m_bTouchMoved && clicked_;
        if (fingers_.Count() == 0) {
            m_bTouch = false;
            if (!SpringBack() && std::abs(velocity_) > 0.1f) {
                glide_ = Gliding{std::abs(velocity_) / deceleration};
                velocity_ = std::clamp(velocity_, -fastest, fastest);
            }
        }
        if (click) clicked_();
        CallLater([this, alive = std::weak_ptr<char>(alive_)] {
            if (!alive.expired() && !m_bTouch) m_bTouchMoved = false;
        });
    };
    *listener = touched.ListenTouch({[=, this](const Touch& touch) {
                                         if (alive.expired() || move_) return false;
                                         swallow(false);
                                         spring_.reset();
                                         glide_.reset();
                                         if (fingers_.Count() == 0) m_bTouchMoved = false;
                                         m_bTouch = true;
                                         fingers_.Down(touch);
                                         start_ = target_ = current_;
                                         return true;
                                     },
                                     [=, this](const Touch& touch) {
                                         if (alive.expired()) return;
                                         swallow(true);
                                         fingers_.Move(touch);
                                         float x = start_ - fingers_.Shift().x, fix = Correction(x);
                                         x += fix * (fingers_.Count() > 1 ? 0.75f : 0.9f) * std::min(1.f, std::abs(fix) / Width());
                                         if (std::abs(x - start_) > tapDistance) m_bTouchMoved = true;
                                         target_ = x;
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
