// What an alert says and asks, in the layout "ui/base/alert_common.csb".
#pragma once
#include <functional>
#include <string>

#include "engine/node.h"

struct AlertWords {
    std::string text;                     // markup; looked up already, as the titles are
    std::string sureTitle, cancelTitle;   // "": what the buttons say already
    std::function<void()> sure, cancel;
    bool asks = false;                    // two buttons
    bool canSkip = false;                 // offers not to ask again
};

// The layout becomes as high as its text. What the screen can't hold scrolls.
void FillAlert(engine::Node& layout, const AlertWords& words);
