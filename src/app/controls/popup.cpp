#include "app/controls/popup.h"

#include "app/controls/hastytap.h"
#include "app/controls/hintbase.h"
#include "app/controls/listening.h"
#include "app/controls/rooms.h"
#include "app/controls/screenturn.h"
#include "app/controls/scriptmodule.h"
#include "base/callback.h"
#include "base/log.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/image.h"
#include "engine/lackedbuttons.h"
#include "engine/picture.h"
#include "engine/standin.h"
#include "engine/touch.h"

using namespace engine;

namespace {

struct Popups {
    std::vector<ViewBase*> open;
    std::vector<std::function<void(ViewBase&)>> listeners;
    void CallListeners(ViewBase& popup) {
        for (auto& listener : std::vector(listeners)) base::RunGuarded("popup", [&] { listener(popup); });
    }
} popups;

struct PopupState {
    // Removes the popup from the list of open ones. Nothing else does so if the popup is destroyed with a
    // parent that was never on the screen.
    ~PopupState() { std::erase(popups.open, listed); }
    const ViewBase* listed = nullptr;
    std::shared_ptr<void> screen;  // subscription to changes of the screen's size
    std::weak_ptr<Node> catcher, dimmer;
    std::function<void()> onTouchOutside;
    bool beganOutside = false, beganEarly = false, closing = false;
};

void AddToOpenPopups(ViewBase& popup) {
    popups.open.push_back(&popup);
    popup.Attach<PopupState>().listed = &popup;
}

Vec2 ScreenCenter() {
    Size screen = TheEngine().VisibleSize();
    return {screen.width / 2, screen.height / 2};
}

std::shared_ptr<ColorLayer> AddDimmer(Node& parent, int z) {
    auto layer = New<ColorLayer>(Color{0, 0, 0, 0}, TheEngine().VisibleSize());
    layer->SetAnchor({0, 0});
    layer->SetPosition(parent.ToLocal({0, 0}));
    parent.AddChild(layer, z);
    return layer;
}

NodePtr AddTouchCatcher(Node& parent, ViewBase& popup, const PopupOptions& options) {
    auto node = New<Node>();
    auto* state = &popup.Attach<PopupState>();
    auto isOutside = [&popup](const Touch& touch) { return !popup.WorldBox().Contains(touch.position); };
    bool any = options.anyTouch;
    node->ListenTouch({.began =
                           [=, &popup](const Touch& touch) {
                               state->beganOutside = isOutside(touch);
                               state->beganEarly = HasJustAppeared(popup);
                               return true;
                           },
                       .ended =
                           [=](const Touch& touch) {
                               auto call = state->onTouchOutside;
                               if (call && !state->beganEarly &&
                                   (any || (state->beganOutside && isOutside(touch))))
                                   call();
                               return false;
                           },
                       .dragPolicy = TouchListener::DragPolicy::Stops});
    parent.AddChild(node, options.z);
    return node;
}

// Frees pictures that only this popup has shown, if textures need much memory. Otherwise, they are freed at
// the end of the scene. That may be late, because players may stay in their city for an hour and open
// everything.
void FreeUnusedPictures() {
    constexpr size_t enough = 75'000'000, more = 5'000'000;
    static size_t rest = 0;  // memory that textures still needed after the last purge, in bytes
    rest = std::min(rest, Texture::ByteCount());
    if (Texture::ByteCount() < std::max(enough, rest + more)) return;
    KeepLastRoomOnly();
    ThePictures().PurgeUnused();
    rest = Texture::ByteCount();
}

bool HasCloseButton(const Node& node) {
    const bool isWay = IsCloseButton(node) || node.StoredName().ends_with("@btCloseSecond");
    return (isWay && dynamic_cast<const Widget*>(&node)) ||  // only widgets take taps
           std::ranges::any_of(node.Children(), [](const NodePtr& child) { return HasCloseButton(*child); });
}

// Adds a close button to a popup whose layout lacks one. It closes the popup without any help from
// the view's own code.
void AddCloseButton(ViewBase& popup) {
    ReportMissingNode(popup, "btClose");
    const NodePtr button = AddStandIn(popup, "btClose", MakeNewNode<Button>);
    static_cast<Button&>(*button).OnClick([&popup] { CloseSecondaryView(popup); });
}

void OnPopupRemoved(ViewBase& popup) {
    std::erase(popups.open, &popup);
    auto& state = popup.Attach<PopupState>();
    state.onTouchOutside = nullptr;
    state.screen = nullptr;
    if (NodePtr catcher = state.catcher.lock()) catcher->ForgetTouches();
    // Removes the popup's dimmer and touch catcher in the next frame, because the popup may be removed
    // together with its scene.
    CallLater([catcher = state.catcher, dimmer = state.dimmer] {
        for (const auto& companion : {catcher, dimmer})
            if (NodePtr node = companion.lock()) node->RemoveFromParent();
        FreeUnusedPictures();
    });
    popups.CallListeners(popup);
}

}  // namespace

void OpenSecondaryView(Node& parent, ViewBase& popup, PopupOptions options) {
    HintBase::CloseHint();  // it would lie over the popup
    TheEngine().touches.CancelAll();  // releases buttons below the popup that another finger holds
    auto& state = popup.Attach<PopupState>();
    state = {};
    state.onTouchOutside = options.onTouchOutside;
    if (!state.onTouchOutside && HasMissingButton(popup))
        state.onTouchOutside = [&popup] { CloseSecondaryView(popup); };
    state.catcher = AddTouchCatcher(parent, popup, options);
    auto dimmer = AddDimmer(parent, options.z);
    dimmer->Run(FadeTo(0.15, static_cast<uint8_t>(options.dim)));
    state.dimmer = dimmer;
    popup.ScriptSet("grayNode_", dimmer);

    // The layout grows from the middle of the screen.
    if (popup.GetClass().autoLayout && popup.getResourceNode())
        popup.getResourceNode()->SetAnchor({0.5f, 0.5f});
    popup.SetPosition(parent.ToLocal(ScreenCenter()));
    state.screen = TheEngine().OnScreenChange([&popup, dimmer = std::weak_ptr(dimmer)] {
        if (!popup.Parent()) return;
        popup.SetPosition(popup.Parent()->ToLocal(ScreenCenter()));
        if (auto cover = dimmer.lock()) cover->SetSize(TheEngine().VisibleSize());
    });
    popup.SetEffectScale(0.4f);
    popup.SetOpacity(51);
    parent.AddChild(popup.Self(), options.z);
    popup.Run(Sequence(
        {Parallel({FadeTo(0.1, 255), EffectScaleTo(0.1, 1.1f)}), EffectScaleTo(1 / 15.0, 1), Call([&popup] {
             printInfo("open view complete");
             popups.CallListeners(popup);
         })}));
    AddToOpenPopups(popup);
    HoldScreen(popup, ScreenPriority::News);
    popup.OnCleanup([&popup] { OnPopupRemoved(popup); });
}

void OpenSecondaryView(ViewBase& popup, PopupOptions options) {
    OpenSecondaryView(*TheEngine().RunningScene(), popup, std::move(options));
}

void OpenDeclaredPopup(ViewBase& popup) {
    if (popup.Parent() || popup.Attach<PopupState>().closing) return;
    PopupOptions options;
    if (popup.GetClass().closesOutside)
        options.onTouchOutside = [&popup] { CloseSecondaryView(popup); };
    else if (!HasCloseButton(popup))
        AddCloseButton(popup);
    OpenSecondaryView(popup, std::move(options));
}

void CloseSecondaryView(ViewBase& popup) {
    std::erase(popups.open, &popup);
    auto& state = popup.Attach<PopupState>();
    if (std::exchange(state.closing, true) || !popup.Parent()) return;
    ReleaseScreen(popup, ScreenPriority::News);
    // Nothing in the popup can be pressed any more, not even by another finger.
    TheEngine().touches.CancelAll();
    auto cover = New<Node>();
    cover->ListenTouch(
        {.began = [](const Touch&) { return true; }, .dragPolicy = TouchListener::DragPolicy::Stops});
    popup.AddChild(cover, 10);
    if (NodePtr dimmer = state.dimmer.lock()) dimmer->Run(FadeTo(0.15, 0));
    popup.StopActions();
    popup.Run(Sequence(
        {EffectScaleTo(1 / 15.0, 1.1f), Parallel({EffectScaleTo(0.1, 0.4f), FadeTo(0.1, 0)}), RemoveSelf()}));
}

bool IsClosing(const Node& popup) {
    const auto* state = popup.Attached<PopupState>();
    return state && state->closing;
}

void CloseAllSecondaryViews() {
    while (!popups.open.empty()) CloseSecondaryView(*popups.open.front());
}

const std::vector<ViewBase*>& ShownSecondaryViews() { return popups.open; }
void OnSecondaryViewChange(Kept<void(ViewBase&)> listener) {
    popups.listeners.push_back(std::move(listener));
}

static const ScriptModule openPopups{
    "component.secondaryview",
    {{"StackAdd", script::Method<[](const script::Value&, ViewBase& popup) { AddToOpenPopups(popup); }>},
     {"StackRemove", script::Method<[](const script::Value&, ViewBase& popup) {
          const auto first = std::ranges::find(popups.open, &popup);
          if (first != popups.open.end()) popups.open.erase(first);
      }>}}};

void SetScreenTouch(std::function<void()> function, const NodePtr& wanted) {
    NodePtr node = wanted;
    if (!node) {
        node = New<Node>();
        TheEngine().RunningScene()->AddChild(node, 101);
    }
    node->ListenTouch(
        {.began = [](const Touch&) { return true; },
         // A base::Callback lives until its call has returned, even if the function removes the node.
         .ended =
             [call = base::Callback<void()>(std::move(function))](const Touch&) {
                 call();
                 return false;
             },
         .dragPolicy = TouchListener::DragPolicy::Stops});
}

NodePtr SearchUINode(const std::string& name) {
    Node* scene = TheEngine().RunningScene();
    return scene ? scene->Find(name) : nullptr;
}

ViewPtr FindSceneView(const std::string& viewName) {
    if (Node* scene = TheEngine().RunningScene())
        for (const NodePtr& child : scene->Children())
            if (child->Name() == viewName) return std::dynamic_pointer_cast<ViewBase>(child);
    return nullptr;
}
