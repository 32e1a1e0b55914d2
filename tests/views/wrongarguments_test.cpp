// Config scripts and server records may open views with any arguments.
#include "base/log.h"
#include "devserver/features/fights.h"
#include "record/mail.h"
#include "support/neighbours.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"

using namespace engine;

namespace {

struct WrongArguments : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        FillViews(server);
        SyncWorld();
    }
};

}  // namespace

// The view must report what is wrong, and the game must go on.
TEST_F(WrongArguments, AreRefusedByEveryView) {
    const std::vector<script::Value> kinds{
        {}, -1, "x", script::Table::New(), Callback([] {}), New<Node>(), OneRecord<record::dsmail>()};
    constexpr size_t most = 8;  // number of arguments
    constexpr const char* unclear = "a record is used that doesn't exist";
    // Some thousand errors are expected. Naming their callers would take most of the time.
    base::SetErrorHook(nullptr);
    for (const std::string& name : ViewClass::Names())
        for (const script::Value& kind : kinds) {
            TheEngine().RunScene(New<engine::Scene>("test"));
            try {
                const ViewPtr view = AppStatic->MakeView(name, ViewArgs(most, kind));
                if (!view->Parent()) Scene().AddChild(view);
                Step();
            } catch (const std::exception& error) {
                EXPECT_STRNE(error.what(), unclear) << name << " gives an unclear error with " << kind.Text();
            }
        }
    TakeErrors();  // ignores errors about missing pictures
}

TEST_F(WrongArguments, AFightAgainstNobodyCanBeLeft) {
    dev::StartFight(*server.FirstLord(), {.source = 4, .seed = 1});
    ASSERT_TRUE(RunUntil([&] { return Shows("combat.uimultiprepare"); }));
    Step(0.5);
    Tap("btnCombat");
    EXPECT_TRUE(ShowsText("这里没有敌人"));
    Tap("btClose");
    Step(0.5);
    EXPECT_FALSE(Shows("combat.uimultiprepare"));
}
