// Tests what config scripts do with nodes: each case is a call and its result.
#include "app/controls/binding.h"
#include "engine/device.h"
#include "script/script.h"
#include "support/game.h"

using engine::Node;
using engine::NodePtr;

namespace {

struct ScriptedNodes : Game {
    NodePtr parent = engine::New<Node>();
    std::vector<NodePtr> children;
    // "t" in every script: `parent` and its children `a`, `b` and `c`.
    script::Table shared = script::Table::New();

    void SetUp() override {
        Game::SetUp();
        parent->SetSize({200, 100});
        Scene().AddChild(parent);
        shared.Set("parent", parent);
        for (const auto& [name, width] : {std::pair{"a", 40.f}, {"b", 60.f}, {"c", 20.f}}) {
            children.push_back(engine::New<engine::Widget>());
            children.back()->SetSize({width, 10});
            parent->AddChild(children.back());
            shared.Set(name, children.back());
        }
    }
    std::string Do(const std::string& text) {
        const script::Function function =
            script::Evaluate(
                "function(t) local util, component = AppStatic.component.viewUtil, AppStatic.component " +
                    text + " end",
                text)
                .AsFunction();
        const script::Value given[] = {shared};
        std::string told;
        for (const script::Value& result : function.CallAll(script::Args(given, 1)))
            told += (told.empty() ? "" : " ") + result.Text();
        return told;
    }
    std::vector<float> Places() {
        std::vector<float> places;
        for (const NodePtr& child : children) places.push_back(child->Position().x);
        return places;
    }
};

}  // namespace

TEST_F(ScriptedNodes, TextsAreMeasuredCutAndFilled) {
    const std::pair<const char*, const char*> cases[] = {
        {"util.ApplyDesc('plain')", "plain"},
        {"util.ApplyDesc('${2#(1+lv)*6}% of ${300}', {lv = 3})", "24% of 300"},
        {"util.ApplyDesc('${1#0.6+(lv-1)*0.6}', {lv = 3})", "1.8"},
        {"util.CheckLongString('一二三四五', 4, '…')", "一二三…"},
        {"util.CheckLongString('一二三四五', 1)", "一"},
        {"util.CheckLongString('一二三四', 4, '…')", "一二三四"},
        {"util.GetStringLen('abcd')", "4 4"},
        {"util.GetStringLen('一二三四')", "4 8"},
        {"util.IsStringChn('ab')", "false"},
        {"util.IsStringChn('a二')", "true"},
        {"util.getCutoutOffset() - 75.09 < 0.01, util.isCutout()", "true false"},
        {"util.GetAnimationDirection({x = 1, y = 1})", "RightUp"},
        {"util.GetAnimationDirection({x = 0, y = -1})", "Down"},
        {"component.tweenfunc.quartEaseOut(0.5), component.tweenfunc.quintEaseOut(0.5)", "0.9375 0.96875"},
        {"component.tweenfunc.quadEaseIn(0.5), component.tweenfunc.quadEaseOut(1.2)", "0.25 0.96"},
        {"component.tweenfunc.quadEaseInOut(0.25), component.tweenfunc.quadEaseInOut(0.75)", "0.125 0.875"},
        {"component.qualityUtil.GetTiredIcon(31), component.qualityUtil.GetTiredIcon(30)", "-1 nil"},
        {"component.portraitUtil.IsSkeletonExist('skeleton/nobody')", "false"}};
    for (const auto& [call, expected] : cases) EXPECT_EQ(Do("return " + std::string(call)), expected) << call;
    EXPECT_THROW(Do("util.ApplyDesc('${1+')"), script::Error);
    engine::TheDevice().cutout = 40;
    EXPECT_EQ(Do("return util.isCutout()"), "true");
    engine::TheDevice().cutout = 0;
}

TEST_F(ScriptedNodes, ARowIsCentred) {
    Do("util.CenterWithParent({t.a, t.b, t.c})");
    EXPECT_EQ(Places(), (std::vector<float>{60, 110, 150}));
    Do("t.b:setVisible(false) util.CenterWithParent({t.a, t.b, t.c})");
    EXPECT_EQ(Places(), (std::vector<float>{90, 110, 120})) << "a hidden node takes no room";
    children[0]->SetPosition(250, 0);
    Do("util.SetContentSizeWithChildren(t.parent)");
    EXPECT_EQ(parent->GetSize().width, 270);
}

TEST_F(ScriptedNodes, TextsCanBeDrawnWithPicturesOfCharacters) {
    const auto letters = [&] {
        std::string shown;
        for (const NodePtr& letter : children[0]->Children())
            shown += (letter->IsVisible() ? std::to_string(std::lround(letter->Position().x)) : "-") + " ";
        return shown;
    };
    // Digits are 16 wide; the other letter has no picture.
    Do("util.SetSpriteFrameStr(t.a, '0中0', -2, {x = 0, y = 0.5})");
    EXPECT_EQ(letters(), "8 14 20 ");
    EXPECT_EQ(Do("local n = 0 util.ForEachSpriteFrameSpr(t.a, function(letter) n = n + 1 end) return n"),
              "2");
    Do("util.SetSpriteFrameStr(t.a, '0', 0, nil, 'campaign/fnt')");
    EXPECT_EQ(letters(), "0 - - ");
    const auto label = engine::New<engine::Text>();
    parent->AddChild(label);
    shared.Set("label", label);
    Do("util.SetSpriteFrameStr(t.label, '1/2')");
    EXPECT_EQ(label->GetText(), "1/2");
}

TEST_F(ScriptedNodes, FrameCallbacksBelongToTheirNode) {
    Do("t.n = 0 util.extendEnterFrame(t.a) t.a:addEnterFrame('x', function(dt) t.n = t.n + dt end)");
    Step(1);
    EXPECT_NEAR(shared.Number("n"), 1, 0.05);
    Do("t.a:onEnterFrame(3)");
    EXPECT_NEAR(shared.Number("n"), 4, 0.05);
    Do("t.a:removeEnterFrame('x')");
    Step(1);
    EXPECT_NEAR(shared.Number("n"), 4, 0.05);
    EXPECT_EQ(Do("t.safe = util.SafeAckFunc(t.a, function(x) return x, 2 end) return t.safe(1)"), "1 2");
    EXPECT_EQ(Do("return t.safe(1)"), "nil") << "the callback runs only once";
}

TEST_F(ScriptedNodes, NodesCanBeShownInTurn) {
    Do("t.has = {true, false, true} local function test(i) return function() return t.has[i] end end "
       "util.CompAutoSwitch(t.parent, {t.a, t.b, t.c}, {test(1), test(2), test(3)})");
    const auto shown = [&] {
        std::string names;
        for (size_t i = 0; i < children.size(); ++i)
            if (children[i]->IsVisible()) names += static_cast<char>('a' + i);
        return names;
    };
    Step(1);
    EXPECT_EQ(shown(), "a");
    Step(2.6);
    EXPECT_EQ(shown(), "c") << "an alternative without a text is skipped";
    Step(2.6);
    EXPECT_EQ(shown(), "a");
}

TEST_F(ScriptedNodes, ARisingNodePushesEarlierOnesUp) {
    children[1]->SetPosition(children[0]->Position());
    Do("util.FloatView(t.parent, t.a)");
    Step(0.5);
    const float before = children[0]->ToWorld({}).y;
    Do("util.FloatView(t.parent, t.b)");
    EXPECT_NEAR(children[0]->ToWorld({}).y - before, 10, 0.1);
    Step(2.4);
    EXPECT_EQ(parent->Children().size(), 1u);
}

TEST_F(ScriptedNodes, PagesAreTurnedWithTheArrowsOfTheView) {
    struct Members : Scope {
        explicit Members(Node& view) { SetRoot(view); }
    } members(*parent);
    members.Bind("btSwapLeft", children[0]);
    members.Bind("btSwapRight", children[1]);
    Do("t.told = '' util.SetSwapDataAction(t.parent, {'x', 'y', 'z'}, 1, function(page, index) t.told = t.told .. page .. index "
       "end, true)");
    EXPECT_FALSE(children[0]->IsVisible());
    children[1]->SetPosition(100, 50);
    TapAt(children[1]->ToWorld({5, 5}));
    Step(0.5);
    EXPECT_EQ(shared.Text("told"), "x1y2");
    EXPECT_TRUE(children[0]->IsVisible());
    EXPECT_EQ(Do("local at = t.parent.curDataIdx t.parent.curDataIdx = 1 return at, t.parent.dataAry[at]"),
              "2 y");
    TapAt(children[1]->ToWorld({5, 5}));
    Step(0.5);
    EXPECT_EQ(shared.Text("told"), "x1y2y2") << "the arrows continue from the page that the script has set";
    parent->Detach<engine::ScriptFields>();
}

TEST_F(ScriptedNodes, GainsCanBeShownInAMessage) {
    Do("local before = util.FloatBonusBefore() util.FloatBonus(before) util.FloatDrop({type = 1, param = 2, amount = 3})");
    EXPECT_TRUE(RunUntil([&] { return Text("FloatMsg").ends_with("x3"); }));
}

TEST_F(ScriptedNodes, AClippingNodeCutsItsChildren) {
    EXPECT_EQ(
        Do("t.clip = component.portraitUtil.CreateClipping(t.a, 'clipping/herohead', nil, {x = 0, y = 0}, false) return "
           "t.clip:getParent() == t.a, component.portraitUtil.CreateClipping(t.a, 'clipping/herohead')"),
        "true nil");
}

TEST_F(ScriptedNodes, PartsAddedToAnIconAreRemovedWithIt) {
    Do("component.portraitUtil.SetIcon(t.parent, 'currency/gold', nil, nil, nil, false) t.parent.iconSubNode = {t.a, t.b} "
       "component.portraitUtil.SetIcon(t.parent, 'currency/coin', nil, nil, nil, false)");
    EXPECT_EQ(std::ranges::count(parent->Children(), children[2]), 1);
    EXPECT_EQ(children[0]->Parent(), nullptr);
    EXPECT_EQ(Do("return t.parent.iconSubNode, t.parent.isGray"), "nil nil");
    EXPECT_EQ(Do("component.colorUtil.GrayNode(t.parent, true) return t.parent.isGray"), "true");
    EXPECT_EQ(Do("component.colorUtil.GrayNode(t.parent, false, nil, true) return t.parent.isGray"), "true");
}
