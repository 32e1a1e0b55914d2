#include "app/controls/popup.h"
#include "app/views/login/loginpicker.h"

using namespace engine;

namespace {

// Selects the area before the first login on a channel whose account server has two areas.
class UIPlatSelectAreaLogin final : public ViewBase {
    Member<Button> btAreaOne{*this, "btAreaOne"}, btAreaTwo{*this, "btAreaTwo"}, btLogin{*this, "btLogin"};
    Member<Node> areaOneLight{*this, "areaOneLight"}, areaTwoLight{*this, "areaTwoLight"};
    int area = 1;

    void Select(int chosen) {
        area = chosen;
        areaOneLight->SetVisible(area == 0);
        areaTwoLight->SetVisible(area == 1);
    }
    void onCreate(CallArgs args) override {
        Select(1);
        btAreaOne->OnClick([this] { Select(0); });
        btAreaTwo->OnClick([this] { Select(1); });
        btLogin->OnClick([this, answer = args[0].AsFunction()] {
            CloseSecondaryView(*this);
            if (answer) answer(area);
        });
        OpenLoginChoice(*this);
    }
};

const ViewClass platSelectAreaLoginView{
    "uiplatselectarealogin", {.layout = "ui/clogin_area.csb"}, Make<UIPlatSelectAreaLogin>};

}  // namespace
