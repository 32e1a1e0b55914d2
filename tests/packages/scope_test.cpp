#include "packages/mvc/scope.h"

#include <gtest/gtest.h>

#include "base/log.h"
#include "engine/button.h"
#include "engine/lackedbuttons.h"
#include "engine/richtext.h"
#include "engine/text.h"
#include "script/script.h"

using engine::New;
using engine::Node;

namespace {

struct Picture : Node {};
struct Reward : Scope {
    Member<Picture> ndIcon{*this, "ndIcon"};
};
struct View : Scope {
    Member<Node> lbName{*this, "lbName"};
    Maybe<Picture> imgNew{*this, "imgNew"};
    Members<Reward> reward{*this, "reward"};
    Members<Picture> star{*this, "star"};
    std::shared_ptr<Node> node = New<Node>();
    View() { SetRoot(*node); }
};

std::string FlawsOf(const std::function<void()>& call) {
    const size_t known = base::ReportedFlaws().size();
    call();
    std::string all;
    for (size_t i = known; i < base::ReportedFlaws().size(); ++i) all += base::ReportedFlaws()[i] + "\n";
    return all;
}

std::string ErrorOf(const std::function<void()>& call) {
    try {
        call();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "";
}

}  // namespace

TEST(Scope, BindsMembersAndElementsByKind) {
    View view;
    auto icon = New<Picture>();
    view.Bind("lbName", New<Node>());
    view.Bind("other", New<Node>());
    view.BindElement("reward", 2, New<Node>()).Bind("ndIcon", icon);
    view.BindElement("reward", 1, New<Node>()).Bind("ndIcon", New<Picture>());
    view.BindElement("star", 1, New<Picture>());
    EXPECT_EQ(FlawsOf([&] { view.AddStandIns(); }), "");
    EXPECT_EQ(view.reward[2].ndIcon.Ptr(), icon);
    EXPECT_FALSE(view.imgNew);
    EXPECT_EQ(view.star.Count(), 1);
    EXPECT_NE(ErrorOf([&] { view.Bind("lbName", New<Node>()); }), "");
    EXPECT_NE(ErrorOf([&] { view.BindElement("star", 1, New<Picture>()); }), "");

    auto read = script::Evaluate("function(v) return v.reward[2].ndIcon, v.other ~= nil, v.nothing end", "t")
                    .AsFunction();
    const script::Value args[] = {view.node};
    auto results = read.CallAll(script::Args(args, 1));
    EXPECT_EQ(results[0].As<Picture>(), icon);
    EXPECT_TRUE(results[1].IsTrue());
    EXPECT_TRUE(results[2].IsNil());
}

TEST(Scope, ANodeLosesItsMembersWithItsView) {
    const auto moved = New<Node>();
    {
        View view;
        view.BindElement("reward", 1, moved).Bind("ndIcon", New<Picture>());
        EXPECT_FALSE(moved->ScriptGet("ndIcon").IsNil());
    }
    EXPECT_TRUE(moved->ScriptGet("ndIcon").IsNil());
}

TEST(Scope, MissingPartsAreReplacedByHiddenNodes) {
    View view;
    view.node->Attach<engine::LayoutOrigin>().file = "ui/demo.csb";
    const auto plain = New<Node>(), second = New<Node>();
    view.node->AddChild(second);
    view.BindElement("reward", 2, second).Bind("ndIcon", plain);
    EXPECT_EQ(FlawsOf([&] { view.AddStandIns(); }),
              "ui/demo.csb has no 'lbName'\n"
              "ui/demo.csb: 'reward_2.ndIcon' has the wrong class engine::Node\n");
    EXPECT_FALSE(view.lbName->IsShown());
    view.reward[2].ndIcon->SetVisible(false);
    EXPECT_FALSE(plain->IsVisible()) << "hiding the missing part hides the node in its place";

    EXPECT_EQ(FlawsOf([&] {
                  view.imgNew->SetVisible(true);
                  view.reward[1].ndIcon->SetVisible(true);
              }),
              "")
        << "optional parts and gaps in a list are no flaws";
    EXPECT_FALSE(view.imgNew);
    EXPECT_EQ(FlawsOf([&] { view.reward[3].ndIcon->SetVisible(true); }), "ui/demo.csb has no 'reward_3'\n");
    EXPECT_EQ(view.reward.Count(), 2);
    EXPECT_EQ(FlawsOf([&] { view.Part<Picture>("ndFlag").SetName("flag"); }),
              "ui/demo.csb has no 'ndFlag'\n");
    EXPECT_EQ(view.Part<Picture>("ndFlag").Name(), "flag");
}

TEST(Scope, APanelCanReplaceAButton) {
    View view;
    const auto panel = New<engine::Widget>();
    panel->SetName("btGo");
    view.node->AddChild(panel);
    view.Bind("btGo", panel);
    int taps = 0;
    view.Part<engine::Button>("btGo").OnClick([&] { ++taps; });
    EXPECT_FALSE(engine::HasMissingButton(*view.node));
    EXPECT_EQ(engine::LayoutNodeFor(view.Part<engine::Button>("btGo")), panel);
    panel->Click();
    EXPECT_EQ(taps, 1);
    view.Part<engine::Button>("btGo").SetTouchEnabled(false);
    panel->Click();
    view.Part<engine::Button>("btGo").SetTouchEnabled(true);
    view.Part<engine::Button>("btGo").SetEnabled(false);
    panel->Click();
    EXPECT_EQ(taps, 1);
    view.Part<engine::Button>("btStay").OnClick([] {});
    EXPECT_TRUE(engine::HasMissingButton(*view.node));
}

TEST(Scope, AConvertedTextKeepsItsPlace) {
    struct Sign : View {
        Member<engine::RichText> lbDesc{*this, "lbDesc"};
    } sign;
    const auto plain = New<engine::Text>("{1}");
    sign.node->AddChild(plain);
    sign.Bind("lbDesc", plain);
    sign.AddStandIns();
    EXPECT_EQ(sign.lbDesc->Parent(), sign.node.get());
    EXPECT_EQ(&sign.Part("lbDesc"), &*sign.lbDesc);
    sign.node->SetCascadeOpacity(true);
    sign.node->SetOpacity(128);
    EXPECT_EQ(sign.lbDesc->Children().front()->ShownOpacity(), 128) << "the text fades with its window";
}

TEST(Scope, AListBeginsAtAnyNumberAndMayHaveGaps) {
    View view;
    for (int number : {0, 3}) view.BindElement("star", number, New<Picture>()).Root().SetTag(number);
    std::vector<int> numbers;
    for (Picture& star : view.star) numbers.push_back(star.Tag());
    EXPECT_EQ(numbers, (std::vector{0, 3}));
    EXPECT_EQ(view.star.Count(), 3);
    EXPECT_FALSE(view.star.Has(1));
    EXPECT_EQ(view.node->ScriptGet("star").AsTable()[3].As<Picture>()->Tag(), 3);
    EXPECT_EQ(view.node->ScriptGet("star").AsTable()[script::Key(0)].As<Picture>()->Tag(), 0);
}
