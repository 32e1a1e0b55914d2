// Pages through a list with two arrows and, when wanted, swipes.
#pragma once
#include <functional>
#include <string>

#include "engine/widget.h"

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
// The same movement to any page, or with -1 to something that isn't among them: the arrows go on from the
// present one.
void SlideToPage(engine::Node& view, int page, std::function<void()> show);
