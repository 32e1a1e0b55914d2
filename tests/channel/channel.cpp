#include "channel/channel.h"

#include "app/controls/scenestack.h"
#include "app/models/login/savedlogin.h"
#include "rules/tables/settings.h"

void ChannelGame::SetUp() {
    Game::SetUp();
    LoadSettings();
    accounts = std::make_unique<AccountServer>(server);
    PresetSetting("ACCOUNT_PORT", accounts->Port());
    LoadSettings();
    for (const auto& [key, value] : ReadSavedLogin()) SetLoginParams({{key, {}}});
    SetLoginParams({{"gameSvrGrp", base::KeyValue{"0", true}}});
}

void ChannelGame::TearDown() {
    GetManager<LoginManager>().DoDisConnect();
    RunUntil([&] { return !server.FirstLord(); }, 1);
    IPlatformInterface::getInstance().SetKit(nullptr);
    Channel().ResetForTests();
    Game::TearDown();
}

void ChannelGame::Start(const std::string& channel) {
    GetManager<LoginManager>().DoDisConnect();
    Channel().ResetForTests();
    GetManager<LoginManager>().loginSta = Sta_PlatBeforeInit;
    kit = UseTestKit(channel);
    scenestack.rootScene.clear();
    AppStatic->enterScene("MainScene");
    Step(0.1);
}

bool ChannelGame::IsOnMap() {
    return (scenestack.rootScene == "city.uicity" || scenestack.rootScene == "worldmap.mapscene") &&
           !scenestack.IsChanging();
}

void ChannelGame::EnterGame() {
    ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
    Tap("btLogin");
    ASSERT_TRUE(IsInGame());
}
