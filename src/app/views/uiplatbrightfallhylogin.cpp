#include "app/views/login/loginpicker.h"

using engine::Button;

namespace {

class UIPlatBrightfallHyLogin final : public LoginPicker {
    Member<Button> btdenglu{*this, "btdenglu"}, btweixin{*this, "btweixin"}, btqq{*this, "btqq"};

    void onCreate(CallArgs args) override {
        LoginPicker::onCreate(args);
        SetLoginMethod(*btdenglu, 1);
        SetLoginMethod(*btweixin, 4);
        SetLoginMethod(*btqq, 5);
        StayUntilLoggedIn();
    }
};

const ViewClass platBrightfallHyLoginView{
    "uiplatbrightfallhylogin", {.layout = "ui/clogin_hy.csb"}, Make<UIPlatBrightfallHyLogin>};

}  // namespace
