// Everyday feedback: float messages, alerts, confirmations.
#pragma once
#include <functional>
#include <string>

#include "packages/mvc/viewbase.h"

// A line that rises over the scene: a success in white, a refusal in red, each with its sound. The text is looked up.
void FloatMsg(const std::string& text, bool success);
void FloatMsg(const std::string& text);  // in the layout's colour, silent
void FloatMsg(const std::string& text, base::Color color);

using Reply = std::function<void()>;

// One button; it closes the alert and then runs the action.
ViewPtr Alert(const std::string& text, Reply ok = nullptr, const std::string& okTitle = {},
              const engine::NodePtr& parent = nullptr);  // the running scene

struct Question {
    std::string text;  // markup
    Reply ok = nullptr, cancel = nullptr;
    std::string okTitle = {}, cancelTitle = {};
    script::Value skipTag = {};  // any: the player may tick that he isn't asked again during this run
    script::Value replaceTag =
        {};  // any: fills the open question of this tag instead of showing a second one
    engine::NodePtr parent = nullptr;  // the running scene
};
// Null when an open one was filled anew, or when the player wants no question: then `ok` has run.
ViewPtr Confirm(const Question& question);

// What both return.
class AlertView : public ViewBase {
  public:
    virtual bool ShowAlert(CallArgs args) = 0;  // false when it needn't be shown
    script::Value replaceTag;
    bool skipClose = false;  // whoever opened the alert closes it
    const script::Methods* ScriptMethods() const override;
};

// Over whatever shows, one after the other. Whoever hasn't read it before its scene went reads it on the next one, while it matters.
void AlertImportant(const std::string& text, Reply ok = nullptr, const std::string& okTitle = {},
                    std::function<bool()> matters = nullptr);
void Announce(const std::string& text);  // a panel that goes with its scene
