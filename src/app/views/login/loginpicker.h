// Opens a popup before the login in which the player must choose. A touch outside the
// popup only shows `reminder`.
#pragma once
#include "engine/button.h"
#include "packages/mvc/viewbase.h"

void OpenLoginChoice(ViewBase& popup, const char* reminder = "请选择登录方式");

// Selects a login method in the kits of some channels. The methods' numbers are defined by the kit. args:
// callback that gets the number.
class LoginPicker : public ViewBase {
  protected:
    void onCreate(CallArgs args) override;
    void SetLoginMethod(engine::Button& button, int method);
    // Closes after the kit's login; until then the player can choose again, for example after a failure.
    void StayUntilLoggedIn();

  private:
    script::Function choose_;
};
