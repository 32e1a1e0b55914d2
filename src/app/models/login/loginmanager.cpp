#include "app/models/login/loginmanager.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/debugtime.h"
#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/reports.h"
#include "app/controls/scenestack.h"
#include "app/controls/transutil.h"
#include "app/models/channel/channelmanager.h"
#include "app/models/channel/gamedata.h"
#include "app/models/pushedline.h"
#include "app/models/screens.h"
#include "base/clock.h"
#include "base/log.h"
#include "engine/engine.h"
#include "message/player.h"
#include "message/session.h"
#include "native/network.h"
#include "record/player.h"
#include "record/season.h"
#include "record/world.h"
#include "rules/economy/playermgr.h"
#include "rules/records/initialsync.h"
#include "rules/records/playerdatamgr.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"

using engine::TheEngine;

namespace {

const ManagerClass<LoginManager> loginManager{"login.loginmanager"};
constexpr const char* door = "base.trans.transdoor";
constexpr double circleSeconds = 60;  // three connections lost within this time aren't restored silently
constexpr double silentSeconds = 30;  // longest time without a message from the server during the login
// Seconds without a message after a login, and seconds since the login. When either time has passed, the
// client asks the server whether it has sent everything.
constexpr double restSeconds = 1.5, mostRestSeconds = 5;
// Seconds of processor time during which another request to connect to the same address is ignored.
constexpr double repeatSeconds = 30;

// Records that a player keeps forever. After a reconnect, everything important has
// arrived once these are there again.
constexpr const char* lasting[] = {"map", "openfunc", "homebuilding", "hero", "soldier", "team"};

// Measures how long nothing has arrived.
struct SilenceMeter {
    uint64_t heard = 0;
    double seconds = 0;
    double MeasureSilence(double elapsed) {
        const uint64_t now = NetWork::getInstance()->ReceivedBytes();
        return seconds = std::exchange(heard, now) == now ? seconds + elapsed : 0;
    }
};

PlayerDataMgr& Data() { return GetManager<PlayerDataMgr>(); }

int64_t PlayerCreateTime() {
    const auto player = OneRecord<record::player>();
    return player ? player->createTime() : 0;
}

// Whether the same lord has logged in again. Compares the creation time, since each server has its own ids.
bool HasSameLordLoggedIn() {
    const int64_t former = PlayerCreateTime();
    Data()._setUseSwap(true);
    const int64_t now = PlayerCreateTime();
    Data()._setUseSwap(false);
    return Data().lastPlayerID == Data().m_nPlayerID && former == now;
}

constexpr int passwordExpired = 519, clientTooOld = 522;

std::string RefusalText(int64_t result) {
    switch (result) {
        case 513: return "账号不存在";
        case 514: return "密码错误";
        case 515: return "账号封停";
        case 516: return "数据服务器断开";
        case 517: return "总控服务器断开";
        case 518: return "无法连接服务器，请稍后重试.";
        case passwordExpired: return "密码过期";
        case 520: return "无法连接服务器，请稍后重试!";
        case 521: return "账号创建失败";
        case clientTooOld: return "客户端版本过低，需要版本{1}，请重启游戏进行更新";
        default: return "loginfailed:" + std::to_string(result);
    }
}

// The records were replaced without notifications, so everything that uses them is notified now.
void NotifyAllRecords() {
    const auto changes = std::make_shared<ChangeSet>();
    for (const std::string& tag : Data().Tags()) (*changes)[tag];
    (*changes)["loggedIn"];
    NotifyDispatch.AddNotification({NOTIFY_TAG::PLAYERDATA_CHANGE, {}, changes});
}

void ReportLogin() {
    GetManager<PlayerMgr>();  // starts following the player's level
    auto player = OneRecord<record::player>();
    if (player && player->loginNum() == 1 && player->level() == 1 && player->exp() == 0)
        GatherGameData(SmTp_CREATE_ROLE);
    GatherGameData(SmTp_ENTER_GAME);
}

}  // namespace

void LoginManager::init() {
    NetWork& network = *NetWork::getInstance();
    const auto serve = [&]<class Push>(void (LoginManager::*handler)(const Push&)) {
        network.RegService(Push::messageTag, [this, handler](const TqrNetMsg& message) {
            (this->*handler)(Push::Read(message));
        });
    };
    network.RegService(MSG_TAG::MsgTpSessionConnect,
                       [this](const TqrNetMsg& message) { OnConnect(message); });
    network.RegService(MSG_TAG::MsgTpSocketDisConnect, [this, &network](const TqrNetMsg&) {
        network.RunAfterMessages([this] { OnDisConnect(); });  // handles the last replies first
    });
    serve(&LoginManager::OnLogin);
    serve(&LoginManager::OnError);
    serve(&LoginManager::OnMsgError);
    serve(&LoginManager::OnNewClientVersion);
    MsgDelegate.AddMsgHandle([](const push::Base_PushFloatMsg& notice) { FloatServerMessage(notice); });
    for (const char* name :
         {"worldmap.mapscene", "city.uicity", "campaignmap.mapscene", "MainScene", "uireconnect"})
        scenestack.RegisterRootScene(name, door);
    scenestack.RegisterUpScene("combat.combatscene", door);
    Hooks().reportBug = [this](const std::string& text) { ReportBug(text); };
}

void LoginManager::SetLoginSta(int stage) {
    loginSta = stage;
    DispatchPlayerDataChange("platformInfo");
}

// ---- connecting

void LoginManager::Connect(const std::string& ip, int toPort) {
    double now = base::TheClock().ProcessorTime();
    if (ip == ipAddr && toPort == port && connectStatus != ConnectStatus::Sta_Disconnect &&
        now < connectDirtyTime_)
        return;
    ipAddr = ip;
    port = toPort;
    sessionId_ = 0;  // a restarted server counts its sessions from the beginning
    DispatchPlayerDataChange("loginDesc", "服务器连接中...");
    connectStatus = ConnectStatus::Sta_Conneting;
    NetWork::getInstance()->Connect(ipAddr, port);
    times_ = {now};
    connectDirtyTime_ = now + repeatSeconds;
    MsgDelegate.LockSendMsg("login");
    StartSilenceCheck();
    SetLoginSta(loginSta == Sta_LsAllocate ? Sta_LsDoLogin : loginSta);
}

// Closes the connection when the server has been silent for too long. Runs until the first records have
// arrived, since the player can't do anything else until then. Other replies may take any time.
void LoginManager::StartSilenceCheck() {
    TheEngine().scheduler.Cancel(silence_);
    silence_ = TheEngine().scheduler.Every(1, [this, silence = SilenceMeter()](double elapsed) mutable {
        if (silence.MeasureSilence(elapsed) >= silentSeconds) LeaveSilentServer();
    });
}

void LoginManager::LeaveSilentServer() {
    printInfo("the game server doesn't reply");
    reconnectTimes_ = 0;  // no silent reconnect, since the server would probably stay silent
    NetWork::getInstance()->Close();
    OnDisConnect();
}

void LoginManager::WaitForRemainingRecords(bool isBack) {
    std::vector<const char*> awaited{"map"};
    if (isBack)
        std::ranges::copy_if(lasting, std::back_inserter(awaited),
                             [](const char* tag) { return bool(OneRecord(tag)); });
    InitialSync::isReceiving = true;
    struct Question {
        bool hadMap = false;
        std::shared_ptr<bool> isAnswered = std::make_shared<bool>(false);
    };
    rest_ = TheEngine().scheduler.Every(0.1, [=, this, silence = SilenceMeter(), waited = 0.0,
                                              asked = std::optional<Question>()](double elapsed) mutable {
        waited += elapsed;
        const bool isQuiet =
            silence.MeasureSilence(elapsed) >= restSeconds && !NetWork::getInstance()->HasPartialMessage();
        const bool hasMap = bool(OneRecord<record::map>());
        std::erase_if(awaited, [](const char* tag) { return bool(OneRecord(tag)); });
        const bool isAllBack = isBack && awaited.empty();
        if ((!asked || asked->hadMap < hasMap) && (isQuiet || waited >= mostRestSeconds)) {
            // Everything may have arrived, or the connection is stalled. To find out, requests a reply, which
            // comes after everything that the server has sent before.
            asked = {hasMap};
            const auto hear = [isAnswered = asked->isAnswered] { *isAnswered = true; };
            AskServerInBackground(request::Base_TimeSync{}, hear, hear);
        }
        const bool isAnswered = asked && *asked->isAnswered;
        if (!isAllBack && !(isAnswered && asked->hadMap) && waited <= NetWork::deadSeconds) return;
        if (!isAnswered && !hasMap) return LeaveSilentServer();
        TheEngine().scheduler.Cancel(std::exchange(rest_, 0));
        InitialSync::isReceiving = false;
        NotifyAllRecords();
    });
}

void LoginManager::OnConnect(const TqrNetMsg& message) {
    int64_t session = message.ReadLLong();
    if ((haveAccount_ || connectStatus == ConnectStatus::Sta_WaitLogin) && session == sessionId_) return;
    sessionId_ = session;
    if (connectStatus != ConnectStatus::Sta_Conneting) return;
    connectStatus = ConnectStatus::Sta_ConnetSucc;
    times_.push_back(base::TheClock().ProcessorTime());
    if (!account_.empty()) Login(account_, password_, serviceKey_);
}

void LoginManager::Login(const std::string& account, const std::string& password, int64_t serviceKey) {
    account_ = account;
    password_ = password;
    serviceKey_ = serviceKey;
    if (connectStatus != ConnectStatus::Sta_ConnetSucc) return;
    connectStatus = ConnectStatus::Sta_WaitLogin;
    Data()._createSwap();
    DebugTime("loginManager login");
    printInfo("login account %s", account);
    NetWork::getInstance()->SendMsg(request::MsgTpChannelLogin{
        .account = account, .password = password, .version = cltVersion, .serviceKey = serviceKey});
    DispatchPlayerDataChange("loginDesc", "角色用力登录中...");
}

void LoginManager::OnLogin(const push::MsgTpChannelLogin& login) {
    if (login.result != 0) return OnLoginRefused(login.result, login.detail.value_or(0));
    if (!login.playerId) throw NetMsgError("the login's reply has no \"playerId\"");
    Data().m_nPlayerID = *login.playerId;
    Data().m_nServerID = 1;
    Data().m_sServerName.clear();
    if (connectStatus == ConnectStatus::Sta_WaitLogin) {
        connectStatus = ConnectStatus::Sta_Normal;
        reconnectTimes_ = 1;
    }
    SetLoginSta(loginSta == Sta_LsDoLogin ? Sta_LsLogined : loginSta);
    DispatchPlayerDataChange("loginDesc", "登录成功，等待服务器响应...");
    Data().PauseNotify();
    if (!poll_) poll_ = TheEngine().scheduler.Every(0.1, [this](double) { WaitForRecords(); });
    haveAccount_ = true;
    DebugTime("loginManager login succ");
    times_.push_back(base::TheClock().ProcessorTime());
}

void LoginManager::WaitForRecords() {
    PlayerDataMgr& data = Data();
    data._setUseSwap(true);
    auto info = OneRecord<record::dsplayerinfo>({.infoPlayerId = data.m_nPlayerID});
    if (!info) info = OneRecord<record::dsplayerinfo>();  // other players' records may arrive first
    bool ready =
        OneRecord<record::player>() && info && (info->countryId() <= 0 || OneRecord<record::warplayer>());
    data._setUseSwap(false);
    if (!ready) return;
    StopWaiting();
    data.ResumeNotify();
    DebugTime("loginManager login recv data");
    times_.push_back(base::TheClock().ProcessorTime());
    Reset(true, true, [this] { FinishLogin(); });
}

void LoginManager::FinishLogin() {
    PlayerDataMgr& data = Data();
    const bool isBack = HasSameLordLoggedIn();
    WaitForRemainingRecords(isBack);
    data._doSwap();
    MsgDelegate.Reset();
    MsgDelegate.UnLockSendMsg("login");
    // Sending must be unlocked before this, since listeners can send requests.
    if (data.lastPlayerID && !isBack) DispatchPlayerDataChangeImmediately("playerReset");
    data.lastPlayerID = data.m_nPlayerID;
    ReportLogin();
    DispatchPlayerDataChange("loginDesc", "资源加载中...");
    times_.push_back(base::TheClock().ProcessorTime());
    std::string moments;
    for (double time : times_) moments += (moments.empty() ? "" : "/") + base::Format("%.2f", time);
    DebugTime("loginManager login complete");
    PrintDebugTime();
    printInfo("totle login use con/coned/login/sync/end %s", moments);
    if (loginSta == Sta_LsLogined) loginSta = Sta_LoginComplete;
    for (const char* key : {"platformInfo", "player", "map", "task", "temppay"})
        DispatchPlayerDataChange(key);
}

void LoginManager::OnLoginRefused(int64_t result, int64_t extra) {
    printInfo("login refused %d", result);
    std::string text = GetDesc(RefusalText(result), extra);
    Close();
    const bool wasIn = loginSta == Sta_LoginComplete;
    // Returns to the stage before the login on the game server. An earlier stage is kept: the server can
    // refuse a player while the game is still loading.
    SetLoginSta(std::min<int>(loginSta, Sta_LsAllocate));
    bool atLogin = FindSceneView("MainScene") != nullptr;
    if (result == passwordExpired && !wasIn && !atLogin) {
        DoReturnToLoginScene(true);
        return;
    }
    AskPlayer(text, [this, result] {
        if (result == clientTooOld) TheEngine().ending = true;
        if (DoReturnToLoginScene()) return;  // also leaves a running game, which needs the connection
        if (result == passwordExpired) Channel().LoginAgain();
    });
}

// ---- losing the connection

// The player has left deliberately, so the next login is treated like the first one.
void LoginManager::ForgetLostConnections() {
    losses_.clear();
    question_.reset();
    reconnectTimes_ = 0;
}

void LoginManager::DoDisConnect() {
    ForgetLostConnections();
    if (connectStatus != ConnectStatus::Sta_Disconnect) Close();
}

void LoginManager::StopWaiting() {
    InitialSync::isReceiving = false;
    for (uint64_t* timer : {&poll_, &silence_, &rest_})
        TheEngine().scheduler.Cancel(std::exchange(*timer, 0));
}

void LoginManager::Close() {
    StopWaiting();
    connectStatus = ConnectStatus::Sta_Disconnect;  // makes OnDisConnect ignore that the connection closes
    connectDirtyTime_ = 0;  // the next attempt may use the same address at once
    NetWork::getInstance()->Close();
    MsgDelegate.Reset(NoReply::Disconnected);
}

void LoginManager::AskPlayer(const std::string& text, Kept<void()> answered, const std::string& title) {
    question_ = std::make_shared<char>();
    AlertImportant(
        text,
        [this, answered = std::move(answered)] {
            question_.reset();
            if (answered) answered();
        },
        title, [question = std::weak_ptr(question_)] { return !question.expired(); });
}

void LoginManager::OnDisConnect() {
    if (connectStatus == ConnectStatus::Sta_Disconnect) return;
    MsgDelegate.Reset(NoReply::Disconnected);
    StopWaiting();
    double now = base::TheClock().DeviceTime();
    losses_.push_back(now);
    if (losses_.size() > 3) losses_.pop_front();
    bool circles = losses_.size() == 3 && now - losses_.front() < circleSeconds;
    bool silent = !question_ && reconnectTimes_ > 0 && !circles;
    if (silent)
        --reconnectTimes_;
    else if (!question_ && (haveAccount_ || connectStatus == ConnectStatus::Sta_WaitLogin))
        AskPlayer(
            GetDesc("服务器断开连接，请检查您的网络设置，并尝试重新链接"), [this] { DoReturnToLoginScene(); },
            "重 连");
    else if (!question_ && connectStatus == ConnectStatus::Sta_Conneting)
        AskPlayer(GetDesc("无法连接服务器，请检查网络设置并重试"), nullptr);
    connectStatus = ConnectStatus::Sta_Disconnect;
    connectDirtyTime_ = 0;
    // Returns to the stage before the login on the game server. An earlier stage is kept: the channel's kit
    // may be logging in another user.
    SetLoginSta(std::min<int>(loginSta, Sta_LsAllocate));
    if (!silent) return;
    lockReset = true;
    scenestack.PopToRoot();
    scenestack.rootScene.clear();
    AppStatic->enterScene("uireconnect");
}

bool LoginManager::DoReturnToLoginScene(bool logout) {
    if (FindSceneView("MainScene") || scenestack.rootScene == "MainScene")
        return false;  // the login scene is shown or on its way
    ForgetLostConnections();
    if (Channel().IsUsePlatform()) Channel().OnReturnToLogin(logout);
    Close();
    lockReset = true;  // the channel's kit may log the player in before the doors have closed
    AppStatic->EnterSceneWithArgs("MainScene", {}, [] { scenestack.rootScene.clear(); });
    return true;
}

// ---- messages of the server

void LoginManager::ReportBug(const std::string& text) {
    printInfo("bug report: %s", text);
    NetWork::getInstance()->SendMsg(request::BugReport{.text = text});
}

void LoginManager::OnError(const push::Error& error) {
    if (localization.IsPlayerText(error.text)) return TellPlayer(error.text, false);
    if (Hooks().testServer) return printError("Server Return Error: %s", error.text);
    ReportBug("Server Return Error: " + error.text);
    MsgDelegate.Reset();
}

void LoginManager::OnMsgError(const push::MsgError& refusal) {
    TellPlayer(refusal.reason, true);
    MsgDelegate.UnWaitMsg(static_cast<int>(refusal.tag));
    if (refusal.tag == MSG_TAG::MsgTpChannelLogin)
        NetWork::getInstance()->Close();  // no other reply will come
}

void LoginManager::OnNewClientVersion(const push::Base_ClientVersion& newest) {
    if (cltVersion < newest.version)
        AskPlayer(GetDesc("新版本{1}放出，请重启游戏进行更新", newest.version),
                  [] { TheEngine().ending = true; });
}
