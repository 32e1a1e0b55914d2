#include "app/controls/tab.h"

namespace {

// The fight for a lost city: each country's ranking, and the rewards of its ranks.
class UIWarLostCity final : public ViewBase {
    Members<engine::Button> btTab{*this, "btTab"};
    Member<engine::Node> lyPage{*this, "lyPage"};
    Tab tab;

    void onCreate(CallArgs) override {
        for (engine::Button& button : btTab) tab.AddTabButton(button);
        tab.startAutoTabView(*this, *lyPage,
                             {"war.lostcity.uiwarlostcityrank", "war.lostcity.uiwarlostcityreward"});
        tab.Select(1);
    }
};

const ViewClass warLostCityView{"war.lostcity.uiwarlostcity",
                                {.layout = "ui/war/campaign_shengyou.csb", .popup = true},
                                Make<UIWarLostCity>};

}  // namespace
