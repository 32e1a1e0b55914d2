#include "app/controls/listening.h"
#include "app/controls/scenestack.h"
#include "app/controls/screenturn.h"
#include "app/models/login/loginmanager.h"
#include "app/views/login/firstscene.h"

using namespace engine;

namespace {

// Mends a lost connection without a question and goes on with the first scene.
class UIReconnect final : public ViewBase {
    Member<Node> imgLoading{*this, "imgLoading"}, ndBlink{*this, "ndBlink"};
    Member<LoadingBar> processBar{*this, "processBar"};

    LoginManager& login = GetManager<LoginManager>();
    std::optional<FirstSceneLoader> loader;

    void onCreate(CallArgs) override {
        HoldScreen(*this, Turn::Line);
        ShowLoadingArt(*getResourceNode());
        loader.emplace(*this, *processBar, *ndBlink);
        ListenPlayerDataChange(*this, {"platformInfo"}, [this] {
            if (login.loginSta != Sta_LoginComplete) return;
            imgLoading->SetVisible(true);
            loader->Start([] { scenestack.rootScene.clear(); });
        });
        if (login.loginSta >= Sta_LsAllocate)
            login.Connect();  // else the channel's kit has yet to log somebody in
    }
};

const ViewClass reconnectView{
    "uireconnect", {.layout = "ui/uireconnect.csb", .autoLayout = true}, Make<UIReconnect>};

}  // namespace
