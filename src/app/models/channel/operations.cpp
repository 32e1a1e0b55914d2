// What happens before an operation is sent to the kit.
#include "app/controls/feedback.h"
#include "app/controls/languages.h"
#include "app/models/channel/channelmanager.h"
#include "app/models/channel/platparam.h"
#include "app/models/screens.h"
#include "base/files.h"
#include "base/log.h"
#include "base/markup.h"
#include "engine/engine.h"
#include "engine/http.h"
#include "native/valuetree.h"
#include "packages/mvc/viewargs.h"
#include "rules/tables/localization.h"
#include "rules/tables/serialize.h"
#include "rules/tables/settings.h"
#include "script/script.h"

namespace {

// Runs the function that a file contains for this build; `key` consists of channel and version. Returns false
// if there is none. Builds and updates can contain such files. Their functions can access the game, but not
// the device.
bool RunBuildFunction(const char* file, const std::string& key) {
    auto text = base::TheFiles().Read(file);
    script::Function entry = text ? Serialize.unserialize(*text, file).AsTable().Func(key) : nullptr;
    if (!entry) return false;
    entry.TryCallWith(script::Args(nullptr, 0));
    return true;
}

}  // namespace

void ChannelManager::SendPlatformMsg(int operation, const script::Table& parameters) {
    if (operation < OptTp_Logout) unansweredOpt_ = operation;
    TqrNetMsg message(operation);
    WriteTree(message, parameters);
    IPlatformInterface::getInstance().SendPlatformMsg(message);
}

int ChannelManager::RunningOperation() const {
    if (runningLogin_) return runningLogin_;
    return platformInfo.curOpt == OptTp_Pay ? 0 : platformInfo.curOpt;
}

void ChannelManager::DoPlatformOpt(int operation, const script::Table& given) {
    if (!IsUsePlatform()) return;
    if (operation == OptTp_Login && platformInfo.status != Sta_PlatBeforeLogin)
        return;  // the kit has restarted since the player was asked
    if (const int running = RunningOperation()) {
        const bool isLoginsWay =
            operation < OptTp_Logout || (operation == OptTp_Logout && platformInfo.status == Sta_PlatLogined);
        if (isLoginsWay && operation != running) postponedOpt_ = operation;
        return;
    }
    script::Table parameters = given ? given : script::Table::New();
    RunReviewScripts();
    if (operation == OptTp_Init && RequestInitParameters(parameters)) return;
    if (operation == OptTp_Login) {
        if (!area.ApplyOrAskForArea(ChannelName(),
                                    [this, parameters] { DoPlatformOpt(OptTp_Login, parameters); }))
            return;
        if (AskLoginMethod(parameters)) return;
    }
    if (operation == OptTp_Logout) {
        loginStyle_ = 0;
        isSwitchAccount_ = true;
        // Seconds to wait for the logout; some kits can't log out or don't reply.
        constexpr double patience = 3;
        engine::TheEngine().scheduler.Once(patience, [this] {
            if (IsLoggingOut()) GiveUpLogout();
        });
    }
    curOpt_ = operation;
    if (operation == OptTp_Login || operation == OptTp_Logout) runningLogin_ = operation;
    if (operation == OptTp_Logout && !CanLogOut()) return;
    SendPlatformMsg(operation, parameters);
}

void ChannelManager::RunReviewScripts() {
    std::string channel = ChannelName(), version = PlatformParam("version");
    if (scriptsDone_ || channel.empty() || version.empty()) return;
    scriptsDone_ = true;
    isExamine = RunBuildFunction("examine.lua", channel + "_" + version);
    RunBuildFunction("platannounce.lua", channel + "_" + version);
}

// Adds the values that some kits need from a web server for their initialisation. If the values must be
// requested first, returns true, and the initialisation starts again after the reply.
bool ChannelManager::RequestInitParameters(script::Table parameters) {
    std::string address =
        ChannelSetting("PLATFORM_INITURL").IsTrue() ? ChannelSetting("PLATFORM_INITURL").Text() : "";
    if (address.empty()) return false;
    if (initParameters_) {
        for (const script::Entry& entry : initParameters_.Entries())
            parameters.Set(entry.key.Text(), entry.value);
        return false;
    }
    script::Table request =
        GetPlatParam(ChannelSetting("PLATFORM_INITPARAM").AsTable(), {platformInfo.params});
    DoHttpReq(address, request, [this, parameters](const engine::HttpReply& reply) {
        auto again = [this, parameters] { DoPlatformOpt(OptTp_Init, parameters); };
        script::Table answer = ReadJsonReply(reply);
        if (answer.Text("result") == "success") {
            initParameters_ = answer;
            return again();
        }
        std::string cause = answer["result"].IsNil() ? std::to_string(reply.status) : answer.Text("result");
        if (engine::TheEngine().RunningScene())
            Alert("http request init param failed : " + base::EscapeMarkup(cause), again, "重试");
    });
    return true;
}

// Three channels offer several login methods. Returns true if the login was sent here or
// waits for the player's choice.
bool ChannelManager::AskLoginMethod(script::Table parameters) {
    std::string channel = ChannelName();
    bool yarrowin = channel == "yarrowin", ios = channel == "brightfallGlobalIOS";
    if (!yarrowin && !ios && channel != "brightfallGlobal") return false;
    bool automatic = PlatformParam("autoLogin") == "true";
    bool knows = yarrowin ? automatic && !autoLogined_
                          : !isSwitchAccount_ && (automatic || !PlatformParam("bfuserid").empty());
    if (knows || loginStyle_) {
        if (knows)
            autoLogined_ = true;
        else
            parameters.Set("loginStyle",
                           ios ? script::Value(std::to_string(loginStyle_)) : script::Value(loginStyle_));
        if (!knows) isSwitchAccount_ = false;
        loginStyle_ = 0;
        curOpt_ = OptTp_Login;
        SendPlatformMsg(OptTp_Login, parameters);
        return true;
    }
    bool messenger = ios && PlatformParam("isWXInstalled") == "you" && GetDeviceLanguageTag().empty();
    const char* picker = yarrowin    ? "uiplatyarrowinlogin"
                         : messenger ? "uiplatbrightfallhylogin"
                                     : "uiplatbrightfallenlogin";
    if (IsShown(picker)) return true;
    const auto choose = [this, parameters](script::Args args) {
        loginStyle_ = static_cast<int>(args[0].Int());
        DoPlatformOpt(OptTp_Login, parameters);
    };
    AskUntilAnswered(Screens().createView(picker, {ViewArg(choose)}).As<ViewBase>());
    return true;
}
