// What an alert says and asks, in the layout "ui/base/alert_common.csb".
#pragma once
#include <functional>
#include <string>

#include "engine/richtext.h"

struct AlertWords {
    std::string text;                     // markup; looked up already, as the titles are
    std::string sureTitle, cancelTitle;   // "": what the buttons say already
    std::function<void()> sure, cancel;
    bool asks = false;                    // two buttons
    bool canSkip = false;                 // offers not to ask again
};

// With a "scText" around its text the layout becomes as high as that. What the screen can't hold scrolls.
void FillAlert(engine::Node& layout, const AlertWords& words);
// A text that its layout begins at the left stands in the middle of the width that it may have.
void ShowInMiddle(engine::RichText& text, const std::string& markup);
