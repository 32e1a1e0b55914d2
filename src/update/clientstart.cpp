#include "update/clientstart.h"

#include "app/controls/reports.h"
#include "app/models/channel/testchannel.h"
#include "app/models/login/savedlogin.h"
#include "app/views/base/modelscreens.h"
#include "engine/engine.h"
#include "engine/widget.h"
#include "rules/tables/settings.h"
#include "update/updateflow.h"

using engine::TheEngine;

namespace {

// Saves the options as the last login, which the login scene starts with.
void SaveLogin(const ClientOptions& options) {
    LoginParams params;
    if (!options.channel.empty()) {
        params["ip"] = params[serverFromKey] = {};  // the channel provides the address
    } else if (size_t colon = options.server.rfind(':'); colon != std::string::npos) {
        params["ip"] = base::KeyValue{options.server.substr(0, colon), false};
        params["port"] = base::KeyValue{options.server.substr(colon + 1), true};
        const bool isTemporary = !options.accounts.empty();  // from ./play, which uses another port each time
        params[serverFromKey] = base::KeyValue{isTemporary ? temporaryServer : typedServer, false};
    } else if (GetLoginParam(serverFromKey) == temporaryServer) {
        params["ip"] = params[serverFromKey] = {};
    }
    if (!options.account.empty()) params["account"] = base::KeyValue{options.account, false};
    SetLoginParams(params);
}

// Starts the game after the update. Everything that holds script tables is created here, since the update
// has reset the script state.
void StartGame(const ClientOptions& options) {
    const std::string channel = options.channel.empty() ? SettingText("TEST_KIT") : options.channel;
    if (!channel.empty()) UseTestKit(channel);
    MyApp::Start();
    InstallErrorHook();
    InstallModelScreens();
    AppStatic->run();
    if (options.account.empty()) return;
    static uint64_t untilShown = TheEngine().scheduler.Every(0.5, [](double) {
        engine::Node* scene = TheEngine().RunningScene();
        auto button = scene ? scene->Find<engine::Widget>("btLogin") : nullptr;
        if (button && button->IsVisible() && button->Click()) TheEngine().scheduler.Cancel(untilShown);
    });
}

}  // namespace

void StartClient(const ClientOptions& options) {
    SaveLogin(options);
    if (!options.accounts.empty()) PresetSetting("ACCOUNT_PORT", std::atoi(options.accounts.c_str()));
    LoadSettings();
    update::UpdateFlow::Start([options] { StartGame(options); });
}
