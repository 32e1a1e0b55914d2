// Soldier models and skeleton animations on nodes.
#include "app/controls/app.h"
#include "app/controls/colorutil.h"
#include "app/controls/listening.h"
#include "app/controls/measuredbox.h"
#include "app/controls/portraitrecord.h"
#include "app/controls/portraitutil.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/particles.h"
#include "engine/skeleton.h"
#include "engine/timeline.h"
#include "packages/resource/resource.h"

using namespace engine;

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

void Load(const std::string& group, const std::string& path, Kept<void()> apply) {
    RES.config.createCustomItem(path, RES_TYPE::SKELETON, path + "/skeleton.json", path + "/skeleton.png",
                                path + "/skeleton.atlas");
    RES.config.createGroup(group + path, {path});
    RES.loadGroup(group + path, [apply = std::move(apply)](const std::string&) { apply(); });
}

void RemoveNode(std::shared_ptr<Skeleton> skeleton) {
    if (skeleton) skeleton->RemoveFromParent();
}

// Calls one of the node's callbacks, and forgets it. The callback is read only when its event occurs, so that
// one that was set after the animation's start is called, too.
void CallAndClear(Node& node, std::function<void()> SkeletonState::* which) {
    auto* state = node.Attached<SkeletonState>();
    if (auto function = std::exchange(state->*which, nullptr))
        CallLater(node.WeakCallback(std::move(function)));
}

void Apply(Node& node, SkeletonState& state) {
    if (state.shown && state.shownPath != state.path) RemoveNode(std::exchange(state.shown, nullptr));
    if (state.path.empty()) return;
    const bool isNew = !state.shown;
    if (isNew) {
        state.shown = New<Skeleton>(state.path + "/skeleton.json");
        state.shownPath = state.path;
        state.shown->SetStartHandler(
            [&node](const SkeletonEvent&) { CallAndClear(node, &SkeletonState::started); });
        state.shown->SetCompleteHandler(
            [&node](const SkeletonEvent&) { CallAndClear(node, &SkeletonState::ended); });
        node.AddChild(state.shown);
        ReapplyColorState(node);
    }
    bool once = state.ended != nullptr;
    printInfo("set ske anima %s@%s play %s", state.name, state.path, once ? "once" : "loop");
    state.shown->Play(state.name, !once);
    static double lead = 0;  // different start times, so that figures beside each other don't blink together
    if (isNew && !once && state.name == "idle") state.shown->Advance(lead = std::fmod(lead + 1.7, 5));
}

}  // namespace

bool IsSkeletonExist(const std::string& path) { return base::TheFiles().Exists(path + "/skeleton.json"); }

bool SetSkeletonAnima(Node& node, const std::string& path, const std::string& animation,
                      std::function<void()> ended, std::function<void()> started) {
    auto& state = node.Attach<SkeletonState>();
    // Callbacks can't be compared, so a call with one always starts again.
    bool plain = !ended && !started && !state.ended && !state.started;
    if (plain && state.path == path && (path.empty() || state.name == animation)) return false;
    state.path = path;
    state.name = animation;
    state.ended = std::move(ended);
    state.started = std::move(started);
    LoadRecordPtr record =
        state.records.Begin(node, path.empty() ? std::vector<std::string>() : std::vector{path}, [&state] {
            RemoveNode(std::exchange(state.shown, nullptr));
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
        if (LoadRecords::KeepArtIfWanted(weak, *record, [&] { return now->path == path; }))
            Apply(*shown, *now);
    });
    return true;
}

std::string ShownSkeletonPath(const Node& node) {
    const auto* state = node.Attached<SkeletonState>();
    return state ? state->path : std::string();
}

bool SetSoldierModel(Node& node, const std::string& soldierModelId, engine::Widget* click) {
    auto& state = node.Attach<ModelState>();
    std::string path = "skeleton/soldier/" + soldierModelId;
    if (state.path == path) return false;
    state.path = path;
    LoadRecordPtr record = state.records.Begin(node, {path}, [&state] {
        RemoveNode(std::exchange(state.shown, nullptr));
        state.path.clear();
    });
    Load("PortraitUpdateModel", path, [weak = std::weak_ptr<Node>(node.Self()), record, path] {
        NodePtr shown = weak.lock();
        auto* now = shown ? shown->Attached<ModelState>() : nullptr;
        if (!LoadRecords::KeepArtIfWanted(weak, *record, [&] { return now->path == path; })) return;
        RemoveNode(now->shown);
        now->shown = New<Skeleton>(path + "/skeleton.json");
        now->shown->SetCompleteHandler([skeleton = now->shown.get()](const SkeletonEvent& event) {
            if (event.animation == "attack") skeleton->Play("idle", true);
        });
        shown->AddChild(now->shown);
        ReapplyColorState(*shown);
        now->shown->Play("idle", true);
    });
    if (click)
        click->OnClick([weak = std::weak_ptr<Node>(node.Self())] {
            NodePtr shown = weak.lock();
            auto* now = shown ? shown->Attached<ModelState>() : nullptr;
            if (now && now->shown && now->shown->PlayingAnimation() == "idle") now->shown->Play("attack");
        });
    return true;
}

std::shared_ptr<Skeleton> SetSimpleSkeleton(Node& parent, const std::string& folder) {
    ResItem item = RES.config.createCustomItem(folder, RES_TYPE::SKELETON, folder + "/skeleton.json",
                                               folder + "/skeleton.png", folder + "/skeleton.atlas");
    RES.loader.loadItem(item);
    auto skeleton = New<Skeleton>(item.url);
    skeleton->OnCleanup([item] { RES.loader.unloadRes(item); });
    parent.AddChild(skeleton);
    return skeleton;
}

std::shared_ptr<RadialProgress> CreateRadialProgress(Image& sprite) {
    auto progress = New<RadialProgress>(sprite);
    progress->SetAnchor(sprite.Anchor());
    progress->SetPosition(sprite.Position());
    progress->SetScale(sprite.ScaleX(), sprite.ScaleY());
    progress->SetName(sprite.StoredName());
    sprite.ReplaceBy(progress);
    return progress;
}

namespace {
struct TimedParticles {
    std::weak_ptr<Node> playing;
};
}  // namespace

void PlayTimePartical(Node& node, const std::string& file, Vec2 position, double fadeIn, double fadeOut,
                      float scale) {
    auto& state = node.Attach<TimedParticles>();
    if (auto former = state.playing.lock()) former->RemoveFromParent();
    if (file.empty()) return;
    auto particles = New<Particles>(file);
    particles->SetPosition(position);
    particles->SetScale(scale);
    node.AddChild(particles, 1);
    particles->Run(Sequence({FadeIn(fadeIn), FadeOut(fadeOut), RemoveSelf()}));
    state.playing = particles;
}

NodePtr CreateUIView(Node& parent, const std::string& layout, const std::string& animation) {
    ViewPtr view = AppStatic->createView("base.view.uiemptyview", layout);
    parent.AddChild(view);
    Timeline::Of(*view->getResourceNode()).Play(animation, true);
    return view;
}

const char* GetAnimationDirection(Vec2 movement) {
    constexpr const char* names[] = {"Right", "RightUp",  "Up",   "LeftUp",
                                     "Left",  "LeftDown", "Down", "RightDown"};
    if (movement == Vec2{}) return "LeftUp";
    auto sector = static_cast<int>(std::lround(std::atan2(movement.y, movement.x) / (M_PI / 4)));
    return names[(sector + 8) % 8];
}
