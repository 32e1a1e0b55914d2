#include "app/controls/screenturn.h"

#include "app/controls/listening.h"
#include "app/controls/touchlock.h"
#include "base/log.h"
#include "engine/engine.h"
#include "rules/records/records.h"

namespace {

struct Holder {
    std::weak_ptr<engine::Node> node;
    ScreenPriority upTo, from;
};
struct Request {
    ScreenPriority turn;
    Kept<void()> show;
    std::function<bool()> isSeen = nullptr;  // whether the player sees the node to which the request belongs
    int64_t player = PlayerId();

    // Whether the request belongs to a previous player: another one may have logged in on this device.
    bool IsOfFormerPlayer() const { return turn != ScreenPriority::Alert && player && player != PlayerId(); }
};
struct {
    std::vector<Holder> holders;
    std::vector<Request> waiting;  // the most urgent first
    std::vector<std::function<void()>> listeners;
    bool isCheckScheduled = false;
    int frames = 0;  // number of frames until waiting requests are checked
} screen;

auto HolderOf(const engine::Node& node, ScreenPriority upTo) {
    return std::ranges::find_if(screen.holders, [&](const Holder& each) {
        return each.upTo == upTo && each.node.lock().get() == &node;
    });
}

void Queue(Request request) {
    const auto behind =
        std::ranges::find_if(screen.waiting, [&](const Request& each) { return each.turn < request.turn; });
    screen.waiting.insert(behind, std::move(request));
}

void CheckRequestsSoon();

void ShowDueRequests() {
    screen.isCheckScheduled = false;
    if (!engine::TheEngine().RunningScene()) return CheckRequestsSoon();  // the program has just started
    std::vector<Request> later;
    for (Request& request : std::exchange(screen.waiting, {}))
        // An earlier request may have taken the screen meanwhile.
        if (!IsScreenFree(request.turn) || (request.isSeen && !request.isSeen()))
            later.push_back(std::move(request));
        else if (!request.IsOfFormerPlayer())
            base::RunGuarded("turn", request.show);
    for (Request& request : std::exchange(screen.waiting, std::move(later))) Queue(std::move(request));
}

// Number of frames before waiting requests are checked. Meanwhile, the guides can take the screen, even if
// news are due.
constexpr int guidesFrames = 2;

void CheckRequestsWhenDue() {
    if (--screen.frames > 0) return CallLater(CheckRequestsWhenDue);
    ShowDueRequests();
}

void CheckRequestsSoon() {
    if (std::exchange(screen.isCheckScheduled, true)) return;
    screen.frames = guidesFrames;
    CallLater(CheckRequestsWhenDue);
}

void OnHoldersChanged(ScreenPriority upTo) {
    if (upTo >= ScreenPriority::Guide) {
        for (const auto& listener : screen.listeners) listener();
        screen.frames = guidesFrames;
    }
    CheckRequestsSoon();
}

}  // namespace

void HoldScreen(engine::Node& node, ScreenPriority upTo, ScreenPriority from) {
    if (HolderOf(node, upTo) == screen.holders.end()) {
        screen.holders.push_back({node.Self(), upTo, from});
        node.OnCleanup([&node, upTo] { ReleaseScreen(node, upTo); });
    }
    OnHoldersChanged(upTo);
}

void ReleaseScreen(engine::Node& node, ScreenPriority upTo) {
    const auto held = HolderOf(node, upTo);
    if (held == screen.holders.end()) return;
    screen.holders.erase(held);
    OnHoldersChanged(upTo);
}

bool HoldsScreen(const engine::Node& node) {
    return HolderOf(node, ScreenPriority::Guide) != screen.holders.end();
}

bool IsScreenFree(ScreenPriority turn) {
    std::erase_if(screen.holders, [](const Holder& each) { return each.node.expired(); });
    return std::ranges::none_of(screen.holders, [turn](const Holder& each) {
        return each.from <= turn && turn <= each.upTo && each.node.lock()->IsRunning();
    });
}

void ShowWhenScreenIsFree(ScreenPriority turn, Kept<void()> show) {
    if (turn == ScreenPriority::Celebration && IsScreenFree(turn)) return show();
    Queue({turn, std::move(show)});
    CheckRequestsSoon();
}

void ShowWhenScreenIsFree(ScreenPriority turn, const engine::Node& place, std::function<void()> show) {
    Queue({turn, place.WeakCallback(std::move(show)),
           [&place, life = place.LifeToken()] { return life.expired() || place.IsRunning(); }});
    CheckRequestsSoon();
}

static std::string NewLockName() {
    static int taken = 0;
    return "taken " + std::to_string(++taken);
}

ScreenLock::ScreenLock(engine::Node& node) : node_(node.Self()), lock_(NewLockName()) {
    LockSceneTouch(node, lock_);
    HoldScreen(node);
    constexpr int longest = 20;  // seconds until it unlocks by itself, in case an error prevents the release
    patience_ = engine::TheEngine().scheduler.Every(1, [this, left = longest](double) mutable {
        const auto shown = node_.lock();
        if (shown && shown->IsRunning() && --left == 0) Unlock();
    });
}

ScreenLock::~ScreenLock() {
    engine::TheEngine().scheduler.Cancel(patience_);
    Unlock();
}

void ScreenLock::Unlock() {
    LockTouch(lock_, false);
    if (const auto node = std::exchange(node_, {}).lock()) ReleaseScreen(*node);
}

void OnScreenOwnerChange(Kept<void()> listener) { screen.listeners.push_back(std::move(listener)); }
