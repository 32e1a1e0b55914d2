#include "app/views/base/animationutil.h"

#include "engine/text.h"
#include "rules/economy/currencymanager.h"
#include "support/game.h"

namespace {
struct Flights : Game {
    size_t Pieces() { return Scene().Children().size(); }
};
}  // namespace

TEST_F(Flights, PiecesFlyInTurnAndFeedTheBar) {
    // A bar that says where wood lands and counts what comes.
    struct Bar : engine::Node {
        std::string log;
        std::string Name() const override { return "city.uicitymainuicurrency"; }
        script::Value ScriptGet(std::string_view name) override {
            if (name == "GetResDestPos") return script::Function::Native([](script::Args) -> script::Value { return script::Table::New({{"x", 900}, {"y", 600}}); });
            if (name == "AddCurrency") return script::Function::Native([this](script::Args a) -> script::Value { return log += a[1].Text() + " ", 0; });
            if (name == "UnlockCurrency") return script::Function::Native([this](script::Args) -> script::Value { return log += "free", 0; });
            return {};
        }
    };
    auto bar = engine::New<Bar>();
    Scene().AddChild(bar);
    ResourceGet(CURRENCY_TYPE::Wood, 1000, engine::Vec2{200, 200});
    EXPECT_EQ(Pieces(), 1 + 7 + 1u);
    Step(1.3);
    EXPECT_EQ(bar->log, "142 142 142 142 142 142 148 free");
    EXPECT_EQ(Pieces(), 1u);
    ResourceGet(CURRENCY_TYPE::Coin, 100000, engine::Vec2{200, 200}, engine::Vec2{300, 300});
    EXPECT_EQ(Pieces(), 1 + 30 + 1u);
    Shot("flight");
}
