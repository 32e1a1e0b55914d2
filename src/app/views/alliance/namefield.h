// Input field for an alliance's name or short name. The text is checked when the player finishes typing.
#pragma once
#include "engine/editbox.h"
#include "engine/image.h"
#include "packages/mvc/scope.h"
#include "rules/tables/inputcheck.h"

class NameField : public Scope {
  public:
    enum Kind { Name, TinyName };
    // `typed` runs for every change. The field limits the length of the text.
    void Setup(Kind kind, const std::string& text,
               std::function<void(const std::string& text)> typed = nullptr);
    bool CheckText();  // returns whether the text is valid; shows the error if not
    void ShowResult(const std::string& error);  // shows the error, or a tick for ""
    // The server's error in the player's language. The server reports a forbidden word as "keyWords:word".
    static std::string ErrorText(const std::string& error);
    const std::string& Text() const { return editText->GetText(); }

  private:
    void NotifyTyped() const;

    Member<engine::EditBox> editText{*this, "editText"};
    Member<engine::Text> lbError{*this, "lbError"};
    Member<engine::Image> imgResult{*this, "imgResult"};
    InputRule rule_;
    std::function<void(const std::string&)> typed_;
};
