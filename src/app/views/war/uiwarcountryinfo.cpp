#include "app/controls/component/secondaryview.h"
#include "app/controls/component/tab.h"

using namespace engine;

namespace {

// The country at a glance, without entering its panel.
class UIWarCountryInfo final : public ViewBase {
    Members<Button> btTab{*this, "btTab"};
    Member<Node> ndTabView{*this, "ndTabView"};
    Tab tab;

    void onCreate(CallArgs args) override {  // parent, tab
        const std::vector<std::string> pages{"war.uiwarcountrymine", "war.uiwarcountryrank", "",
                                             "barrack.uinationmainshop"};
        for (Button& button : btTab) tab.AddTabButton(button);
        tab.startAutoTabView(*this, *ndTabView, pages);
        tab.Select(static_cast<int>(args[1].Int(1)));
        OpenSecondaryView(args[0].Need<Node>(), *this, ClosesOutside(*this));
    }
};

const ViewClass view{"war.uiwarcountryinfo", {.layout = "ui/country/info.csb"}, Make<UIWarCountryInfo>};

}  // namespace
