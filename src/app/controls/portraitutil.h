// Pictures on nodes that a screen already has: icons, icons that are clipped by a shape, figures and effects.
//
// Everything loads through the resource manager. A node remembers what it is meant to show now, so that a
// late load never shows an old picture. What it has shown stays referenced until the node is cleaned up.
#pragma once
#include <functional>
#include <string>

#include "engine/clipping.h"
#include "engine/radialprogress.h"
#include "engine/skeleton.h"
#include "engine/widget.h"

struct IconOptions {
    std::string stencil = {};  // "clipping/herohead": the icon is clipped by that picture
    std::string ext = ".png";  // "" when the name has its own ending
    engine::Vec2 anchor{0.5f, 0.5f};
    bool async = true;  // false: the icon is loaded and shown before the call returns
    bool exact = false;  // the name is a whole path or "#frame" and stays as it is
};

// Shows an icon on a node: "currency/gold" is "icon/currency/gold.png"; "#campaign/xiaocheng.png" is a frame
// of the sheet "campaign"; "" clears the icon. Returns false if the node shows that icon already.
bool SetIcon(engine::Node& node, const std::string& icon, const IconOptions& options = {});
// Sets a function that is called whenever SetIcon has changed the node's picture. A node has one for each
// key.
void SetIconCompleteCallBack(engine::Node& node, const std::string& key, std::function<void()> function);

// A new node that shows an icon.
engine::NodePtr GetIconNode(const std::string& name, float scale = 1, const std::string& stencilFile = {});

// Adds a node whose children are clipped by a picture. Returns null if the node has that stencil already.
engine::ClippingNode* CreateClipping(engine::Node& node, const std::string& stencilIcon,
                                     const IconOptions& options = {});

// Shows a soldier who stands idle. A tap on `click` lets the soldier strike once.
bool SetSoldierModel(engine::Node& node, const std::string& soldierModelId, engine::Widget* click = nullptr);

bool IsSkeletonExist(const std::string& path);
// Shows the skeleton in the folder `path`. Its animation runs in a loop, or once if `ended` is given. Each
// callback is called once, a frame after its event. "" removes the node's skeleton. Returns false if the node
// plays that animation already.
bool SetSkeletonAnima(engine::Node& node, const std::string& path, const std::string& animation = "animation",
                      std::function<void()> ended = nullptr, std::function<void()> started = nullptr);
std::string ShownSkeletonPath(
    const engine::Node& node);  // the last path for SetSkeletonAnima; "" without one

// The skeleton of a folder ("skeleton/ui/arrow"), released with its node.
std::shared_ptr<engine::Skeleton> SetSimpleSkeleton(engine::Node& parent, const std::string& folder);
// Plays a particle effect on a node, in place of its previous one. "" only ends the previous one.
void PlayTimePartical(engine::Node& node, const std::string& file, engine::Vec2 position = {},
                      double fadeIn = 1, double fadeOut = 0.25, float scale = 1);
// A layout that plays one of its animations in a loop.
engine::NodePtr CreateUIView(engine::Node& parent, const std::string& layout, const std::string& animation);
// Replaces the sprite by a round progress bar with the same picture.
std::shared_ptr<engine::RadialProgress> CreateRadialProgress(engine::Image& sprite);

// "Right", "RightUp", "Up", ... for the animation of something that moves that way.
const char* GetAnimationDirection(engine::Vec2 movement);
