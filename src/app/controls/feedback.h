// Everyday feedback: floating messages, alerts, confirmations.
#pragma once
#include <string>

#include "packages/mvc/viewbase.h"

// Shows a line of text that rises over the scene: a success in white, a refusal in red, each with its sound.
// The text is translated.
void FloatMsg(const std::string& text, bool success);
void FloatMsg(const std::string& text);  // shown in the layout's colour, without a sound
void FloatMsg(const std::string& text, base::Color color);

using Reply = Kept<void()>;

// Shows a text with one button, which closes the alert and then calls `ok`.
ViewPtr Alert(const std::string& text, Reply ok = nullptr, const std::string& okTitle = {},
              const engine::NodePtr& parent = nullptr);  // null: the running scene

struct Question {
    std::string text;  // markup
    Reply ok = nullptr, cancel = nullptr;
    std::string okTitle = {}, cancelTitle = {};
    script::Value skipTag = {};  // if set, the player may choose not to be asked again during this run
    script::Value replaceTag = {};  // if set, an open question with this tag is reused instead of a new one
    engine::NodePtr parent = nullptr;  // null: the running scene
};
// Asks the player a question with two buttons. Returns null if an open question was reused, or if the player
// has chosen not to be asked again. In the second case, `ok` has been called.
ViewPtr Confirm(const Question& question);

// The view that Alert and Confirm return.
class AlertView : public ViewBase {
  public:
    virtual bool ShowAlert(CallArgs args) = 0;  // false if it doesn't need to be shown
    script::Value replaceTag;
    bool skipClose = false;  // true: the code that has opened the alert closes it
    const script::Methods* ScriptMethods() const override;
};

// Shows alerts over everything else, one after the other. If the scene ends before the player has confirmed
// an alert, it is shown again on the next scene, as long as `matters` returns true.
void AlertImportant(const std::string& text, Reply ok = nullptr, const std::string& okTitle = {},
                    Kept<bool()> matters = nullptr);
void Announce(const std::string& text);  // shows the text in a panel that disappears with its scene
