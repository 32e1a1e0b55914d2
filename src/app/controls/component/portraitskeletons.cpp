// Soldier models and skeleton animations on nodes.
#include "app/controls/component/listening.h"
#include "app/controls/component/portraitrecord.h"
#include "app/controls/component/portraitutil.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/skeleton.h"
#include "packages/resource/resource.h"

using engine::New;
using engine::Node;
using engine::NodePtr;
using engine::Skeleton;
using engine::SkeletonEvent;

namespace {

struct SkeletonState {
    std::string name, path;  // the wanted animation
    std::function<void()> ended, started;
    std::shared_ptr<Skeleton> shown;
    std::string shownPath;
    LoadRecords records;
};

struct ModelState {
    std::string path;
    std::shared_ptr<Skeleton> shown;
    LoadRecords records;
};

void Load(const std::string& group, const std::string& path, std::function<void()> apply) {
    RES.config.createCustomItem(path, RES_TYPE::SKELETON, path + "/skeleton.json", path + "/skeleton.png", path + "/skeleton.atlas");
    RES.config.createGroup(group + path, {path});
    RES.loadGroup(group + path, [apply = std::move(apply)](const std::string&) { apply(); });
}

void RemoveFrom(std::shared_ptr<Skeleton> skeleton) {
    if (skeleton) skeleton->RemoveFromParent();
}

// Each callback is taken when its event comes, so that one that was set meanwhile is served too.
void RunOnce(Node& node, std::function<void()> SkeletonState::*which) {
    auto* state = node.Attached<SkeletonState>();
    if (auto function = std::exchange(state->*which, nullptr)) CallLater(SafeAckFunc(node, std::move(function)));
}

void Apply(Node& node, SkeletonState& state) {
    if (state.shown && state.shownPath != state.path) RemoveFrom(std::exchange(state.shown, nullptr));
    if (state.path.empty()) return;
    if (!state.shown) {
        state.shown = New<Skeleton>(state.path + "/skeleton.json");
        state.shownPath = state.path;
        state.shown->SetStartHandler([&node](const SkeletonEvent&) { RunOnce(node, &SkeletonState::started); });
        state.shown->SetCompleteHandler([&node](const SkeletonEvent&) { RunOnce(node, &SkeletonState::ended); });
        node.AddChild(state.shown);
    }
    bool once = state.ended != nullptr;
    printInfo("set ske anima %s@%s play %s", state.name, state.path, once ? "once" : "loop");
    state.shown->Play(state.name, !once);
}

}  // namespace

bool IsSkeletonExist(const std::string& path) { return base::TheFiles().Exists(path + "/skeleton.json"); }

bool SetSkeletonAnima(Node& node, const std::string& path, const std::string& animation, std::function<void()> ended, std::function<void()> started) {
    auto& state = node.Attach<SkeletonState>();
    // Callbacks can't be compared: a call with one always begins anew.
    bool plain = !ended && !started && !state.ended && !state.started;
    if (plain && state.path == path && (path.empty() || state.name == animation)) return false;
    state.path = path;
    state.name = animation;
    state.ended = std::move(ended);
    state.started = std::move(started);
    LoadRecordPtr record = state.records.Begin(node, path.empty() ? std::vector<std::string>() : std::vector{path}, [&state] {
        RemoveFrom(std::exchange(state.shown, nullptr));
        state.path.clear();
        state.name.clear();
        state.ended = state.started = nullptr;
    });
    if (path.empty()) {
        Apply(node, state);
        return true;
    }
    Load("PortraitUpdateSkeleton", path, [weak = std::weak_ptr<Node>(node.Self()), record, path] {
        NodePtr shown = weak.lock();
        auto* now = shown ? shown->Attached<SkeletonState>() : nullptr;
        if (LoadRecords::Finish(weak, *record, [&] { return now->path == path; })) Apply(*shown, *now);
    });
    return true;
}

std::string ShownSkeleton(const Node& node) {
    const auto* state = node.Attached<SkeletonState>();
    return state ? state->path : std::string();
}

bool SetSoldierModel(Node& node, const std::string& soldierModelId, engine::Widget* click) {
    auto& state = node.Attach<ModelState>();
    std::string path = "skeleton/soldier/" + soldierModelId;
    if (state.path == path) return false;
    state.path = path;
    LoadRecordPtr record = state.records.Begin(node, {path}, [&state] {
        RemoveFrom(std::exchange(state.shown, nullptr));
        state.path.clear();
    });
    Load("PortraitUpdateModel", path, [weak = std::weak_ptr<Node>(node.Self()), record, path] {
        NodePtr shown = weak.lock();
        auto* now = shown ? shown->Attached<ModelState>() : nullptr;
        if (!LoadRecords::Finish(weak, *record, [&] { return now->path == path; })) return;
        RemoveFrom(now->shown);
        now->shown = New<Skeleton>(path + "/skeleton.json");
        now->shown->SetCompleteHandler([skeleton = now->shown.get()](const SkeletonEvent& event) {
            if (event.animation == "attack") skeleton->Play("idle", true);
        });
        shown->AddChild(now->shown);
        now->shown->Play("idle", true);
    });
    if (click)
        click->OnClick([weak = std::weak_ptr<Node>(node.Self())] {
            NodePtr shown = weak.lock();
            auto* now = shown ? shown->Attached<ModelState>() : nullptr;
            if (now && now->shown && now->shown->Playing() == "idle") now->shown->Play("attack");
        });
    return true;
}
