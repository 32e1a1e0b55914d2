#include "app/controls/tab.h"

using namespace engine;

namespace {

// An overview of the country, without entering its panel.
class UIWarCountryInfo final : public ViewBase {
    Members<Button> btTab{*this, "btTab"};
    Member<Node> ndTabView{*this, "ndTabView"};
    Tab tab;

    void onCreate(CallArgs args) override {  // args: tab
        const std::vector<std::string> pages{"war.uiwarcountrymine", "war.uiwarcountryrank", "",
                                             "barrack.uinationmainshop"};
        for (Button& button : btTab) tab.AddTabButton(button);
        constexpr int withoutPage = 3;
        if (btTab.Has(withoutPage)) btTab[withoutPage].SetVisible(false);
        tab.startAutoTabView(*this, *ndTabView, pages);
        tab.Select(static_cast<int>(args[0].Int(1)));
    }
};

const ViewClass warCountryInfoView{
    "war.uiwarcountryinfo", {.layout = "ui/country/info.csb", .popup = true}, Make<UIWarCountryInfo>};

}  // namespace
