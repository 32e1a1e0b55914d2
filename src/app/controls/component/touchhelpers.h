// Things that move by touches or time.
#pragma once
#include <functional>
#include <string>

#include "engine/widget.h"

// Floats the node up from its position inside the parent and removes it; earlier ones from there make room.
void FloatView(engine::Node& parent, const engine::NodePtr& node);

// Pages through a list with two arrows and, when wanted, swipes.
struct Pager {
    engine::Node& view;
    engine::Widget &left, &right;
    int count;
    std::function<void(int index)> show;  // from 0
    int start = 0;
    bool managesArrows = false;  // they hide at the ends
    bool swipes = false;
    engine::Node* sliding = nullptr;  // what moves aside; the view when absent
};
void SetSwapDataAction(Pager pager);
// The list has changed: where it stands now and how long it is. Nothing is shown anew.
void SetSwapPlace(engine::Node& view, int index, int count);
// The same movement to any page, or with -1 to something that isn't among them: the arrows go on from the present one.
void SlideToPage(engine::Node& view, int page, std::function<void()> show);

// Every touch of the screen ends in the function, while the node lives: a new one over the running scene when absent.
void SetScreenTouch(std::function<void()> function, const engine::NodePtr& node = nullptr);

// One particle effect at a time on a node; "" ends it.
void PlayTimePartical(engine::Node& node, const std::string& file, engine::Vec2 position = {}, double fadeIn = 1,
                      double fadeOut = 0.25, float scale = 1);

// A layout that plays one of its animations in a loop.
engine::NodePtr CreateUIView(engine::Node& parent, const std::string& layout, const std::string& animation);

engine::NodePtr SearchUINode(const std::string& name);  // anywhere on the running scene

// "Right", "RightUp", "Up", ... for the animation of something that moves that way.
const char* GetAnimationDirection(engine::Vec2 movement);
