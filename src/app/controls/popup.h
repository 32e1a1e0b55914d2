// Popups: a dialog in the middle of the screen, over a dimmer that takes all touches beside it. A view is one
// when its descriptor says `.popup = true`. What the descriptor can't say it opens itself, in onCreate.
#pragma once
#include <functional>

#include "packages/mvc/viewbase.h"

struct PopupOptions {
    int dim = 128;  // 0 to 255
    int z = 2;  // alerts stand at 3
    std::function<void()> onTouchOutside = nullptr;  // after a touch that began and ended beside the popup
    bool anyTouch = false;  // ... or after every touch that the popup itself doesn't take
};

void OpenSecondaryView(engine::Node& parent, ViewBase& popup, PopupOptions options = {});
void OpenSecondaryView(ViewBase& popup, PopupOptions options = {});  // over the running scene
void OpenDeclaredPopup(ViewBase& popup);  // unless it has opened or closed itself already
void CloseSecondaryView(ViewBase& popup);  // does nothing while it closes already
bool IsClosing(const engine::Node& popup);
void CloseAllSecondaryViews();  // oldest first
const std::vector<ViewBase*>& OpenSecondaryViews();
// Called when a popup has opened and when one has gone.
void OnSecondaryView(std::function<void(ViewBase& popup)> listener);

// Every touch of the screen ends in the function, while the node lives: a new one over the running scene when
// absent.
void SetScreenTouch(std::function<void()> function, const engine::NodePtr& node = nullptr);

// On the running scene: its first direct child that is a view of this name; a node anywhere.
ViewPtr FindSceneView(const std::string& viewName);
engine::NodePtr SearchUINode(const std::string& name);
