#include "app/controls/popup.h"
#include "engine/button.h"

namespace {

class UIArenaRule final : public ViewBase {
    Member<engine::Button> btClose{*this, "btClose"};

    void onCreate(CallArgs) override {
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }
};

const ViewClass arenaRuleView{
    "arena.uiarenarule", {.layout = "ui/arena/arena_rules.csb", .popup = true}, Make<UIArenaRule>};

}  // namespace
