#include "app/views/login/loginpicker.h"

using engine::Button;

namespace {

class UIPlatBrightfallEnLogin final : public LoginPicker {
    Member<Button> btdenglu{*this, "btdenglu"}, btgoogle{*this, "btgoogle"}, btfacebook{*this, "btfacebook"};

    void onCreate(CallArgs args) override {
        LoginPicker::onCreate(args);
        SetLoginMethod(*btdenglu, 1);
        SetLoginMethod(*btgoogle, 2);
        SetLoginMethod(*btfacebook, 3);
        StayUntilLoggedIn();
    }
};

const ViewClass platBrightfallEnLoginView{
    "uiplatbrightfallenlogin", {.layout = "ui/clogin_en.csb"}, Make<UIPlatBrightfallEnLogin>};

}  // namespace
