#include "app/controls/timeutil.h"

#include "app/controls/binding.h"
#include "app/controls/listening.h"
#include "engine/text.h"
#include "rules/clock/synctimer.h"
#include "rules/records/readtags.h"

using engine::Node;

namespace {

struct Countdown {
    std::optional<int64_t> endTime;
    TimeFormat format;
    std::function<void()> ended;
    std::function<void(int64_t)> tick;
    bool running = false, hooked = false, endsWithCleanup = false;
    double count = 0;
};

void ShowTimeLeft(Node& node) {
    engine::NodePtr kept = node.Self();
    auto* countdown = node.Attached<Countdown>();
    if (!countdown->endTime) return;
    const ReadTags own;  // KeepCurrent needn't follow what is read here every second
    int64_t left = std::max<int64_t>(0, *countdown->endTime - SyncTimer.GetServerTime());
    if (auto* text = dynamic_cast<engine::Text*>(&node)) SetLocalString(*text, countdown->format(left));
    if (left == 0 && countdown->ended) {
        auto ended = std::exchange(countdown->ended, nullptr);
        countdown->tick = nullptr;
        return ended();  // it may start another countdown on this node
    }
    if (auto tick = countdown->tick) tick(left);
}

void StartTicking(Node& node) {
    auto* countdown = node.Attached<Countdown>();
    countdown->running = true;
    countdown->count = 0;
    node.SetUpdate([&node, countdown](double elapsed) {
        countdown->count += elapsed;
        if (countdown->count <= 1) return;
        countdown->count = 0;
        ShowTimeLeft(node);
    });
    ShowTimeLeft(node);
}

void AddSceneHandlers(Node& node) {
    auto* countdown = node.Attached<Countdown>();
    if (!std::exchange(countdown->endsWithCleanup, true))
        node.OnCleanup([countdown] {
            countdown->endTime.reset();
            countdown->ended = nullptr;
            countdown->tick = nullptr;
            countdown->running = countdown->endsWithCleanup = false;
        });
    if (std::exchange(countdown->hooked, true)) return;
    node.OnExit([&node, countdown] {
        if (std::exchange(countdown->running, false)) node.ClearUpdate();
    });
    node.OnEnter([&node, countdown] {
        if (!countdown->endTime) return;
        CallLater(node.WeakCallback([&node, countdown] {
            if (!countdown->running && countdown->endTime) StartTicking(node);
        }));
    });
}

}  // namespace

std::string TimeFormat::operator()(int64_t seconds) const {
    return function_ ? function_(seconds) : FormatTime(format_, seconds);
}

void SetTimeCountDown(Node& node, TimeFormat format, int64_t endTime, std::function<void()> ended,
                      std::function<void(int64_t)> tick) {
    auto& countdown = node.Attach<Countdown>();
    countdown.endTime = endTime;
    countdown.format = std::move(format);
    countdown.ended = std::move(ended);
    countdown.tick = std::move(tick);
    AddSceneHandlers(node);
    if (!countdown.running) StartTicking(node);
}

void StopTimeCountDown(Node& node) {
    auto* countdown = node.Attached<Countdown>();
    if (!countdown || !countdown->endTime) return;
    countdown->endTime.reset();
    countdown->tick = nullptr;
    if (std::exchange(countdown->running, false)) node.ClearUpdate();
}
