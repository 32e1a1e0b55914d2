#include "app/views/login/backkey.h"

#include "app/controls/feedback.h"
#include "app/models/channel/channelmanager.h"
#include "app/models/login/savedlogin.h"
#include "engine/engine.h"
#include "rules/records/changes.h"
#include "rules/tables/settings.h"

namespace {

constexpr int pressesForTestServer = 11;

void ChooseTestServer() {
    std::string server = SettingText("TEST_SERVER_IP");
    if (server.empty()) return;
    FloatMsg("返回太多次啦", true);
    if (GetLoginParam("exitPlatform").empty())
        SetLoginParams({{"exitPlatform", base::KeyValue{"true", false}}});
    else
        SetLoginParams({{"ip", base::KeyValue{server, false}}, {"exitPlatform", {}}});
}

}  // namespace

void ListenBackKey() {
    static auto listener = engine::TheEngine().touches.ListenKeys([](const std::string& key) {
        if (key != "back") return false;
        Channel().DoPlatformOpt(OptTp_Exit);
        if (++Channel().backKeys == pressesForTestServer) ChooseTestServer();
        return false;
    });
}
