// Popups: a dialog in the middle of the screen, over a dimmer that takes all touches beside it. A view
// is a popup if its descriptor has `.popup = true`. A view that needs other options calls
// OpenSecondaryView itself, in onCreate.
#pragma once
#include <functional>

#include "packages/mvc/viewbase.h"

struct PopupOptions {
    int dim = 128;  // 0 to 255
    int z = 2;  // alerts use 3
    std::function<void()> onTouchOutside = nullptr;  // called when a touch began and ended beside the popup
    bool anyTouch = false;  // true: onTouchOutside runs after every touch that the popup doesn't take
};

void OpenSecondaryView(engine::Node& parent, ViewBase& popup, PopupOptions options = {});
void OpenSecondaryView(ViewBase& popup, PopupOptions options = {});  // opens it over the running scene
void OpenDeclaredPopup(ViewBase& popup);  // does nothing if it has opened or closed itself already
void CloseSecondaryView(ViewBase& popup);  // does nothing if it is closing already
bool IsClosing(const engine::Node& popup);
void CloseAllSecondaryViews();  // closes the oldest one first
const std::vector<ViewBase*>& ShownSecondaryViews();
// `listener` is called when a popup has opened and when one has closed.
void OnSecondaryViewChange(Kept<void(ViewBase& popup)> listener);

// Calls the function after every touch of the screen, as long as the node lives. Without a node, a new one is
// added over the running scene.
void SetScreenTouch(std::function<void()> function, const engine::NodePtr& node = nullptr);

// Both functions search the running scene. FindSceneView returns the first direct child that is a view with
// this name. SearchUINode returns the first node with this name in the whole tree.
ViewPtr FindSceneView(const std::string& viewName);
engine::NodePtr SearchUINode(const std::string& name);
