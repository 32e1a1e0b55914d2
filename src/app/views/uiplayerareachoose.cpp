#include "app/controls/popup.h"
#include "app/models/channel/channelmanager.h"
#include "app/views/login/loginpicker.h"

using namespace engine;

namespace {

// Selects the area of the channel's account server in the player's settings. The callback runs however the
// popup is closed.
class UIPlayerAreaChoose final : public ViewBase {
    Member<Widget> lyAreaOne{*this, "lyAreaOne"}, lyAreaTwo{*this, "lyAreaTwo"};
    Member<Node> areaOneLight{*this, "areaOneLight"}, areaTwoLight{*this, "areaTwoLight"};
    Member<Button> btConfirm{*this, "btConfirm"}, btnClose{*this, "btnClose"};
    int area = 0;

    void Select(int chosen) {
        area = chosen;
        areaOneLight->SetVisible(area == 0);
        areaTwoLight->SetVisible(area == 1);
    }
    void onCreate(CallArgs args) override {
        Select(Channel().area.gameSvrGrp.value_or(0));
        lyAreaOne->OnClick([this] { Select(0); });
        lyAreaTwo->OnClick([this] { Select(1); });
        auto confirm = [this, answer = args[0].AsFunction()] {
            CloseSecondaryView(*this);
            if (answer) answer(area);
        };
        btConfirm->OnClick(confirm);
        btnClose->OnClick(confirm);
        OpenLoginChoice(*this, "请选择区服后登录");
    }
};

const ViewClass playerAreaChooseView{
    "uiplayerareachoose", {.layout = "ui/playerinfo/playerinfo_area.csb"}, Make<UIPlayerAreaChoose>};

}  // namespace
