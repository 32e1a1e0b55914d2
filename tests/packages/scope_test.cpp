#include "packages/mvc/scope.h"

#include <gtest/gtest.h>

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
    EXPECT_EQ(ErrorOf([&] { view.CheckComplete("demo.view"); }), "demo.view: the member lbName has no node");
    view.Bind("lbName", New<Node>());
    view.Bind("other", New<Node>());
    Scope& second = view.BindElement("reward", 2, New<Node>());
    EXPECT_EQ(ErrorOf([&] { view.CheckComplete("demo.view"); }),
              "demo.view: reward_1 is missing between others");
    view.BindElement("reward", 1, New<Node>()).Bind("ndIcon", New<Picture>());
    second.Bind("ndIcon", icon);
    view.BindElement("star", 1, New<Picture>());
    view.CheckComplete("demo.view");
    EXPECT_EQ(view.reward[2].ndIcon.Ptr(), icon);
    EXPECT_FALSE(view.imgNew);
    EXPECT_EQ(view.star.Count(), 1);
    EXPECT_NE(ErrorOf([&] { view.Bind("lbName", New<Node>()); }), "");
    EXPECT_NE(ErrorOf([&] { view.Bind("imgNew", New<Node>()); }), "");
    EXPECT_NE(ErrorOf([&] { view.BindElement("star", 2, New<Node>()); }), "");
    EXPECT_NE(ErrorOf([&] { view.reward[3]; }), "");

    auto read = script::Evaluate("function(v) return v.reward[2].ndIcon, v.other ~= nil, v.nothing end", "t")
                    .AsFunction();
    const script::Value args[] = {view.node};
    auto results = read.CallAll(script::Args(args, 1));
    EXPECT_EQ(results[0].As<Picture>(), icon);
    EXPECT_TRUE(results[1].Truth());
    EXPECT_TRUE(results[2].IsNil());
}

TEST(Scope, ANodeThatOutlivesItsViewHasNoMembersAnyMore) {
    const auto moved = New<Node>();
    {
        View view;
        view.BindElement("reward", 1, moved).Bind("ndIcon", New<Picture>());
        EXPECT_FALSE(moved->ScriptGet("ndIcon").IsNil());
    }
    EXPECT_TRUE(moved->ScriptGet("ndIcon").IsNil());
}
