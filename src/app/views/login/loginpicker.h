// Popups before the login, in which the player must choose. A touch beside them only says so.
#pragma once
#include "engine/button.h"
#include "packages/mvc/viewbase.h"

void OpenLoginChoice(ViewBase& popup, const char* reminder = "请选择登录方式");

// The methods by which some channels' kits log in; the numbers are the kit's. Created with a function that
// gets one.
class LoginPicker : public ViewBase {
  protected:
    void onCreate(CallArgs args) override;
    void Offer(engine::Button& button, int method);
    void StayUntilLoggedIn();  // the kit's login may fail or be left: then the player chooses again

  private:
    script::Function choose_;
};
