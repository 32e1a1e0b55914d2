// Tests the functions that draw prices and rewards into nodes, without a screen.
#include "app/controls/signalcolors.h"
#include "app/models/screens.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/modelinits.h"
#include "app/views/base/soldierwidgets.h"
#include "engine/widget.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/dropmanager.h"
#include "support/playerworld.h"

using engine::New;
using engine::Node;
using engine::Text;

namespace {

struct Widgets : PlayerWorld {
    static std::vector<std::string> Texts(const Node& node) {
        std::vector<std::string> texts;
        for (const engine::NodePtr& child : node.Children())
            if (auto* text = dynamic_cast<Text*>(child.get())) texts.push_back(text->GetText());
        return texts;
    }
};
using Lines = std::vector<std::string>;
constexpr engine::Color white{255, 255, 255};

}  // namespace

TEST_F(Widgets, PricesAreRedIfThePlayerCantPay) {
    auto& player = Add<record::player>({.coin = 50});
    Add<record::item>({.tmplId = 101, .stack = 7});
    SendChanges();
    Text value;
    Cost price(DROP_TYPE::Currency, CURRENCY_TYPE::Coin, 20000);
    SetCostComp({.amount = &value}, price);
    EXPECT_EQ(value.GetText(), "20.0K");
    EXPECT_EQ(value.TextColor(), lackingColor);
    SetCostComp({.amount = &value}, price, false);
    EXPECT_EQ(value.TextColor(), white);
    player.Set({.coin = 20000});
    SendChanges();
    SetCostComp({.amount = &value}, price);
    EXPECT_EQ(value.TextColor(), white);

    auto node = New<Node>();
    auto size = SetCost(*node, {DROP_TYPE::Item, 101, 3}, {.showsOwned = true});
    EXPECT_EQ(Texts(*node), (Lines{"x3", "(7)"}));
    auto smaller = SetCost(*node, {DROP_TYPE::Item, 101, 3});
    EXPECT_EQ(Texts(*node), Lines{"x3"});
    EXPECT_LT(smaller->width, size->width);
    EXPECT_EQ(node->Children().size(), 3u);  // icon, value and touch area
    EXPECT_FALSE(SetCost(*New<Node>(), {99, 1, 1}));
}

TEST_F(Widgets, RewardsHideAnAmountOfOne) {
    Text amount, name;
    auto many = New<Node>();
    auto draw = [&](const Drop& drop, bool keeps = false) {
        amount.SetVisible(true);
        SetDrop(drop, {.amount = &amount, .name = &name, .keepsAmount = keeps, .many = many.get()});
        return amount.IsVisible();
    };
    EXPECT_TRUE(draw({DROP_TYPE::Item, 101, 5}));
    EXPECT_TRUE(many->IsVisible());
    EXPECT_EQ(amount.GetText(), "5");
    EXPECT_FALSE(draw({DROP_TYPE::Item, 101, 1}));
    EXPECT_FALSE(many->IsVisible());
    EXPECT_TRUE(draw({DROP_TYPE::Item, 101, 1}, true));
    EXPECT_FALSE(draw({DROP_TYPE::Hero, 311, 3}));
    EXPECT_EQ(name.GetText(), "塞琳");
}

TEST_F(Widgets, AReusedCardShowsItsNewReward) {
    const auto card = New<engine::Widget>();
    const auto icon = New<Node>();
    card->AddChild(icon);
    int64_t told = 0;
    const auto before = std::exchange(
        Screens().showHint, [&told](const std::string&, const ScreenHooks::Arguments& arguments, base::Vec2,
                                    bool, base::Size) { told = arguments[0]["type"].Int(); });
    for (const int64_t type : {DROP_TYPE::Item, DROP_TYPE::PlayerXP, DROP_TYPE::Currency}) {
        SetDrop({type, 101, 5}, {.icon = icon.get()});
        told = 0;
        card->Click();
        EXPECT_EQ(told, type == DROP_TYPE::PlayerXP ? 0 : type);  // player experience has no tooltip
    }
    Screens().showHint = before;
}

// A newer server may send unknown rewards.
TEST_F(Widgets, AnUnknownRewardClearsTheCard) {
    const Drop unknown[] = {{DROP_TYPE::Item, 987654, 5}, {DROP_TYPE::Currency, 987654, 5}};
    for (const Drop& drop : unknown) {
        const auto icon = New<Node>();
        Text name;
        SetDrop({DROP_TYPE::Item, 101, 5}, {.icon = icon.get(), .name = &name});
        ASSERT_FALSE(icon->Children().empty());
        SetDrop(drop, {.icon = icon.get(), .name = &name});
        EXPECT_TRUE(icon->Children().empty()) << drop.type;
        EXPECT_EQ(name.GetText(), "") << drop.type;
    }
}

TEST_F(Widgets, TheMarkOfASoulIsRemovedWithIt) {
    const auto icon = New<Node>();
    for (const int64_t hero : {311, 311, 312}) {
        SetDrop({DROP_TYPE::HeroSoul, hero, 5}, {.icon = icon.get()});
        EXPECT_EQ(icon->Children().size(), 2u) << "the icon has the hero's head and the soul's mark";
        EXPECT_EQ(icon->ScriptGet("iconSubNode").As<Node>(), icon->Children().back());
    }
    SetDrop({DROP_TYPE::Currency, 2, 5}, {.icon = icon.get()});
    EXPECT_EQ(icon->Children().size(), 1u);
    EXPECT_TRUE(icon->ScriptGet("iconSubNode").IsNil());
}

// The card can be a list row that fades in, or a popup that fades when it opens and closes.
TEST_F(Widgets, RewardsAndPricesFadeWithTheirCard) {
    const std::function<void(Node&)> draws[] = {
        [](Node& node) { SetDrop({DROP_TYPE::HeroSoul, 311, 5}, {.icon = &node}); },
        [](Node& node) { SetDrop({DROP_TYPE::SoldierCost, 1201, 5}, {.icon = &node}); },
        [](Node& node) { SetNodeDropAry({{DROP_TYPE::Currency, 2, 10}}, node, true); },
        [](Node& node) { ShowCostLine(node, {{DROP_TYPE::Currency, 2, 10}}, {}, 0); }};
    for (const auto& draw : draws) {
        const auto card = New<Node>();
        card->SetCascadeOpacity(true);
        card->SetOpacity(0);
        draw(*card);
        int pictures = 0;
        const std::function<void(const Node&)> look = [&](const Node& node) {
            for (const engine::NodePtr& child : node.Children()) look(*child);
            if (!node.Children().empty()) return;
            ++pictures;
            EXPECT_EQ(node.ShownOpacity(), 0) << "a part stays visible, drawn by function " << &draw - draws;
        };
        look(*card);
        EXPECT_GE(pictures, 2);
    }
}

TEST_F(Widgets, RowsOfRewardsAreCentred) {
    auto parent = New<Node>(), container = New<Node>();
    parent->AddChild(container);
    DropList drops{{1, 2, 10}, {1, 3, 10}, {1, 4, 10}};
    SetNodeDropAry(drops, *container, true, 5);
    ASSERT_EQ(container->Children().size(), 3u);
    float step = container->Children()[1]->Position().x - container->Children()[0]->Position().x;
    EXPECT_FLOAT_EQ(container->Children()[0]->Position().x, -(3 * step - 5) / 2);
    EXPECT_FLOAT_EQ(static_cast<float>(container->Children()[0]->ScriptGet("sizePix").Number()), step - 5);
    drops.pop_back();
    SetNodeDropAry(drops, *container, true, 5);
    EXPECT_FALSE(container->Children()[2]->IsVisible());

    float width = step - 5;
    SetNodeDropAryContainer({{1, 2, 10}, {1, 3, 10}, {1, 4, 10}}, *container, 2 * width + 25, 12, 2);
    EXPECT_EQ(container->Children()[0]->Position().y, container->Children()[1]->Position().y);
    EXPECT_LT(container->Children()[2]->Position().y, 0);
}

TEST_F(Widgets, SoldierLevelsShowRankAndStep) {
    Text rank("第{1}阶"), step("+{1}"), whole("{1}");
    SetSoldierLevelTag(1101, 9, {&rank, &step, &whole});
    EXPECT_EQ(rank.GetText(), "第3阶");
    EXPECT_EQ(step.GetText(), "+2");
    EXPECT_EQ(whole.GetText(), "3(+2)");
    engine::Color own = rank.TextColor();
    SetSoldierExLevelTag(1101, 7, 2, {&rank, &step});
    EXPECT_FALSE(step.IsVisible());
    EXPECT_NE(rank.TextColor(), own);
    SetSoldierExLevelTag(1101, 7, 0, {&rank, &step});
    EXPECT_EQ(rank.TextColor(), own);
}
