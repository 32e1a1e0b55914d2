#include "app/views/login/loginpicker.h"

#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/models/login/loginmanager.h"
#include "engine/engine.h"

void OpenLoginChoice(ViewBase& popup, const char* reminder) {
    OpenSecondaryView(popup, {.onTouchOutside = [reminder] { FloatMsg(reminder, true); }});
}

void LoginPicker::onCreate(CallArgs args) {
    choose_ = args[0].AsFunction();
    OpenLoginChoice(*this);
}

void LoginPicker::SetLoginMethod(engine::Button& button, int method) {
    button.OnClick([this, method] {
        if (choose_) choose_(method);
    });
}

void LoginPicker::StayUntilLoggedIn() {
    auto closeWhenDone = [this] {
        if (GetManager<LoginManager>().loginSta >= Sta_PlatLogined) CloseSecondaryView(*this);
    };
    ListenPlayerDataChange(*this, {"platformInfo"}, closeWhenDone);
    closeWhenDone();
}
