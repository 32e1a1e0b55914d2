// Tests maps whose camera is controlled by a config table's script, on a screen of 1136 x 640.
#include "script/script.h"
#include "support/game.h"

using script::Table;
using script::Value;

namespace {

struct ScriptedMap : Game {
    std::shared_ptr<engine::Node> map = engine::New<engine::Node>();
    Table shared = Table::New();  // "t" in every script: the camera, and what it has reported

    void Make(const std::string& create) {
        map->SetAnchor({0, 0});
        Scene().AddChild(map);
        shared.Set("map", map);
        shared.Set("told", "");
        Do("t.tell = function(what) t.told = t.told .. what .. ' ' end t.camera = AppStatic.component." +
           create);
    }
    Value Do(const std::string& text) {
        return script::Evaluate("function(t) " + text + " end", text).AsFunction()(shared);
    }
    std::string Told() {
        const std::string told = shared.Text("told");
        shared.Set("told", "");
        return told;
    }
};

const char* const wide =
    "mapViewUtil:create(t.map, t.map, {width = 3000, height = 2000}, 0.2, 1, function(old, new) t.tell((old and old.pos.x "
    "or 'first') .. '>' .. new.pos.x) end, function() t.tell('tap') end)";
const char* const field =
    "worldMapViewUtil:create(t.map, t.map, 100, 2000, function(x) t.tell(x) end, function() t.tell('tap') end)";

}  // namespace

TEST_F(ScriptedMap, IsMovedByScriptsAndFingers) {
    Make(wide);
    EXPECT_EQ(Do("return t.camera.m_curViewPort").type(), script::Type::Nil);
    Do("local start = {pos = {x = 0, y = 1000}, scale = 1} t.camera:FixPos(start) t.camera:SetCameraViewPort(start)");
    EXPECT_EQ(Told(), "first>568 ");
    Do("t.camera:SetCameraViewPort({pos = {x = 700, y = 1000}, scale = 1}) t.camera:SetCameraViewPort({pos = {x = 900, y = "
       "1000}, scale = 1})");
    EXPECT_EQ(Told(), "") << "later places are reported once a frame";
    Step(0.1);
    EXPECT_EQ(Told(), "568>900 ");

    auto& touches = engine::TheEngine().touches;
    touches.Began(1, {700, 300});
    EXPECT_TRUE(Do("return t.camera.m_bTouch and not t.camera.m_bTouchMoved").IsTrue());
    touches.Moved(1, {500, 300});
    Step(0.4);
    EXPECT_TRUE(Do("return t.camera.m_bTouchMoved").IsTrue());
    touches.Ended(1, {500, 300});
    Step(1);
    EXPECT_EQ(Do("return t.camera.m_curViewPort.pos.x").Number(), 1100);
    EXPECT_EQ(Told().find("tap"), std::string::npos);
    TapAt({500, 300});
    EXPECT_EQ(Told(), "tap ");
    touches.Began(1, {500, 300});
    Do("t.camera.m_bTouch = false");  // as if another node had handled the touch
    touches.Ended(1, {500, 300});
    EXPECT_EQ(Told(), "");

    Do("t.camera:MoveCameraViewPort({pos = {x = 99999, y = 1000}, scale = 1}, function() t.tell('there') end, true)");
    Step(0.5);
    EXPECT_EQ(Told().find("there"), std::string::npos);
    Step(2);
    EXPECT_TRUE(Told().ends_with("there ")) << "the callback comes after the last place";
    EXPECT_EQ(Do("return t.camera:GetRealViewPort().pos.x").Number(), 3000 - 568);
}

TEST_F(ScriptedMap, KnowsItsEdges) {
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {wide, "15, false, {pos = {x = 0, y = 1000}, scale = 1}", "true"},
        {wide, "8, false, {pos = {x = 0, y = 1000}, scale = 1}", "false"},  // not beyond the right edge
        {wide, "15, true, {pos = {x = 0, y = 1900}, scale = 1}", "true 568 -220"},
        {wide, "15, true", "false 0 0"},
        {field, "15, true, {pos = {x = 400}}", "true 68 0"},
        {field, "2, true, {pos = {x = 1500}}", "true -68 0"},
        {field, "1, false, {pos = {x = 1500}}", "false"}};
    for (const auto& [create, arguments, expected] : cases) {
        map = engine::New<engine::Node>();
        Make(create);
        Do("t.camera:SetCameraViewPort({pos = {x = 700, y = 1000}, scale = 1})");
        EXPECT_EQ(Do("local out, fix = t.camera:isOutOfBoundary(" + std::string(arguments) +
                     ") return tostring(out) .. (fix and ' ' .. fix.x .. ' ' .. fix.y or '')")
                      .Text(),
                  expected)
            << arguments;
    }
}

TEST_F(ScriptedMap, ABattlefieldStaysBetweenItsEdges) {
    Make(field);
    Do("t.camera:SetCameraViewPort({pos = {x = 568}})");
    EXPECT_EQ(Told(), "0 ") << "the callback gets the place of the node";
    EXPECT_EQ(
        Do("local far = {pos = {x = 99999}} t.camera:SetCameraViewPort(far, true) return far.pos.x").Number(),
        2000 - 568);
    Do("t.camera:UpdateWidth(1500, 300)");
    EXPECT_TRUE(Do("return t.camera:startBounceBackIfNeeded()").IsTrue());
    Step(1.5);
    EXPECT_EQ(map->Position().x, 1136 - 1500);
    Drag({300, 300}, {700, 300});
    Step(3);
    EXPECT_GT(map->Position().x, 1136 - 1500);
    EXPECT_EQ(map->Position().y, 0);
}

TEST_F(ScriptedMap, CantBeUsedOnceItIsDeleted) {
    Make(wide);
    Do("t.camera:SetCameraViewPort({pos = {x = 700, y = 1000}, scale = 1})");
    Do("t.camera:SetCameraViewPort({pos = {x = 800, y = 1000}, scale = 1})");
    map->RemoveFromParent();
    EXPECT_THROW(Do("t.camera:Update(0.1)"), script::Error);
    map.reset();
    Step(0.1);
    EXPECT_THROW(Do("t.camera:GetRealViewPort()"), script::Error);
}

TEST_F(ScriptedMap, PinchesAScaledViewWithinItsScreen) {
    Make(
        "viewUtil.SetScaledView(t.map, {width = 2272, height = 1280}, 1, nil, function(fingers) t.tell(fingers) end)");
    auto& touches = engine::TheEngine().touches;
    touches.Began(1, {500, 300});
    touches.Began(2, {600, 300});
    touches.Moved(2, {501, 300});
    Step(0.05);
    EXPECT_EQ(map->Scale(), 0.5f);
    EXPECT_EQ(Do("return t.map.minScale .. ' ' .. t.map.maxScale").Text(), "0.5 1");
    EXPECT_TRUE(Told().ends_with("2 "));
    touches.Ended(2, {501, 300});
    EXPECT_TRUE(Told().starts_with("1 "));
    touches.CancelAll();
}
