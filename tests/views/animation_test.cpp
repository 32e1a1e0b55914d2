#include "app/views/base/animationutil.h"

#include "app/views/base/rewardbar.h"
#include "engine/text.h"
#include "rules/economy/currencymanager.h"
#include "support/game.h"

namespace {
struct RewardFlights : Game {
    size_t Pieces() { return Scene().Children().size(); }
};
// A currency bar that tells where wood flies to, and logs what arrives.
struct Bar : engine::Node, RewardBar {
    std::string log;
    std::string Name() const override { return "city.uicitymainuicurrency"; }
    std::optional<engine::Vec2> GetResDestPos(int64_t) const override { return engine::Vec2{900, 600}; }
    void AddCurrency(int64_t, int64_t amount) override { log += std::to_string(amount) + " "; }
    void UnlockCurrency(int64_t, const std::string&) override { log += "free"; }
};
}  // namespace

TEST_F(RewardFlights, PiecesFlyInTurnAndFeedTheBar) {
    auto bar = engine::New<Bar>();
    Scene().AddChild(bar);
    ResourceGet(CURRENCY_TYPE::Wood, 1000, engine::Vec2{200, 200});
    EXPECT_EQ(Pieces(), 1 + 7 + 1u);
    Step(1.3);
    EXPECT_EQ(bar->log, "142 142 142 142 142 142 148 free");
    EXPECT_EQ(Pieces(), 1u);
    ResourceGet(CURRENCY_TYPE::Coin, 100000, engine::Vec2{200, 200}, engine::Vec2{300, 300});
    EXPECT_EQ(Pieces(), 1 + 30 + 1u);
    TakeScreenshot("flight");
    Step(3);
    ItemGet(174, 12, engine::Vec2{200, 200}, engine::Vec2{300, 300});
    EXPECT_EQ(Pieces(), 1 + 12u);
    Step(2);
    ItemGet(174, 12, engine::Vec2{200, 200});
    EXPECT_EQ(Pieces(), 1u) << "a single piece flies, since no bar has a place for items";
}

TEST_F(RewardFlights, ALostConnectionUnlocksTheCurrencyBar) {
    const auto bar = engine::New<Bar>();
    Scene().AddChild(bar);
    const ViewPtr popup = AppStatic->createView("base.view.uiemptyview");
    Scene().AddChild(popup);
    LockCurrenciesWhileShown(*popup, {{DROP_TYPE::Currency, CURRENCY_TYPE::Wood, 5}}, "test");
    engine::TheEngine().RunScene(engine::New<engine::Scene>("uireconnect"));
    EXPECT_EQ(bar->log, "free");
}

TEST_F(RewardFlights, ANewAmountStopsTheCountingOfTheLast) {
    const auto text = engine::New<engine::Text>("110", 20);
    text->SetTemplate("{1}");
    Scene().AddChild(text);
    AnimateNumber(*text, 100, 110);
    Step(0.1);
    EXPECT_NE(text->GetText(), "110");
    text->SetText("7");  // the next hero's value
    Step(1);
    EXPECT_EQ(text->GetText(), "7");
}
