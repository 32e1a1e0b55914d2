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
    std::function<void()> show;
    std::function<bool()> isSeen = nullptr;  // whether the player sees the node that it belongs to
    int64_t player = PlayerId();

    // Whether the request belongs to a former player: another one may have logged in on this device.
    bool IsOfFormerPlayer() const { return turn != ScreenPriority::Alert && player && player != PlayerId(); }
};
struct {
    std::vector<Holder> holders;
    std::vector<Request> waiting;  // the most urgent first
    std::vector<std::function<void()>> listeners;
    bool looks = false;
    int frames = 0;  // until waiting requests are checked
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

void ServeSoon();

void Serve() {
    screen.looks = false;
    if (!engine::TheEngine().RunningScene()) return ServeSoon();  // the program has just started
    std::vector<Request> later;
    for (Request& request : std::exchange(screen.waiting, {}))
        // An earlier request may have taken the screen meanwhile.
        if (!IsScreenFree(request.turn) || (request.isSeen && !request.isSeen()))
            later.push_back(std::move(request));
        else if (!request.IsOfFormerPlayer())
            base::Guarded("turn", request.show);
    for (Request& request : std::exchange(screen.waiting, std::move(later))) Queue(std::move(request));
}

// Frames from a change until the next request is served. The first one belongs to the guides, even if news
// are due.
constexpr int guidesFrames = 2;

void ServeWhenDue() {
    if (--screen.frames > 0) return CallLater(ServeWhenDue);
    Serve();
}

void ServeSoon() {
    if (std::exchange(screen.looks, true)) return;
    screen.frames = guidesFrames;
    CallLater(ServeWhenDue);
}

void Changed(ScreenPriority upTo) {
    if (upTo >= ScreenPriority::Guide) {
        for (const auto& listener : screen.listeners) listener();
        screen.frames = guidesFrames;
    }
    ServeSoon();
}

}  // namespace

void HoldScreen(engine::Node& node, ScreenPriority upTo, ScreenPriority from) {
    if (HolderOf(node, upTo) == screen.holders.end()) {
        screen.holders.push_back({node.Self(), upTo, from});
        node.OnCleanup([&node, upTo] { ReleaseScreen(node, upTo); });
    }
    Changed(upTo);
}

void ReleaseScreen(engine::Node& node, ScreenPriority upTo) {
    const auto held = HolderOf(node, upTo);
    if (held == screen.holders.end()) return;
    screen.holders.erase(held);
    Changed(upTo);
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

void AskForScreen(ScreenPriority turn, std::function<void()> show) {
    if (turn == ScreenPriority::Celebration && IsScreenFree(turn)) return show();
    Queue({turn, std::move(show)});
    ServeSoon();
}

void AskForScreen(ScreenPriority turn, const engine::Node& place, std::function<void()> show) {
    Queue({turn, place.Tied(std::move(show)),
           [&place, life = place.Life()] { return life.expired() || place.IsRunning(); }});
    ServeSoon();
}

static std::string NewLock() {
    static int taken = 0;
    return "taken " + std::to_string(++taken);
}

ScreenLock::ScreenLock(engine::Node& node) : node_(node.Self()), lock_(NewLock()) {
    LockTouchOf(node, lock_);
    HoldScreen(node);
    constexpr int longest = 20;  // seconds on the screen, in case an error prevents the release
    patience_ = engine::TheEngine().scheduler.Every(1, [this, left = longest](double) mutable {
        const auto shown = node_.lock();
        if (shown && shown->IsRunning() && --left == 0) GiveBack();
    });
}

ScreenLock::~ScreenLock() {
    engine::TheEngine().scheduler.Cancel(patience_);
    GiveBack();
}

void ScreenLock::GiveBack() {
    LockTouch(lock_, false);
    if (const auto node = std::exchange(node_, {}).lock()) ReleaseScreen(*node);
}

void OnGuidesTurn(std::function<void()> listener) { screen.listeners.push_back(std::move(listener)); }
