// The whole client without a window. Tests describe what a player does:
//
//     struct Alerts : Game {};
//     TEST_F(Alerts, ...) { Open("base.view.uialert", ...); Tap("btSure"); EXPECT_EQ(Text("lbName"), "...");
//     }
#pragma once
#include <gtest/gtest.h>

#include "app/controls/app.h"
#include "app/controls/languages.h"
#include "engine/engine.h"
#include "engine/scene.h"

class Game : public testing::Test {
  protected:
    Game();  // starts the client already here, because members of derived fixtures may refer to its managers
    void SetUp() override;
    void TearDown() override;  // calls FailOnErrors

    static void Step(double seconds = 0) { engine::TheEngine().Step(seconds); }
    template <class... T>
    ViewPtr Open(const std::string& viewName, const T&... args) {
        return OpenWith(viewName, {ViewArg(args)...});
    }
    // Finds a visible node by its name or by the "#" name of its layout, and fails the test when there is
    // none. Searches the topmost window first. If a window has several such nodes, takes the same one as a
    // guide's hand (FindVisibleNode, guideplaces.h), which is the first row of a list.
    engine::Node& Find(const std::string& name);
    bool Shows(const std::string& name);
    void Tap(const std::string& name);  // taps the middle of the node
    static void Tap(const engine::Node& node);  // for nodes that Find doesn't reach by name
    static void TapAt(engine::Vec2 place);
    static void Drag(engine::Vec2 from, engine::Vec2 to);
    std::string Text(const std::string& name);
    static void ForgetPlayer();  // makes the next login count as the program's first
    static void RememberAccount(const std::string& account);  // as if the player had used this account before
    // Saves a screenshot in the folder $SHOTS, if that is set.
    static void TakeScreenshot(const std::string& name, engine::Size pixels = {1136, 640});

    engine::Node& Scene() { return *engine::TheEngine().RunningScene(); }
    void FailOnErrors();  // fails the test for errors that were reported and aren't expected
    virtual bool IsExpected(const std::string& /*error*/) const { return false; }
    // Returns the errors and flaws that were reported since the test began. They no longer fail the test.
    std::vector<std::string> TakeErrors();

    // Runs frames for up to `seconds` on the game's clock. Returns false if the condition never held.
    static bool RunUntil(const std::function<bool()>& holds, double seconds = 100);

  private:
    ViewPtr OpenWith(const std::string& viewName, ViewArgs args);
    std::vector<std::string> errors_;
};
