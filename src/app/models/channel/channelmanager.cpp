#include "app/models/channel/channelmanager.h"

#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/screenturn.h"
#include "app/controls/waitingutil.h"
#include "app/models/channel/gamedata.h"
#include "app/models/facebookmgr.h"
#include "app/models/purchase.h"
#include "app/models/screens.h"
#include "base/log.h"
#include "base/markup.h"
#include "engine/engine.h"
#include "native/network.h"
#include "native/valuetree.h"
#include "rules/records/notifydispatch.h"
#include "rules/tables/localization.h"
#include "rules/tables/settings.h"

using engine::TheEngine;

namespace {

const ManagerClass<ChannelManager> channelManager{"channel.channelmanager"};

LoginManager& Login() { return GetManager<LoginManager>(); }

}  // namespace

bool ChannelManager::IsUsePlatform() {
    if (!usePlatform_) usePlatform_ = IPlatformInterface::getInstance().IsPlatformExist();
    if (*usePlatform_ && !std::exchange(installed_, true)) RegisterKitMessages();
    return *usePlatform_;
}

void ChannelManager::RegisterKitMessages() {
    NetWork& network = *NetWork::getInstance();
    network.RegService(PlatService::Status, [this](const TqrNetMsg& message) { OnKitStatus(message); });
    network.RegService(PlatService::Notice, [](const TqrNetMsg& message) {
        if (std::string text = message.ReadString(); !text.empty()) TellPlayer(text, false);
    });
    network.RegService(PlatService::Event,
                       [this](const TqrNetMsg& message) { OnKitEvent(message.ReadString()); });
    ListenPlayerDataChange({"temppay"}, [this] { MatchPaymentsToPurchases(); });
    ListenPlayerDataChange({"loggedIn"}, [this] { ReportPurchasesAgain(); });
}

void ChannelManager::ResetForTests() {
    usePlatform_.reset();
    platformInfo = {};
    area = {};
    backKeys = 0;
    isExamine = scriptsDone_ = autoLogined_ = isSwitchAccount_ = hadSeveral_ = false;
    curOpt_ = unansweredOpt_ = runningLogin_ = postponedOpt_ = loginStyle_ = 0;
    loginInit_.reset();
    initParameters_ = payInfo_ = nullptr;
    ordered_.clear();
    pending_.Clear();
}

void ChannelManager::SavePlatParam(const script::Table& values) {
    for (const script::Entry& entry : values.Entries())
        platformInfo.params.Set(entry.key.Text(), entry.value);
}

script::Value ChannelManager::ChannelSetting(const char* table) const {
    std::string key = ChannelName();
    return key.empty() ? script::Value() : Setting(table)[key];
}

script::Value ChannelManager::GetRequiredSetting(const char* name) {
    const script::Value value = Setting(name);
    if (value.IsNil()) printFlaw("config.lua lacks %s", name);
    return value;
}

bool ChannelManager::UsesAccountServer(const char* hostSetting) const {
    const std::string host = GetRequiredSetting(hostSetting).RawText(),
                      address = ChannelSetting("PLATFORM_LOGINURL").Text(), start = "://" + host;
    const size_t at = address.find(start), end = at + start.size();
    return !host.empty() && at != std::string::npos &&
           (end == address.size() || address[end] == ':' || address[end] == '/');
}

// ---- messages of the kit

void ChannelManager::OnKitStatus(const TqrNetMsg& message) {
    const int formerStatus = std::exchange(platformInfo.status, message.ReadInt());
    platformInfo.curOpt = message.ReadInt();
    platformInfo.lastOpt = message.ReadInt();
    platformInfo.lastErr = message.ReadString();
    SavePlatParam(ReadTree(message).AsTable());
    int current = platformInfo.curOpt, last = platformInfo.lastOpt;
    const bool wasLoggingOut = IsLoggingOut(), isAnswer = last && last == unansweredOpt_ && current != last;
    // Some kits report only the login status, not which request has ended.
    const bool isLoggedIn = platformInfo.status == Sta_PlatLogined,
               isDone = wasLoggingOut ? !isLoggedIn : isLoggedIn && current != OptTp_Login;
    if (isAnswer || isDone) unansweredOpt_ = 0;
    if (runningLogin_ == last || (!current && !last) || isDone) runningLogin_ = 0;
    printInfo("get platform status %d curOpt %d lastOpt %d err %s", platformInfo.status, current, last,
              platformInfo.lastErr);
    // The player is logged out, so the kit's store has closed as well. Messages of the store can still
    // arrive.
    if (platformInfo.status < Sta_PlatLogined) {
        StopWait("pay_waiting");
        ForgetStorePurchase();
    }
    const int formerOpt = std::exchange(curOpt_, current);
    // Whether the requested operation has ended. `isAnswer` is necessary because the kit may have reported
    // another operation meanwhile, which the player has started on the kit's own screens.
    const bool hasEnded = isAnswer || (formerOpt > 0 && formerOpt != current);
    if (!hasEnded || platformInfo.lastErr.empty() || !OfferRetry()) {
        ContinueAfterStatus(formerStatus);
    } else {  // the button of the alert repeats the operation
        Login().SetLoginSta(platformInfo.status);
        postponedOpt_ = 0;
    }
    DispatchPlayerDataChangeImmediately("platformInfo");
    // A payment has ended. If the kit is still busy with a payment, that is another one, and this status
    // belongs to the previous one.
    if (payInfo_ && last == OptTp_Pay && current != OptTp_Pay) OnPaymentEnded();
    if (wasLoggingOut && !IsLoggingOut() && platformInfo.status == Sta_PlatLogined) {
        if (!platformInfo.lastErr.empty()) TellPlayer(platformInfo.lastErr, false);
        GiveUpLogout();  // the kit couldn't log out; without this, the game would be stuck
    }
    if (RunningOperation()) return;
    if (const int held = std::exchange(postponedOpt_, 0))
        held == OptTp_Logout ? LogOut() : DoPlatformOpt(held);
}

bool ChannelManager::OfferRetry() {
    const int status = platformInfo.status;
    const int again = status == Sta_PlatBeforeInit    ? OptTp_Init
                      : status == Sta_PlatBeforeLogin ? OptTp_Login
                                                      : 0;
    if (!again) return false;
    AlertImportant(
        base::EscapeMarkup(platformInfo.lastErr), [this, again] { DoPlatformOpt(again); }, "重试",
        [=, this] { return platformInfo.status == status && unansweredOpt_ != again; });
    return true;
}

void ChannelManager::AskUntilAnswered(const ViewPtr& question) {
    if (!question) return;
    ListenPlayerDataChange(*question, {"platformInfo"}, [&view = *question, asked = Login().loginSta] {
        if (Login().loginSta != asked) CloseSecondaryView(view);  // the question belongs to another login
    });
    question->OnCleanup([this, &view = *question] {
        if (IsClosing(view)) return;
        ShowWhenScreenIsFree(ScreenPriority::Alert, [this] {
            if (unansweredOpt_ != OptTp_Login) DoPlatformOpt(OptTp_Login);
            if (Login().loginSta == Sta_PlatLogined) SendWebLogin();
        });
    });
}

void ChannelManager::ContinueAfterStatus(int former) {
    if (platformInfo.status == former) return;
    postponedOpt_ = 0;
    switch (platformInfo.status) {
        case Sta_PlatBeforeInit:
            Login().SetLoginSta(Sta_PlatBeforeInit);
            DoPlatformOpt(OptTp_Init);
            break;
        case Sta_PlatBeforeLogin: PrepareNextLogin(former == Sta_PlatLogined); break;
        case Sta_PlatLogined:
            Login().SetLoginSta(Sta_PlatLogined);
            SendWebLogin();
            break;
    }
}

void ChannelManager::PrepareNextLogin(bool hasLoggedOut) {
    bool isLeaving = false;
    if (hasLoggedOut) {
        GatherGameData(SmTp_EXIT_GAME);
        Login().DoDisConnect();
        isLeaving = Login().DoReturnToLoginScene();
    }
    Login().SetLoginSta(Sta_PlatBeforeLogin);
    if (!isLeaving) DoPlatformOpt(OptTp_Login);  // otherwise the login scene starts the login
}

void ChannelManager::OnKitEvent(const std::string& word) {
    if (word.starts_with("prepay_") && std::exchange(isBuyerChecked_, true))
        return;  // the first reply was already handled
    if (word == "prepay_succ") {
        ContinuePurchase();
    } else if (word == "prepay_err_guest") {
        if (TheEngine().RunningScene())
            Confirm({.text = GetDesc("您当前使用的是游客账号，无法购买钻石\n是否立即去绑定账号？"),
                     .ok = [this] { DoPlatformOpt(OptTp_Binding); },
                     .okTitle = "去绑定",
                     .cancelTitle = "取消"});
    } else if (word == "pay_start_waiting") {
        StartWait("pay_waiting");
    } else if (word == "pay_stop_waiting") {
        StopWait("pay_waiting");
    } else if (word == "facebook_1") {
        GetManager<FacebookManager>().GetReward(FacebookManager::LIKE);
    } else if (word == "binding_success") {
        platformInfo.params.Set("isguest", 0);
        NotifyDispatch.DispatchNotification({NOTIFY_TAG::BINDING_SUCCESS, {}, nullptr});
    } else if (word == "logout_success" || word == "fuckout_success") {
        CallLater([] { Login().DoReturnToLoginScene(); }, 1);
    }
}

// ---- back to the login scene

void ChannelManager::OnLoginSceneShown() {
    if (!loginInit_) return;
    bool logout = *std::exchange(loginInit_, std::nullopt);
    if (platformInfo.status <= Sta_PlatBeforeLogin) {
        // Logs in again even if a login was running: its dialogs have disappeared with the previous scene.
        DoPlatformOpt(platformInfo.status == Sta_PlatBeforeLogin ? OptTp_Login : OptTp_Init);
    } else if (logout) {
        DoPlatformOpt(OptTp_Logout);
    } else {
        GiveUpLogout();
    }
}

void ChannelManager::LoginAgain() {
    if (IsUsePlatform() && platformInfo.status == Sta_PlatLogined) GiveUpLogout();
}

void ChannelManager::LogOut() {
    DoPlatformOpt(OptTp_Logout);
    if (!CanLogOut()) GiveUpLogout();
}

void ChannelManager::GiveUpLogout() {
    runningLogin_ = platformInfo.curOpt = 0;
    ContinueAfterStatus(std::exchange(platformInfo.status, Sta_PlatBeforeLogin));
    DispatchPlayerDataChangeImmediately("platformInfo");
}
