#include "app/controls/popup.h"
#include "app/controls/tab.h"

using namespace engine;

namespace {

const std::vector<std::string> pages{"liveness.uilivenessbonus", "liveness.uimapactiveinfo",
                                     "liveness.uilivenessforcebonus"};

// Tabs for the chests of the activity score, the season's events and the country's bonus.
class UILiveness final : public ViewBase {
    struct Page : Scope {
        Maybe<Node> imgTitle{*this, "imgTitle"};  // is moved up while its page is selected
        void MoveTitleUp(float height) const {
            imgTitle->SetPosition(imgTitle->Position() + Vec2{0, height});
        }
    };
    Members<Page> btTab{*this, "btTab"};
    Member<Node> ndTabView{*this, "ndTabView"};
    Member<Button> btClose{*this, "btClose"};
    Tab tab;

    void onCreate(CallArgs args) override {  // args: tab
        constexpr float raised = 5;
        for (Page& page : btTab)
            tab.AddTabButton(
                page.RootAs<Button>(), [&page] { page.MoveTitleUp(raised); },
                [&page] { page.MoveTitleUp(-raised); });
        tab.startAutoTabView(*this, *ndTabView, pages);
        tab.Select(static_cast<int>(args[0].Int(1)));
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }
};

const ViewClass livenessView{
    "liveness.uiliveness", {.layout = "ui/campaign_battle/map_active.csb", .popup = true}, Make<UILiveness>};
// The page of events has no dot.
const ViewDot livenessDot{"liveness.uiliveness", {pages.front(), pages.back()}};

}  // namespace
