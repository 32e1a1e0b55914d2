#include "engine/touch.h"

#include "base/log.h"
#include "engine/engine.h"
#include "engine/node.h"

namespace engine {
namespace {

enum Phase { beganPhase, movedPhase, endedPhase, cancelledPhase };

// Simulates two fingers that open or close around a place, for one listener only.
void SimulatePinch(const TouchListener& listener, base::Vec2 place, float factor) {
    Touch fingers[2];
    for (int side : {0, 1}) {
        base::Vec2 start = place + base::Vec2{side ? 100.f : -100.f, 0};
        fingers[side] = {-1 - side, start, start, start};
        fingers[side].isLost = true;  // so that it presses nothing
        if (!listener.began(fingers[side])) return;
    }
    for (Touch& finger : fingers) {
        finger.position = place + (finger.start - place) * factor;
        listener.moved(finger);
    }
    for (const Touch& finger : fingers) listener.ended(finger);
}

}  // namespace

void Touch::MoveTo(base::Vec2 place) {
    previous = std::exchange(position, place);
    reach = std::max(reach, place.Distance(start));
}

// A listener that may get a touch. Only one of `single` and `multi` is set.
struct TouchDispatcher::TouchCandidate {
    std::weak_ptr<TouchListener> single;
    std::weak_ptr<MultiTouchListener> multi;
    std::weak_ptr<Node> node;  // the listener's node; empty for fixed priorities
    bool isNode = false;

    bool IsReachable() const {
        if (!isNode) return true;
        auto owner = node.lock();
        return owner && owner->IsRunning();
    }
};

struct TouchDispatcher::ActiveTouch {
    Touch touch;
    std::vector<TouchCandidate> claims;
};

struct TouchDispatcher::FixedListener {
    int priority;
    TouchCandidate claim;
    bool IsExpired() const { return claim.single.expired() && claim.multi.expired(); }
};

TouchDispatcher::TouchDispatcher() = default;
TouchDispatcher::~TouchDispatcher() = default;

std::shared_ptr<TouchListener> TouchDispatcher::ListenWithPriority(int priority, TouchListener listener) {
    auto kept = std::make_shared<TouchListener>(std::move(listener));
    auto place =
        std::upper_bound(fixed_.begin(), fixed_.end(), priority,
                         [](int value, const FixedListener& other) { return value < other.priority; });
    fixed_.insert(place, FixedListener{priority, TouchCandidate{kept, {}, {}, false}});
    return kept;
}

std::shared_ptr<MultiTouchListener> TouchDispatcher::ListenWithPriority(int priority,
                                                                        MultiTouchListener listener) {
    auto kept = std::make_shared<MultiTouchListener>(std::move(listener));
    auto place =
        std::upper_bound(fixed_.begin(), fixed_.end(), priority,
                         [](int value, const FixedListener& other) { return value < other.priority; });
    fixed_.insert(place, FixedListener{priority, TouchCandidate{{}, kept, {}, false}});
    return kept;
}

std::vector<TouchDispatcher::TouchCandidate> TouchDispatcher::ListenersInOrder() const {
    std::vector<TouchCandidate> order;
    auto fixed = fixed_.begin();
    for (; fixed != fixed_.end() && fixed->priority < 0; ++fixed) order.push_back(fixed->claim);

    // The node that is drawn last comes first.
    auto visit = [&](auto& self, Node& node) -> void {
        if (!node.IsVisible()) return;
        const auto& children = node.Children();
        size_t i = children.size();
        for (; i > 0 && children[i - 1]->Z() >= 0; --i) self(self, *children[i - 1]);
        if (auto* listeners = node.TouchListeners())
            for (auto& listener : *listeners) order.push_back({listener, {}, node.Self(), true});
        for (; i > 0; --i) self(self, *children[i - 1]);
    };
    if (Node* scene = TheEngine().RunningScene()) visit(visit, *scene);

    for (; fixed != fixed_.end(); ++fixed) order.push_back(fixed->claim);
    return order;
}

void TouchDispatcher::Call(const std::function<void()>& handler) {
    base::RunGuarded("touch", [&] {
        if (wrap)
            wrap("sys_touchcall", handler);
        else
            handler();
    });
}

void TouchDispatcher::Began(int id, base::Vec2 position) {
    if (!enabled_) {
        if (onBlockedTouch) onBlockedTouch(position);
        return;
    }
    if (live_.contains(id)) Cancelled(id);
    std::erase_if(fixed_, [](const FixedListener& fixed) { return fixed.IsExpired(); });
    ActiveTouch live{{id, position, position, position}, {}};
    for (TouchCandidate& claim : ListenersInOrder()) {
        if (!claim.IsReachable()) continue;
        if (auto multi = claim.multi.lock()) {
            if (multi->began) Call([&] { multi->began(live.touch); });
            live.claims.push_back(claim);
        }
        auto single = claim.single.lock();
        if (!single || !single->enabled || !single->began) continue;
        bool claimed = false;
        Call([&] { claimed = single->began(live.touch); });
        if (!claimed) continue;
        if (live.touch.target.expired()) live.touch.target = claim.node;
        live.claims.push_back(claim);
        if (single->swallow) break;
    }
    if (enabled_)
        live_[id] = std::move(live);
    else  // a handler has switched touches off
        Deliver(live, cancelledPhase);
}

void TouchDispatcher::Deliver(ActiveTouch& live, int phase) {
    live.touch.isLost = phase == cancelledPhase;
    for (size_t i = 0; i < live.claims.size(); ++i) {
        TouchCandidate claim = live.claims[i];
        if (!claim.IsReachable()) continue;
        bool stop = false;
        if (auto multi = claim.multi.lock()) {
            auto& handler = phase == movedPhase   ? multi->moved
                            : phase == endedPhase ? multi->ended
                                                  : multi->cancelled;
            if (handler) Call([&] { handler(live.touch); });
        } else if (auto single = claim.single.lock()) {
            if (phase == movedPhase && single->moved) Call([&] { single->moved(live.touch); });
            if (phase == endedPhase && single->ended) Call([&] { stop = single->ended(live.touch); });
            if (phase == cancelledPhase && single->cancelled) Call([&] { single->cancelled(live.touch); });
            stop = phase != cancelledPhase && (stop || single->swallow);
        }
        if (!stop || i + 1 >= live.claims.size()) continue;
        // The touch is cancelled for the listeners behind.
        ActiveTouch lost{live.touch, {live.claims.begin() + static_cast<long>(i) + 1, live.claims.end()}};
        live.claims.resize(i + 1);
        Deliver(lost, cancelledPhase);
    }
}

void TouchDispatcher::Moved(int id, base::Vec2 position) {
    auto found = live_.find(id);
    if (found == live_.end() || found->second.touch.position == position) return;
    found->second.touch.MoveTo(position);
    // Works on a copy, because a handler may give the touch to another listener, or end it.
    ActiveTouch live = found->second;
    for (const TouchCandidate& claim : live.claims) {
        found = live_.find(id);
        if (found == live_.end()) return;
        const auto& now = found->second.claims;
        auto same = [&](const TouchCandidate& other) {
            return other.single.lock() == claim.single.lock() && other.multi.lock() == claim.multi.lock();
        };
        auto place = std::find_if(now.begin(), now.end(), same);
        if (place == now.end()) continue;
        ActiveTouch one{live.touch, {claim}};
        Deliver(one, movedPhase);
        auto single = claim.single.lock();
        found = live_.find(id);
        if (!single || !single->swallow || found == live_.end()) continue;
        auto& claims = found->second.claims;
        auto behind = std::find_if(claims.begin(), claims.end(), same);
        if (behind == claims.end() || ++behind == claims.end()) continue;
        ActiveTouch lost{live.touch, {behind, claims.end()}};
        claims.erase(behind, claims.end());
        Deliver(lost, cancelledPhase);
    }
}

void TouchDispatcher::Ended(int id, base::Vec2 position) {
    auto found = live_.find(id);
    if (found == live_.end()) return;
    ActiveTouch live = std::move(found->second);
    live_.erase(found);
    live.touch.MoveTo(position);
    Deliver(live, endedPhase);
}

void TouchDispatcher::Cancelled(int id) {
    auto found = live_.find(id);
    if (found == live_.end()) return;
    ActiveTouch live = std::move(found->second);
    live_.erase(found);
    Deliver(live, cancelledPhase);
}

void TouchDispatcher::CancelAll() {
    while (!live_.empty()) Cancelled(live_.begin()->first);
}

void TouchDispatcher::GrabTouch(int id, const std::shared_ptr<TouchListener>& listener) {
    auto found = live_.find(id);
    if (found == live_.end()) return;
    ActiveTouch lost{found->second.touch, {}};
    auto isOther = [&](const TouchCandidate& claim) { return claim.single.lock() != listener; };
    std::copy_if(found->second.claims.begin(), found->second.claims.end(), std::back_inserter(lost.claims),
                 isOther);
    std::erase_if(found->second.claims, isOther);
    Deliver(lost, cancelledPhase);
}

void TouchDispatcher::SetEnabled(bool enabled) {
    if (!std::exchange(enabled_, enabled) || enabled) return;
    CancelAll();
}

void TouchDispatcher::PassTouchOn(int id, const std::shared_ptr<TouchListener>& listener) {
    auto found = live_.find(id);
    if (found == live_.end()) return;
    base::Vec2 start = found->second.touch.start;
    std::vector<TouchCandidate> order = ListenersInOrder();
    bool isBeneath = false;
    for (const TouchCandidate& claim : order) {
        auto single = claim.single.lock();
        isBeneath = isBeneath || single == listener;
        if (!single || !single->enabled) continue;
        // Even a cover in front of `listener`, such as the screen of a guide.
        if (single->dragPolicy == TouchListener::DragPolicy::Stops) return;
        if (!isBeneath || single->dragPolicy == TouchListener::DragPolicy::Passes) continue;
        bool claimed = false;
        Call([&] { claimed = single->began({id, start, start, start}); });
        found = live_.find(id);
        if (!claimed || found == live_.end()) return;
        ActiveTouch lost{found->second.touch, std::exchange(found->second.claims, {claim})};
        return Deliver(lost, cancelledPhase);
    }
}

void TouchDispatcher::DispatchWheel(base::Vec2 place, float notches) {
    if (!enabled_) return;
    for (const TouchCandidate& claim : ListenersInOrder()) {
        auto single = claim.single.lock();
        if (!single || !single->enabled || !claim.IsReachable()) continue;
        bool taken = single->dragPolicy != TouchListener::DragPolicy::Passes;
        if (single->wheel)
            Call([&] { taken = single->wheel(place, notches); });
        else if (single->dragPolicy == TouchListener::DragPolicy::Moves)
            Call([&] { SimulatePinch(*single, place, std::pow(1.1f, notches)); });
        if (taken) return;
    }
}

std::shared_ptr<TouchDispatcher::KeyHandler> TouchDispatcher::ListenKeys(KeyHandler handler) {
    auto kept = std::make_shared<KeyHandler>(std::move(handler));
    keys_.push_back(kept);
    return kept;
}

bool TouchDispatcher::DispatchKey(const std::string& key) {
    // Typing goes on while touches and keys are off.
    const bool isTyping = textInput && key != "return" && key != "back";
    if (!enabled_ && !isTyping) return false;
    std::erase_if(keys_, [](const auto& handler) { return handler.expired(); });
    auto handlers = keys_;
    for (auto i = handlers.rbegin(); i != handlers.rend(); ++i) {
        bool taken = false;
        if (auto handler = i->lock()) Call([&] { taken = (*handler)(key); });
        if (taken) return true;
    }
    return false;
}

}  // namespace engine
