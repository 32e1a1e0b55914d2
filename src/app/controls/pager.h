// Pages through a list with two arrows and, optionally, swipes.
#pragma once
#include <functional>
#include <string>

#include "engine/widget.h"

struct Pager {
    engine::Node& view;
    engine::Widget &left, &right;
    int count;
    std::function<void(int index)> show;  // `index` counts from 0
    int start = 0;
    bool managesArrows = false;  // hides the arrows at the ends of the list
    bool swipes = false;
    engine::Node* sliding = nullptr;  // the node that slides; null: the view
};
void SetSwapDataAction(Pager pager);
// For a list that has changed: sets the current index and the number of pages, without showing a page again.
void SetCurrentPage(engine::Node& view, int index, int count);
// Slides to a page as the arrows do; `show` must show it. If `page` is -1, `show` shows something that isn't
// one of the pages, and the arrows continue from the page before it.
void SlideToPage(engine::Node& view, int page, std::function<void()> show);
