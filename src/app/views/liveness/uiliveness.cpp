#include "app/controls/popup.h"
#include "app/controls/tab.h"

using namespace engine;

namespace {

const std::vector<std::string> pages{"liveness.uilivenessbonus", "liveness.uimapactiveinfo",
                                     "liveness.uilivenessforcebonus"};

// The activity score's chests, the season's events and the country's bonus.
class UILiveness final : public ViewBase {
    Members<Button> btTab{*this, "btTab"};
    Member<Node> ndTabView{*this, "ndTabView"};
    Member<Button> btClose{*this, "btClose"};
    Tab tab;

    void onCreate(CallArgs args) override {  // tab
        for (Button& button : btTab) tab.AddTabButton(button);
        tab.startAutoTabView(*this, *ndTabView, pages);
        tab.Select(static_cast<int>(args[0].Int(1)));
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }
};

const ViewClass livenessView{
    "liveness.uiliveness", {.layout = "ui/campaign_battle/map_active.csb", .popup = true}, Make<UILiveness>};
const ViewDot livenessDot{"liveness.uiliveness", pages};

}  // namespace
