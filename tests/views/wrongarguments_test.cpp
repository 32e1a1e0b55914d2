// Data texts and the server's records open views with whatever they hold.
#include "base/log.h"
#include "devserver/features/fights.h"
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

// With a word that tells what was wrong, and the game goes on.
TEST_F(WrongArguments, AreRefusedByEveryView) {
    const std::vector<script::Value> kinds{
        {}, -1, "x", script::Table::New(), Callback([] {}), New<Node>(), OneRecord("dsmail")};
    constexpr size_t most = 8;  // arguments that a view takes
    constexpr const char* unclear = "a record is used that doesn't exist";
    base::SetErrorHook(
        nullptr);  // some thousand errors are expected; to name their callers would take most of the time
    for (const std::string& name : ViewClass::Names())
        for (const script::Value& kind : kinds) {
            TheEngine().RunScene(New<engine::Scene>("test"));
            try {
                const ViewPtr view = AppStatic->MakeView(name, ViewArgs(most, kind));
                if (!view->Parent()) Scene().AddChild(view);
                Step();
            } catch (const std::exception& error) {
                EXPECT_STRNE(error.what(), unclear) << name << " with " << kind.Text();
            }
        }
    TakeErrors();  // pictures that nobody has
}

TEST_F(WrongArguments, AFightAgainstNobodyCanBeLeft) {
    dev::StartFight(*server.FirstLord(), {.source = 4, .seed = 1});
    ASSERT_TRUE(Until([&] { return Shows("combat.uimultiprepare"); }));
    Step(0.5);
    Tap("btnCombat");
    EXPECT_TRUE(Tells("这里没有敌人"));
    Tap("btClose");
    Step(0.5);
    EXPECT_FALSE(Shows("combat.uimultiprepare"));
}
