// The two names of an alliance, checked while and after the player types them.
#pragma once
#include "rules/tables/inputcheck.h"
#include "engine/editbox.h"
#include "engine/image.h"
#include "packages/mvc/scope.h"

class NameField : public Scope {
  public:
    enum Kind { Name, TinyName };
    // `typed` is told of every text. It doesn't get too long.
    void Begin(Kind kind, const std::string& text,
               std::function<void(const std::string& text)> typed = nullptr);
    bool Check();                           // and shows what is wrong
    void Report(const std::string& error);  // "": all is well
    const std::string& Text() const { return editText->GetText(); }

  private:
    void Tell() const;

    Member<engine::EditBox> editText{*this, "editText"};
    Member<engine::Text> lbError{*this, "lbError"};
    Member<engine::Image> imgResult{*this, "imgResult"};
    InputRule rule_;
    std::function<void(const std::string&)> typed_;
};
