#include "app/controls/popup.h"
#include "app/views/login/loginpicker.h"

using engine::Button;

namespace {

class UIPlatYarrowinLogin final : public ViewBase {
    Member<Button> btPlatQQ{*this, "btPlatQQ"}, btPlatWX{*this, "btPlatWX"};

    void onCreate(CallArgs args) override {
        auto offer = [this, choose = args[0].AsFunction()](Button& button, int method) {
            button.OnClick([this, choose, method] {
                CloseSecondaryView(*this);
                if (choose) choose(method);
            });
        };
        offer(*btPlatQQ, 1);
        offer(*btPlatWX, 2);
        OpenLoginChoice(*this);
    }
};

const ViewClass platYarrowinLoginView{
    "uiplatyarrowinlogin", {.layout = "ui/clogin_qq.csb"}, Make<UIPlatYarrowinLogin>};

}  // namespace
