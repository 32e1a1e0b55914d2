#include "app/controls/component/secondaryview.h"
#include "engine/button.h"

namespace {

class UIArenaRule final : public ViewBase {
    Member<engine::Button> btClose{*this, "btClose"};

    void onCreate(CallArgs args) override {
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        OpenSecondaryView(args[0].Need<engine::Node>(), *this, ClosesOutside(*this));
    }
};

const ViewClass view{"arena.uiarenarule", {.layout = "ui/arena/arena_rules.csb"}, Make<UIArenaRule>};

}  // namespace
