// What models need from the screens: messages, and views by name. The toolkit sets these functions; without
// it nothing is shown.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "base/geometry.h"
#include "base/kept.h"
#include "rules/economy/cost.h"
#include "rules/economy/droptypes.h"

struct ScreenHooks {
    using Arguments = std::vector<script::Value>;
    std::function<void(const std::string& text, bool good)> floatMsg;
    std::function<void(const DropList& drops, const CostList& costs, int64_t bought, Kept<void()> buy)>
        confirmPurchase;
    std::function<script::Value(const std::string& view, const Arguments& arguments)> createView;
    // Opens a view over the running scene.
    std::function<void(const std::string& view, const Arguments& arguments)> popUp;
    std::function<script::Value(const std::string& view, const Arguments& arguments, int zOrder)> addToScene;
    std::function<void(const std::string& view, const Arguments& arguments)> enterScene;
    std::function<bool(const std::string& view)> isShown;  // whether the running scene shows the view
    // Shows a tooltip beside an object of the given size. If `above` is set, `point` is the middle of the
    // object's upper edge, and the tooltip opens above it. Otherwise `point` is the object's middle, and the
    // tooltip opens towards the middle of the screen.
    std::function<void(const std::string& view, const Arguments& arguments, base::Vec2 point, bool above,
                       base::Size size)>
        showHint;
    // Lets a reward fly to its place on the bars. It starts in the middle of the named node or, if there is
    // no such node, of the running scene.
    std::function<void(const Drop& reward, const std::string& fromNode)> flyReward;
};
ScreenHooks& Screens();

// Each function calls one of the hooks, and does nothing if it isn't set. Texts are passed untranslated.
void TellPlayer(const std::string& text, bool good);
void PopUp(const std::string& view, const ScreenHooks::Arguments& arguments = {});
void EnterScene(const std::string& view, const ScreenHooks::Arguments& arguments = {});
bool IsShown(const std::string& view);
void ShowHint(const std::string& view, const ScreenHooks::Arguments& arguments, base::Vec2 point, bool above,
              base::Size size = {});
void AskToBuy(const DropList& drops, const CostList& costs, int64_t bought, Kept<void()> buy);
