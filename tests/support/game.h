// The whole client without a window. A test reads like what a player does:
//
//     struct Alerts : Game {};
//     TEST_F(Alerts, ...) { Open("base.view.uialert", ...); Tap("btSure"); EXPECT_EQ(Text("lbName"), "..."); }
#pragma once
#include <gtest/gtest.h>

#include "app/controls/app.h"
#include "engine/engine.h"
#include "engine/scene.h"

class Game : public testing::Test {
  protected:
    Game();  // starts the client before the first test: what derived tests hold may be its managers
    void SetUp() override;
    void TearDown() override;  // fails on every error that was reported and not expected

    static void Step(double seconds = 0) { engine::TheEngine().Step(seconds); }
    template <class... T>
    ViewPtr Open(const std::string& viewName, const T&... args) {
        return OpenWith(viewName, {ViewArg(args)...});
    }
    // A shown node by its name or the "#" name of its layout; fails the test when there is none. The window on top is looked through
    // first, and of several within it the first is meant, as by a guide's hand (FindShown, guideplaces.h): in a list the first row.
    engine::Node& Find(const std::string& name);
    bool Shows(const std::string& name);
    void Tap(const std::string& name);  // with a finger on its middle
    static void Tap(const engine::Node& node);  // another than the first
    static void TapAt(engine::Vec2 place);
    static void Drag(engine::Vec2 from, engine::Vec2 to);
    std::string Text(const std::string& name);
    static void ForgetPlayer();  // the next login is the program's first
    static void RememberAccount(const std::string& account);  // as if he had played as this one before
    // A picture of the screen in $SHOTS, when that is set: look at it.
    static void Shot(const std::string& name, engine::Size pixels = {1136, 640});

    engine::Node& Scene() { return *engine::TheEngine().RunningScene(); }
    // Errors and flaws reported since the test began; taking them makes them expected.
    std::vector<std::string> TakeErrors();

    // Frames go on for so long on the game's clock; false when the condition never held.
    static bool Until(const std::function<bool()>& holds, double seconds = 100);

  private:
    ViewPtr OpenWith(const std::string& viewName, ViewArgs args);
    std::vector<std::string> errors_;
};
