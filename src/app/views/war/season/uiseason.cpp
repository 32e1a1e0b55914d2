#include "app/controls/popup.h"
#include "app/controls/rowplaces.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/tab.h"
#include "app/controls/tabtags.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/views/war/season/seasonpanel.h"
#include "rules/war/campaignmapmgr.h"
#include "script/bind.h"

using namespace engine;

void ShowOnWarMap(int64_t cityId, const script::Function& close) {
    if (!FindSceneView("campaignmap.mapscene")) return;
    if (close)
        close();
    else if (const ViewPtr panel = FindSceneView("war.season.uiseason"))
        CloseSecondaryView(*panel);
    Campaign().ShowCity(cityId);
}

namespace {

const std::vector<std::string> pages{"war.season.uiseasontarget",
                                     "war.season.uiseasontask",
                                     "liveness.uilivenessbonus",
                                     "war.season.uiseasondailyrank",
                                     "",
                                     "war.season.uiwartreasure",
                                     "liveness.uimapactiveinfo",
                                     "liveness.uiactivityorange",
                                     "war.season.uiseasonbalance"};

// Everything about the running season.
class UISeason final : public ViewBase {
    Members<Button> btTab{*this, "btTab"};
    Member<Node> ndTabView{*this, "ndTabView"};
    Tab tab;

    void onCreate(CallArgs args) override {  // args: page
        for (int slot = 1; slot <= btTab.Count(); ++slot)
            tab.AddTabButton(btTab[slot]);  // including tabs without a page
        tab.startAutoTabView(*this, *ndTabView, pages);
        tab.Select(static_cast<int>(args[0].Int(1)));
        // Hides the tab that has no page, and the tab of the limited hero, whose page is opened from other
        // screens.
        constexpr int withoutPage = 5, limitedHero = 8;
        for (int slot : {withoutPage, limitedHero})
            if (btTab.Has(slot)) btTab[slot].SetVisible(false);
        ArrangeTabs();
    }

    void ArrangeTabs() {
        constexpr float apart = 75;
        RowNodes buttons;
        for (int slot : {1, 9, 2, 8, 3, 4, 6, 7})
            if (btTab.Has(slot)) buttons.push_back(&btTab[slot]);
        StackButtons(buttons, apart);
    }

    void selectTab(int page) { tab.Select(page >= 1 && page <= btTab.Count() ? page : 1); }
    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{{{"selectTab", script::Method<&UISeason::selectTab>}},
                                             ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass seasonView{
    "war.season.uiseason", {.layout = "ui/campaign_battle/nation_season.csb", .popup = true}, Make<UISeason>};
const ViewDot seasonDot{"war.season.uiseason", pages};
const ScriptModule seasonModule{
    "UISeason",
    {{"IsHaveDot", script::Method<[] { return IsHaveDot("war.season.uiseason"); }>},
     {"ListenTag", script::Method<[] { return CombineListenTags(pages); }>}}};

}  // namespace
