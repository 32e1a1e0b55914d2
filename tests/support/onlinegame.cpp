#include "support/onlinegame.h"

#include "app/controls/component/scenestack.h"
#include "app/models/login/loginmanager.h"
#include "base/files.h"
#include "script/script.h"

void OnlineGame::SetUp() {
    Game::SetUp();
    script::SetGlobal("SERVER_PORT", server.Port());
    base::Files::RemovePath(base::TheFiles().WritablePath() + "savedLogin.xml");
    scenestack.rootScene.clear();
    AppStatic->enterScene("MainScene");
    Step(0.1);
    Tap("btLogin");
    ASSERT_TRUE(Until([&] { return scenestack.rootScene == "city.uicity" && !scenestack.IsChanging(); }));
    engine::TheEngine().RunScene(engine::New<engine::Scene>("test"));
}

void OnlineGame::TearDown() {
    GetManager<LoginManager>().DoDisConnect();
    Until([&] { return !server.FirstSession(); }, 1);
    Game::TearDown();
}

void OnlineGame::SyncWorld() {
    server.FirstSession()->Sync();
    Until([] { return false; }, 0.05);
}
