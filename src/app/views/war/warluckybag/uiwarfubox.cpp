#include "app/controls/component/timelineutil.h"
#include "engine/engine.h"
#include "packages/mvc/viewbase.h"

using namespace engine;

namespace {

// Says that a lucky bag has appeared, and goes.
class UIWarFubox final : public ViewBase {
    void onCreate(CallArgs args) override {  // parent
        auto& parent = args[0].Need<Node>();
        Size screen = TheEngine().VisibleSize();
        SetPosition(parent.ToLocal({screen.width / 2, screen.height / 2}));
        parent.AddChild(Self(), 2);
        PlayTimeline(*this, "start", [this] { RemoveFromParent(); });
    }
};

const ViewClass view{"war.warluckybag.uiwarfubox", {.layout = "ui/war/lucky_box.csb"}, Make<UIWarFubox>};

}  // namespace
