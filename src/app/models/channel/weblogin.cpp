// The account web server verifies the user that the kit has reported, and replies with the game server's
// address and credentials.
#include "app/controls/feedback.h"
#include "app/controls/popup.h"
#include "app/models/channel/channelmanager.h"
#include "app/models/channel/platparam.h"
#include "app/models/channel/webloginbody.h"
#include "base/log.h"
#include "base/markup.h"
#include "engine/engine.h"
#include "engine/http.h"
#include "rules/tables/localization.h"

namespace {

void AskToRetry(const std::string& text, bool fatal) {
    engine::Node* scene = engine::TheEngine().RunningScene();
    if (!scene) return;
    std::string shown = base::EscapeMarkup(text);
    if (!fatal) {
        return Channel().AskUntilAnswered(Confirm({.text = shown,
                                                   .ok = [] { Channel().SendWebLogin(); },
                                                   .cancel = [] { Channel().LogOut(); },
                                                   .okTitle = "重试",
                                                   .cancelTitle = "切换账号",
                                                   .replaceTag = "platform"}));
    }
    auto dialog = std::make_shared<std::weak_ptr<ViewBase>>();
    ViewPtr view = Confirm({.text = shown,
                            .ok =
                                [dialog] {
                                    Channel().SendWebLogin();
                                    if (ViewPtr open = dialog->lock()) CloseSecondaryView(*open);
                                },
                            .cancel = [] { Channel().DoPlatformOpt(OptTp_Exit); },
                            .okTitle = "重试",
                            .cancelTitle = "退出"});
    if (!view) return;
    *dialog = view;
    dynamic_cast<AlertView&>(*view).skipClose = true;  // stays open while the kit asks about leaving the game
    Channel().AskUntilAnswered(view);
}

}  // namespace

void ChannelManager::SendWebLogin() {
    std::string address =
        ChannelSetting("PLATFORM_LOGINURL").IsNil() ? "" : ChannelSetting("PLATFORM_LOGINURL").Text();
    script::Table request =
        GetPlatParam(ChannelSetting("PLATFORM_LOGINPARAM").AsTable(), {platformInfo.params});
    DoHttpReq(address, request, [this, number = ++webLogins_](const engine::HttpReply& reply) {
        if (number == webLogins_) OnWebLogin(reply);  // otherwise the player has changed the account since
    });
}

void ChannelManager::OnWebLogin(const engine::HttpReply& answer) {
    LoginManager& login = GetManager<LoginManager>();
    if (login.loginSta != Sta_PlatLogined) return;  // the player has logged out or is already connecting
    const std::string failure = answer.isCertificateDateWrong
                                    ? GetDesc("无法验证服务器。请检查设备的日期和时间；若无误，请稍后重试")
                                    : GetDesc("登录失败 错误:") + std::to_string(answer.status);
    if (answer.status != 200) return AskToRetry(failure, false);
    WebLogin reply;
    try {
        reply = ReadWebLogin(answer.body);
    } catch (const std::exception& error) {
        printInfo("web login: %s", error.what());
        return AskToRetry(failure, false);
    }
    if (reply.type == 0 || !reply.refusal.empty()) return AskToRetry(reply.refusal, reply.type == 0);
    SavePlatParam(reply.values);
    login.SetLoginSta(Sta_LsAllocate);
    printInfo("web login %s:%d account %s", PlatformParam("loginIp"), reply.values.Int("loginPort"),
              PlatformParam("loginAccName"));
    login.DoDisConnect();  // the kit may have restarted with another user
    login.Connect(PlatformParam("loginIp"), static_cast<int>(reply.values.Int("loginPort")));
    login.Login(PlatformParam("loginAccName"), PlatformParam("loginPassword"),
                reply.values.Int("loginServiceKey"));
}
