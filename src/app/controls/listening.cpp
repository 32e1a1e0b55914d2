#include "app/controls/listening.h"

#include "app/controls/callqueue.h"
#include "base/callback.h"
#include "base/clock.h"
#include "base/log.h"
#include "engine/engine.h"

using engine::Node;
using engine::TheEngine;

namespace {

struct DelayQueue {
    std::deque<std::function<void()>> functions;
    double budget = 0;
    engine::Scheduler::Id timer = 0;

    void Run() {
        constexpr int inOneFrame = 4;
        const double end = base::TheClock().ProcessorTime() + budget;
        int done = 0;
        do {
            auto function = std::move(functions.front());
            functions.pop_front();
            base::RunGuarded("deferred call", function);
        } while (++done < inOneFrame && !functions.empty() && base::TheClock().ProcessorTime() < end);
        if (functions.empty()) TheEngine().scheduler.Cancel(std::exchange(timer, 0));
    }
};

struct Listening {
    std::vector<NotificationBus::ListenerId> ids;
    ~Listening() {  // runs even if the node was never on the screen
        for (const auto id : ids) NotifyDispatch.RemoveNotifyListener(NOTIFY_TAG::PLAYERDATA_CHANGE, id);
    }
};

struct RepeatingCall {
    engine::Scheduler::Id timer = 0;
    ~RepeatingCall() { TheEngine().scheduler.Cancel(timer); }
};

struct FrameCallbacks {
    std::map<std::string, base::Callback<void(double)>> callbacks;
};

}  // namespace

void ListenPlayerDataChange(Node& owner, const ListenKeys& keys, ChangeListener listener,
                            std::source_location where) {
    auto id = NotifyDispatch.AddNotifyListener(NOTIFY_TAG::PLAYERDATA_CHANGE,
                                               owner.WeakCallback(ListenerFor(keys, std::move(listener))),
                                               &owner, where);
    if (!owner.Attached<Listening>()) owner.OnCleanup([&owner] { owner.Detach<Listening>(); });
    owner.Attach<Listening>().ids.push_back(id);
}

void ListenPlayerDataChange(Node& owner, const ListenKeys& keys, std::function<void()> listener,
                            std::source_location where) {
    ListenPlayerDataChange(
        owner, keys, [listener = std::move(listener)](const std::string&, const Change&) { listener(); },
        where);
}

void CallLater(Kept<void()> function, double delay) {
    TheEngine().scheduler.Once(delay, std::move(function));
}

void DelayCallQueue(Kept<void()> function) { QueueCall(std::move(function), 0.01); }

void QueueCall(Kept<void()> function, double budget) {
    static auto* queue = new DelayQueue;
    queue->functions.push_back(std::move(function));
    if (queue->timer) return;
    queue->budget = budget;
    queue->timer = TheEngine().scheduler.Every(0, [](double) { queue->Run(); });
}

void SetFrequenceCall(Node& node, double interval, std::function<void()> function) {
    node.Detach<RepeatingCall>();
    if (!function) return;
    node.Attach<RepeatingCall>().timer =
        TheEngine().scheduler.Every(interval, [function = std::move(function)](double) { function(); });
    node.OnCleanup([&node] { node.Detach<RepeatingCall>(); });
}

void addEnterFrame(Node& node, const std::string& key, std::function<void(double)> callback) {
    if (!node.Attached<FrameCallbacks>()) node.OnCleanup([&node] { node.Detach<FrameCallbacks>(); });
    auto& callbacks = node.Attach<FrameCallbacks>().callbacks;
    callbacks[key] = std::move(callback);
    if (callbacks.size() > 1) return;
    node.SetUpdate([&node](double elapsed) { onEnterFrame(node, elapsed); });
}

void onEnterFrame(Node& node, double elapsed) {
    const auto* state = node.Attached<FrameCallbacks>();
    if (!state) return;
    const auto calls = state->callbacks;  // a copy, because callbacks may add and remove some
    for (const auto& [name, call] : calls) call(elapsed);
}

void removeEnterFrame(Node& node, const std::string& key) {
    auto* state = node.Attached<FrameCallbacks>();
    if (state && state->callbacks.erase(key) && state->callbacks.empty()) node.ClearUpdate();
}
