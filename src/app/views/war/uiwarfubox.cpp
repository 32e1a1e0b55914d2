#include "engine/engine.h"
#include "engine/timeline.h"
#include "packages/mvc/viewbase.h"

using namespace engine;

namespace {

// Announces that a lucky bag has appeared, then disappears.
class UIWarFubox final : public ViewBase {
    void onCreate(CallArgs) override {
        Size screen = TheEngine().VisibleSize();
        SetPosition(screen.width / 2, screen.height / 2);
        TheEngine().RunningScene()->AddChild(Self(), 2);
        Timeline::Of(*getResourceNode()).PlayWithEvents("start", {{"playend", [this] {
                                                                       RemoveFromParent();
                                                                   }}});
    }
};

const ViewClass warFuboxView{
    "war.warluckybag.uiwarfubox", {.layout = "ui/war/lucky_box.csb", .parentFirst = true}, Make<UIWarFubox>};

}  // namespace
