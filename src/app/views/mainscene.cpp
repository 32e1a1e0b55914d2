#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/reports.h"
#include "app/controls/screenturn.h"
#include "app/models/channel/channelmanager.h"
#include "app/models/login/savedlogin.h"
#include "app/views/base/features.h"
#include "app/views/login/backkey.h"
#include "app/views/login/devcommands.h"
#include "app/views/login/firstscene.h"
#include "base/log.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "engine/engine.h"
#include "engine/timeline.h"
#include "packages/mvc/framemonitor.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"
#include "rules/tables/settings.h"

using namespace engine;
using script::Table;

namespace {

// The login scene: an account box for developers, or the progress of the channel's
// login. Then enters the game.
class MainScene final : public ViewBase {
    Member<Node> accountBg{*this, "accountBg"};
    Member<EditBox> inputAccount{*this, "inputAccount"};
    Member<Button> btLogin{*this, "btLogin"}, btAccountCenter{*this, "btAccountCenter"};
    Maybe<Button> btServer{*this, "btServer"};
    Member<Text> lbSwitch{*this, "lbSwitch"}, lbDesc{*this, "lbDesc"};
    Maybe<Node> ndBar{*this, "ndBar"};
    Member<Node> imgLoading{*this, "imgLoading"}, ndBlink{*this, "ndBlink"};
    Member<LoadingBar> processBar{*this, "processBar"};
    Member<Node> cheatBox{*this, "cheatBox"};
    Member<EditBox> inputIp{*this, "inputIp"}, inputPort{*this, "inputPort"};
    Member<Button> btOk{*this, "btOk"};

    LoginManager& login = GetManager<LoginManager>();
    ChannelManager& channel = Channel();
    std::optional<FirstSceneLoader> loader;
    std::string ip, port, account;
    // Where `ip` and `port` are from: the id of a server in the list, `typedServer`, `temporaryServer`, or ""
    // for the built-in settings.
    std::string serverFrom;
    bool byChannel = false;  // false: a developer types the account
    // Tag of the action that shows the login button after a while, so that only this action is stopped.
    static constexpr int showButtonTag = 1;
    int lastStage = 0;
    bool pressed = false;  // the player has pressed the login button and waits for the game
    bool hasServer = false;  // the player has selected a server

    void onCreate(CallArgs) override {
        HoldScreen(*this, ScreenPriority::Announcement);
        ShowLoadingArt(*getResourceNode());
        loader.emplace(*this, *processBar, *ndBlink);
        base::KeyValues saved = ReadSavedLogin();
        auto read = [&](const char* key, const std::string& fallback) {
            return saved.contains(key) ? saved[key].text : fallback;
        };
        login.cltVersion = script::Value(read("cltVersion", "0")).Int();
        printInfo("client version %d", login.cltVersion);
        if (IsTestServer(read("ip", ""))) channel.SetUsePlatform(false);
        byChannel = channel.IsUsePlatform();
        RestoreServerAddress(saved);
        account = read("account", SettingText("DEV_DEFAULT_ACCOUNT"));
        Hooks().testServer = !byChannel && IsTestServer(ip);
        if (Hooks().testServer) {
            TheEngine().showsStatistics = true;
            NotifyDispatch.StartDebug();
            GameMoniter.Init();
        }
        for (Node* node : std::initializer_list<Node*>{&*btAccountCenter, &*lbSwitch, &*imgLoading, &*ndBar})
            node->SetVisible(false);
        ShowServerBox(false);
        btLogin->OnClick([this] { StartLogin(); });
        btOk->OnClick([this] { UseServer(); });
        btServer->OnClick([this] { ChooseServer(); });
        byChannel ? StartChannelLogin() : OpenDeveloperBox();

        ListenPlayerDataChange(*this, {"platformInfo"}, [this] { ShowLoginStage(); });
        ShowLoginStage();
        ListenPlayerDataChange(*this, {"loginDesc"}, [this](const std::string&, const Change& change) {
            lbDesc->SetText(GetDesc(change.value.Text()));
        });
        login.lockReset = true;
    }

    // Sets the address of the server that was used last. The address of a server in the list can change, so a
    // saved address is only used if the player typed it or the program was started with it.
    void RestoreServerAddress(base::KeyValues& saved) {
        ip = SettingText("SERVER_IP");
        port = SettingText("SERVER_PORT");
        serverFrom = saved[serverFromKey].text;
        if (serverFrom.empty())
            std::istringstream(saved["lastServers"].text) >> serverFrom;  // saved by an older version
        const std::map<int64_t, Table> servers = Servers();
        if (serverFrom == typedServer || serverFrom == temporaryServer || IsTestServer(saved["ip"].text)) {
            if (!saved["ip"].text.empty()) ip = saved["ip"].text;
            if (IsPort(saved["port"].text)) port = saved["port"].text;
        } else if (const auto row = servers.find(std::atoll(serverFrom.c_str())); row != servers.end()) {
            ip = row->second.Text("ip");
            port = row->second.Text("port");
        }
    }

    static bool IsPort(const std::string& text) {
        int number = std::atoi(text.c_str());
        return std::to_string(number) == text && number >= 1 && number <= 65535;
    }

    static bool IsTestServer(const std::string& address) {
        std::string network = SettingText("TEST_SERVER_PREFIX");
        return !network.empty() && address.starts_with(network);
    }

    void OpenDeveloperBox() {
        login.loginSta = Sta_LsAllocate;
        ShowLoginButton(true);
        inputAccount->SetText(account);
        inputIp->SetText(ip);
        inputPort->SetText(port);
    }

    static std::map<int64_t, Table> Servers() {
        std::map<int64_t, Table> servers;
        for (const script::Entry& row : Setting("SERVERS").AsTable().Entries())
            servers.emplace(row.value["lsServerId"].Int(), row.value.AsTable());
        return servers;
    }

    void ChooseServer() {
        Table servers = Table::New(), last = Table::New();
        for (const auto& [id, row] : Servers()) servers.Set(id, row);
        std::istringstream remembered(GetLoginParam("lastServers"));
        for (int64_t id; remembered >> id;) last.Append(id);
        OpenFeature("uiloginselectserver", servers, last, ServerTime(), WeakCallback([this](CallArgs args) {
                        UseServer(Servers().at(args[0].Int()));
                        if (!btServer) StartLogin();
                        return script::Value(true);
                    }));
    }
    void UseServer(const Table& server) {
        hasServer = true;
        ip = server.Text("ip");
        port = server.Text("port");
        btServer->SetTitle(server.Text("lsServerName"));
        std::string id = serverFrom = server.Text("lsServerId"), last = id;
        std::istringstream remembered(GetLoginParam("lastServers"));
        for (std::string other; remembered >> other;)
            if (other != id) last += " " + other;
        SetLoginParams({{"lastServers", base::KeyValue{last, false}}});
    }

    void StartChannelLogin() {
        HideAccountBox();
        ShowLoginButton(false);
        btAccountCenter->OnClick([this] { channel.DoPlatformOpt(OptTp_AccountCenter); });
        ListenBackKey();
        if (channel.platformInfo.status == 0)
            return channel.DoPlatformOpt(OptTp_PreInit);  // the channel's kit hasn't reported a status yet
        lastStage = login.loginSta;
        NotifyChannelWhenShown();
    }

    // Tells the channel as soon as this scene is shown. After a return to the login scene, the channel's
    // pending operations wait for that.
    void NotifyChannelWhenShown() {
        CallLater(WeakCallback([this] {
                      if (FindSceneView("MainScene").get() != this) return NotifyChannelWhenShown();
                      channel.OnLoginSceneShown();
                  }),
                  0.1);
    }

    void ShowLoginStage() {
        int stage = login.loginSta, former = std::exchange(lastStage, stage);
        // If a connection fails immediately, the stage is the same as before the player pressed the button,
        // but the button has to appear again.
        bool failedAtOnce = pressed && stage == Sta_LsAllocate;
        if (stage == former && !failedAtOnce) return;
        if (stage == Sta_PlatBeforeLogin) {
            constexpr int hasCenter = 2;
            lbSwitch->SetVisible(channel.CanLogOut());
            btAccountCenter->SetVisible(channel.platformInfo.params.Int("platSupport") & hasCenter);
            ShowStatusText("平台登录中...");
        } else if (stage == Sta_PlatLogined) {
            ShowLoginButton(false);
            ShowStatusText("账号登录中...");
        } else if (stage == Sta_LoginComplete && pressed) {
            return EnterGame();
        }
        bool isAllocated =
            former && (stage == Sta_LsAllocate || (former <= Sta_PlatLogined && stage > Sta_LsAllocate));
        if (!isAllocated) return;
        pressed = false;
        ShowLoginButton(true);
        for (Node* node : std::initializer_list<Node*>{&*lbDesc, &*imgLoading, &*ndBar})
            node->SetVisible(false);
        if (!byChannel) return;
        account = channel.PlatformParam("loginAccName");
        ip = channel.PlatformParam("loginIp");
        port = channel.PlatformParam("loginPort");
    }

    // Hides the account box and its input field, which some layouts place beside the box.
    void HideAccountBox() {
        accountBg->SetVisible(false);
        inputAccount->SetVisible(false);
    }
    void ShowServerBox(bool show) {
        for (Node* node : std::initializer_list<Node*>{&*cheatBox, &*inputIp, &*inputPort})
            node->SetVisible(show);
    }
    void ShowLoginButton(bool show) {
        btLogin->StopAction(showButtonTag);
        btLogin->SetVisible(show);
        btServer->SetVisible(show && !byChannel && Servers().size() > 1);
    }
    void ShowStatusText(const char* text) {
        lbDesc->SetVisible(true);
        lbDesc->SetText(GetDesc(text));
    }

    void StartLogin() {
        if (!(byChannel ? IsChannelReady() : ReadTypedAccount())) return;
        // In layouts without a button for the server list, the login button opens the list first.
        if (!btServer && !byChannel && !hasServer && Servers().size() > 1) return ChooseServer();
        Save();
        pressed = true;
        ShowLoginButton(false);
        HideAccountBox();
        for (Node* node : std::initializer_list<Node*>{&*lbDesc, &*imgLoading, &*ndBar})
            node->SetVisible(true);
        loader->ShowPercent(0);
        Timeline::Of(*getResourceNode()).Play("blink");
        if (login.loginSta == Sta_LoginComplete) return EnterGame();
        if (login.loginSta != Sta_LsAllocate) return;
        if (byChannel) return login.Connect();
        login.DoDisConnect();  // a running reconnect may already have logged in
        login.Connect(ip, std::atoi(port.c_str()));
        login.Login(account, SettingText("DEV_LOGIN_PASSWORD"));
    }

    bool ReadTypedAccount() {
        if (SettingText("DEV_LOGIN_PASSWORD").empty())
            return FloatMsg("未登录", false), false;  // not a developers' build
        std::string typed = inputAccount->GetText();
        DevCommand command = RunDevCommand(typed);
        if (command == DevCommand::ServerBox) ShowServerBox(true);
        if (command != DevCommand::None) return false;
        if (typed.empty()) return FloatMsg("账号不存在", false), false;
        if (typed.size() > 8 && !Hooks().testServer) return FloatMsg("账号长度别超过8个字符", false), false;
        account = typed;
        return true;
    }

    bool IsChannelReady() {
        if (channel.platformInfo.status == Sta_PlatBeforeLogin) {
            channel.DoPlatformOpt(OptTp_Login);
            ShowLoginButton(false);
            btLogin->Run(Sequence({Wait(10), Show()}), showButtonTag);
            return false;
        }
        if (login.loginSta < Sta_LsAllocate) return FloatMsg("未登录", false), false;
        return true;
    }

    void UseServer() {
        std::string typed = inputPort->GetText();
        if (!IsPort(typed)) return FloatMsg("端口必须为数字", false);
        ip = inputIp->GetText();
        port = typed;
        serverFrom = typedServer;
        hasServer = true;
        ShowServerBox(false);
        Save();
    }

    void Save() {
        SetLoginParams({{"ip", base::KeyValue{ip, false}},
                        {"port", base::KeyValue{port, true}},
                        {serverFromKey, base::KeyValue{serverFrom, false}},
                        {"account", base::KeyValue{account, false}},
                        {"exitPlatform", {}}});
    }

    void EnterGame() {
        lbDesc->SetText(GetDesc("进入游戏中..."));
        loader->Start();
    }
};

const ViewClass mainSceneView{
    "MainScene",
    {.layout = "ui/uimainscene.csb",
     .autoLayout = true,
     .music = "audio/music/loading.mp3",
     .resources = {{"spritesheets/common", "spritesheet", "spritesheets/common.plist"}},
     .loadDirect = true},
    Make<MainScene>};

}  // namespace
