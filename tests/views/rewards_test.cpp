// Tests the popups that show rewards in the whole game.
#include "app/controls/readable.h"
#include "engine/text.h"
#include "rules/economy/droptypes.h"
#include "support/game.h"
#include "support/screentexts.h"

namespace {

struct Rewards : Game {
    static script::Value Coins(int count) {
        DropList drops;
        for (int i = 1; i <= count; ++i) drops.emplace_back(DROP_TYPE::Currency, 2 + i % 5, i);
        return ToValue(drops);
    }
    // Returns the number of cells in each row, from the top.
    std::vector<int> Rows() {
        std::map<int, int, std::greater<>> rows;
        for (const engine::NodePtr& cell : Find("ndItem").Children())
            ++rows[static_cast<int>(cell->Position().y)];
        std::vector<int> lengths;
        for (const auto& [y, length] : rows) lengths.push_back(length);
        return lengths;
    }
};

}  // namespace

TEST_F(Rewards, AllFitOnTheScreenAndStayReadable) {
    struct {
        int count, arrangement;
        std::vector<int> rows;  // cells per row, from the top
    } cases[] = {{7, 1, {7}}, {12, 1, {12}}, {13, 1, {1, 6, 6}}, {8, 2, {3, 5}}, {30, 1, {6, 6, 6, 6}}};
    for (const auto& [count, arrangement, rows] : cases) {
        Open("bag.uibagget", Coins(count), "", false, true, nullptr, arrangement);
        Step(2.5);
        EXPECT_EQ(Rows(), rows) << count;
        for (const engine::NodePtr& cell : Find("ndItem").Children()) {
            const engine::Rect box = cell->WorldBox();
            EXPECT_TRUE(box.x >= 0 && box.Right() <= 1136 && box.y >= 0 && box.Top() <= 640) << count;
            for (const char* text : {"#lbAmt", "#lbName"})
                EXPECT_GE(
                    static_cast<float>(cell->Find<engine::Text>(text)->FontSize()) * ScaleOnScreen(*cell),
                    15.5)
                    << count;
        }
        TakeScreenshot("rewards_" + std::to_string(count));
        Tap(*FindWidgetByText(Scene(), "点击任意位置关闭"));
        Step(0.5);
        EXPECT_FALSE(Shows("bag.uibagget"));
    }
}

TEST_F(Rewards, RowsOfPricesAndRecordsCanBeShown) {
    auto rows =
        script::Table::List({script::Table::New({{"type", 1}, {"param", 2}, {"value", 12}}),
                             script::Table::New({{"droptype", 1}, {"dropparam", 2}, {"dropamount", 12}})});
    Open("bag.uibagget",
         script::Table::List({script::Value(Drop(DROP_TYPE::Plot, 7, 1))}));  // stories have no picture
    TapAt({10, 10});
    Step(0.5);
    Open("bag.uibagget", rows, "奖励");
    EXPECT_EQ(Text("lbTitle"), "奖励");
    for (const engine::NodePtr& cell : Find("ndItem").Children())
        EXPECT_EQ(cell->Find<engine::Text>("#lbAmt")->GetText(), "12");
    Step(10);  // the popup closes by itself
    EXPECT_FALSE(Shows("bag.uibagget"));
}

TEST_F(Rewards, FloatingRewardsBlockTapsOnlyBriefly) {
    int taps = 0;
    Scene().ListenTouch({[&](const engine::Touch&) { return ++taps > 0; }});
    AppStatic->createView("bag.uibaggetfloat", Coins(4), "2倍暴击", 0.5);
    Step(0.1);
    TakeScreenshot("rewards_float");
    TapAt({500, 300});
    EXPECT_EQ(taps, 0);
    Step(0.5);
    TapAt({500, 300});
    EXPECT_EQ(taps, 1);
    Step(2);
    EXPECT_FALSE(Shows("bag.uibaggetfloat"));
}

TEST_F(Rewards, JumpFromAChestOneByOne) {
    int done = 0;
    Open("bag.uidropboxopen", "ui/barrack/chest.csb", Coins(3), [&] { ++done; });
    EXPECT_EQ(Text("lbRemain"), "6");
    const char* left[] = {"5", "3", "0"};
    for (const char* amount : left) {
        TapAt({500, 300});
        EXPECT_EQ(Text("lbRemain"), amount);
    }
    TakeScreenshot("chest");
    TapAt({500, 300});
    EXPECT_EQ(done, 0);  // the last reward is still shining
    ASSERT_TRUE(RunUntil([&] { return TapAt({500, 300}), done == 1; }));
    Step(1);
    EXPECT_FALSE(Shows("bag.uidropboxopen"));
}
