#include "app/controls/listening.h"
#include "app/controls/scenestack.h"
#include "app/controls/screenturn.h"
#include "app/models/login/loginmanager.h"
#include "app/views/login/firstscene.h"

using namespace engine;

namespace {

// Restores a lost connection without asking the player and continues with the first scene.
class UIReconnect final : public ViewBase {
    Member<Node> imgLoading{*this, "imgLoading"}, ndBlink{*this, "ndBlink"};
    Member<LoadingBar> processBar{*this, "processBar"};

    LoginManager& login = GetManager<LoginManager>();
    std::optional<FirstSceneLoader> loader;

    void onCreate(CallArgs) override {
        HoldScreen(*this, ScreenPriority::Announcement);
        ShowLoadingArt(*getResourceNode());
        loader.emplace(*this, *processBar, *ndBlink);
        ListenPlayerDataChange(*this, {"platformInfo"}, [this] {
            if (login.loginSta != Sta_LoginComplete) return;
            imgLoading->SetVisible(true);
            loader->Start([] { scenestack.rootScene.clear(); });
        });
        if (login.loginSta >= Sta_LsAllocate)
            login.Connect();  // otherwise the channel's kit has to log in first
    }
};

const ViewClass reconnectView{
    "uireconnect", {.layout = "ui/uireconnect.csb", .autoLayout = true}, Make<UIReconnect>};

}  // namespace
