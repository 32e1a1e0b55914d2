// The texts and buttons of an alert, for the layout "ui/base/alert_common.csb".
#pragma once
#include <functional>
#include <string>

#include "engine/richtext.h"

struct AlertWords {
    std::string text;                     // markup; already translated, like the titles
    std::string sureTitle, cancelTitle;   // "": the buttons keep the layout's titles
    std::function<void()> sure, cancel;
    bool asks = false;                    // a question with two buttons; false: an alert with one
    bool canSkip = false;                 // the player may choose not to be asked again
};

// Fills the layout of an alert with texts and buttons. If the layout has a scroll view "scText" around the
// text, the alert becomes as high as the text needs. A text that is too long for the screen scrolls.
void FillAlert(engine::Node& layout, const AlertWords& words);
// Sets a text. If its layout places it at the left, it is centred within its maximum width.
void ShowInMiddle(engine::RichText& text, const std::string& markup);
