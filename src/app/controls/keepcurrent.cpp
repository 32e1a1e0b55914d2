#include "app/controls/keepcurrent.h"

#include "app/controls/waitingutil.h"
#include "base/callback.h"
#include "base/log.h"
#include "engine/engine.h"
#include "rules/clock/synctimer.h"
#include "rules/records/changes.h"

using engine::Node;

struct KeepCurrent::Drawing {
    Node* owner;
    std::source_location where;
    std::weak_ptr<void> life = {};
    std::function<void()> again = {};
    std::vector<const char*> read = {};
    int64_t until = INT64_MAX;
    int running = 0;  // nested calls: the function may call itself
    bool isOutdated = false, wasVisible = true, hidItself = false;

    bool IsSeen() const {
        if (!owner->IsRunning() || (owner->Parent() && !owner->Parent()->IsShown())) return false;
        return owner->IsVisible() || hidItself;
    }
    void Add(const ReadTags& more) {
        for (const char* tag : more.tags)
            if (std::ranges::find(read, tag) == read.end()) read.push_back(tag);
        until = std::min(until, more.until);
    }
};

namespace {

using DrawingPtr = std::shared_ptr<KeepCurrent::Drawing>;

// The drawings of one node: one for each line of code that creates a KeepCurrent.
struct Drawings {
    std::vector<DrawingPtr> list;
};

std::vector<std::weak_ptr<KeepCurrent::Drawing>> drawings, outdated;
DrawingPtr innermost;

void MarkOutdated(const std::function<bool(const KeepCurrent::Drawing&)>& isOutdated) {
    std::erase_if(drawings, [](const auto& drawing) { return drawing.expired(); });
    for (const auto& each : drawings) {
        const DrawingPtr drawing = each.lock();
        if (drawing->isOutdated || drawing->life.expired()) continue;
        drawing->isOutdated = isOutdated(*drawing);
        if (drawing->isOutdated) outdated.push_back(drawing);
    }
}

void RedrawOutdated() {
    for (const auto& each : std::exchange(outdated, {})) {
        const DrawingPtr drawing = each.lock();
        if (!drawing || !drawing->isOutdated || drawing->life.expired()) continue;
        if (!drawing->IsSeen()) {
            outdated.push_back(drawing);
            continue;
        }
        drawing->isOutdated = false;
        const auto again = drawing->again;  // a copy, because the drawing replaces it
        const int waits = WaitCount();
        base::RunGuarded("drawing", again);
        if (WaitCount() != waits)
            printMismatch("%s:%d is redrawn with a request that locks the player's input",
                          drawing->where.file_name(), drawing->where.line());
    }
}

void Start() {
    static bool hasStarted = false;
    if (std::exchange(hasStarted, true)) return;
    NotifyDispatch.AddNotifyListener(NOTIFY_TAG::PLAYERDATA_CHANGE, [](const Notification& notification) {
        MarkOutdated([&](const KeepCurrent::Drawing& drawing) {
            return std::ranges::any_of(drawing.read,
                                       [&](const char* tag) { return notification.changes->contains(tag); });
        });
    });
    engine::TheEngine().scheduler.Every(1, [](double) {
        const int64_t now = SyncTimer.GetServerTime();
        MarkOutdated([now](const KeepCurrent::Drawing& drawing) { return drawing.until <= now; });
    });
    engine::TheEngine().scheduler.Every(0, [](double) { RedrawOutdated(); });
}

DrawingPtr FindOrAddDrawing(Node& owner, const std::source_location& where) {
    std::vector<DrawingPtr>& list = owner.Attach<Drawings>().list;
    for (const DrawingPtr& drawing : list)
        if (drawing->where.line() == where.line() && drawing->where.file_name() == where.file_name())
            return drawing;
    drawings.push_back(list.emplace_back(std::make_shared<KeepCurrent::Drawing>(&owner, where)));
    return list.back();
}

}  // namespace

KeepCurrent::KeepCurrent(Node& owner, std::function<void()> again, std::source_location where)
    : drawing_(FindOrAddDrawing(owner, where)), outer_(std::exchange(innermost, drawing_)) {
    Start();
    drawing_->life = owner.LifeToken();
    drawing_->again = std::move(again);
    if (drawing_->running++ > 0) return;
    drawing_->read.clear();
    drawing_->until = INT64_MAX;
    drawing_->isOutdated = false;
    drawing_->wasVisible = owner.IsVisible();
}

KeepCurrent::~KeepCurrent() {
    innermost = outer_;
    drawing_->Add(read_);
    if (--drawing_->running > 0 || drawing_->life.expired()) return;
    const bool isVisible = drawing_->owner->IsVisible();
    drawing_->hidItself = !isVisible && (drawing_->hidItself || drawing_->wasVisible);
}

void KeepCurrent::LateParts::Draw(const std::function<void()>& piece) {
    if (innermost) drawing_ = innermost;
    const DrawingPtr drawing = innermost ? nullptr : drawing_.lock();
    if (!drawing) return piece();
    const ReadTags read;
    piece();
    drawing->Add(read);
}
