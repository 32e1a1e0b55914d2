#include "app/controls/common/localization.h"
#include "app/controls/common/reports.h"
#include "app/controls/common/settings.h"
#include "app/controls/component/baseutil.h"
#include "app/controls/component/listening.h"
#include "app/models/login/loginmanager.h"
#include "app/views/login/firstscene.h"
#include "base/files.h"
#include "base/keyvalue.h"
#include "base/log.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "engine/timeline.h"

using namespace engine;

namespace {

std::string LoginFile() { return base::TheFiles().WritablePath() + "savedLogin.xml"; }

// The login scene: a developer's account box, or the progress of the channel's login, then the way into the game.
class MainScene final : public ViewBase {
    Member<Node> accountBg{*this, "accountBg"};
    Member<EditBox> inputAccount{*this, "inputAccount"};
    Member<Button> btLogin{*this, "btLogin"}, btAccountCenter{*this, "btAccountCenter"};
    Member<Text> lbSwitch{*this, "lbSwitch"}, lbDesc{*this, "lbDesc"};
    Member<Node> ndBar{*this, "ndBar"}, imgLoading{*this, "imgLoading"}, ndBlink{*this, "ndBlink"};
    Member<LoadingBar> processBar{*this, "processBar"};
    Member<Node> cheatBox{*this, "cheatBox"};
    Member<EditBox> inputIp{*this, "inputIp"}, inputPort{*this, "inputPort"};
    Member<Button> btOk{*this, "btOk"};

    LoginManager& login = GetManager<LoginManager>();
    std::optional<FirstSceneLoader> loader;
    std::string ip, port, account;
    int lastStage = 0;

    void onCreate(CallArgs) override {
        ShowLoadingArt(*getResourceNode());
        loader.emplace(*this, *processBar, *ndBlink);
        base::KeyValues saved = base::ReadKeyValues(LoginFile());
        auto read = [&](const char* key, const std::string& fallback) {
            return saved.contains(key) ? saved[key].text : fallback;
        };
        login.cltVersion = script::Value(read("cltVersion", "0")).Int();
        printInfo("client version %d", login.cltVersion);
        ip = read("ip", SettingText("SERVER_IP"));
        port = read("port", SettingText("SERVER_PORT"));
        std::string testNetwork = SettingText("TEST_SERVER_PREFIX");
        Hooks().testServer = !testNetwork.empty() && ip.starts_with(testNetwork);
        account = read("account", SettingText("DEV_DEFAULT_ACCOUNT"));
        OpenDeveloperBox();

        ListenPlayerDataChange(*this, {"platformInfo"}, [this] { ShowStage(); });
        ShowStage();
        ListenPlayerDataChange(*this, {"loginDesc"}, [this](const std::string&, const Change& change) {
            lbDesc->SetText(GetDesc(change.value.Text()));
        });
        login.lockReset = true;
    }

    void OpenDeveloperBox() {
        login.loginSta = Sta_LsAllocate;
        inputAccount->SetText(account);
        inputIp->SetText(ip);
        inputPort->SetText(port);
        for (Node* node : std::initializer_list<Node*>{&*btAccountCenter, &*lbSwitch, &*cheatBox, &*imgLoading, &*ndBar}) node->SetVisible(false);
        btLogin->OnClick([this] { Press(); });
        btOk->OnClick([this] { TakeServer(); });
    }

    void ShowStage() {
        int stage = login.loginSta;
        bool tryAgain = lastStage && stage == Sta_LsAllocate && !btLogin->IsVisible();  // refused, or the connection is lost
        if (stage == lastStage && !tryAgain) return;
        if (stage == Sta_LoginComplete && !btLogin->IsVisible()) EnterGame();
        if (tryAgain) {
            btLogin->SetVisible(true);
            lbDesc->SetVisible(false);
            imgLoading->SetVisible(false);
            ndBar->SetVisible(false);
        }
        lastStage = stage;
    }

    void Press() {
        std::string typed = inputAccount->GetText();
        if (Command(typed)) return;
        if (typed.size() > 8 && !Hooks().testServer) return FloatMsg("账号长度别超过8个字符", false);
        account = typed;
        Save();
        btLogin->SetVisible(false);
        accountBg->SetVisible(false);
        lbDesc->SetVisible(true);
        imgLoading->SetVisible(true);
        ndBar->SetVisible(true);
        loader->ShowPercent(0);
        if (Timeline* timeline = Timeline::Of(*getResourceNode())) timeline->Play("blink");
        if (login.loginSta == Sta_LoginComplete) return EnterGame();
        if (login.loginSta != Sta_LsAllocate) return;
        login.Connect(ip, std::atoi(port.c_str()));
        login.Login(account, SettingText("DEV_LOGIN_PASSWORD"));
    }

    // Words for developers in the account box.
    bool Command(const std::string& text) {
        std::string word = text;
        for (char& c : word) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
        if (text == "lanternfrogsy" || word == "lan") {
            cheatBox->SetVisible(true);
            return true;
        }
        if (text == "clearhotfixes" || word == "cle") {
            std::string folder = base::TheFiles().WritablePath();
            base::Files::RemovePath(folder + "qfz6update");
            base::Files::RemovePath(folder + "project.manifest");
            FloatMsg("DESTROY COMPLETE!", true);
            return true;
        }
        return text.starts_with("code:");
    }

    void TakeServer() {
        std::string typed = inputPort->GetText();
        int number = std::atoi(typed.c_str());
        if (std::to_string(number) != typed || number < 1 || number > 65535) return FloatMsg("端口必须为数字", false);
        ip = inputIp->GetText();
        port = typed;
        cheatBox->SetVisible(false);
        Save();
    }

    // Only this scene's own keys: others may have written theirs meanwhile.
    void Save() {
        base::KeyValues saved = base::ReadKeyValues(LoginFile());
        saved["ip"] = {ip, false};
        saved["port"] = {port, true};
        saved["account"] = {account, false};
        saved.erase("exitPlatform");
        base::WriteKeyValues(LoginFile(), saved);
    }

    void EnterGame() {
        lbDesc->SetText(GetDesc("进入游戏中..."));
        loader->Start();
    }
};

const ViewClass view{"MainScene",
                     {.layout = "ui/uimainscene.csb",
                      .autoLayout = true,
                      .resources = {{"spritesheets/common", "spritesheet", "spritesheets/common.plist"}},
                      .loadDirect = true},
                     Make<MainScene>};

}  // namespace
