#include "app/views/campaignmap/uiwararmysidebar.h"

#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timelineutil.h"
#include "app/controls/timeutil.h"
#include "app/views/campaignmap/uiwararmy.h"
#include "config/heroes.h"
#include "record/warmap.h"
#include "rules/hero/heromanager.h"
#include "rules/war/marches.h"

using namespace engine;

namespace {
const ViewClass warArmySideBarView{"campaignmap.uiwararmysidebar",
                                   {.layout = "ui/campaign_battle/map_sidehero.csb"},
                                   Make<UIWarArmySideBar>};
}

void UIWarArmySideBar::onCreate(CallArgs) {
    btClose->OnClick([this] {
        if (const auto shown = marker.lock()) shown->doClose();
    });
    constexpr float rowHeight = 80;
    list = AddGrid(*lyList, {.make =
                                 [] {
                                     return AppStatic->createView("base.view.uiemptyview",
                                                                  "ui/campaign_battle/map_main_heroicon.csb");
                                 },
                             .cellSize = {0, rowHeight},
                             .update = [this](Node& row, const record::wararmy& army) { Fill(row, army); },
                             .touched = [this](const PtrTo<record::wararmy>& army) { ToggleArmy(army); }});
}

void UIWarArmySideBar::ShowRows(const ListRows& armies) {
    const KeepCurrent kept(*this, [this] { ShowRows(list->Rows()); });
    list->UpdateData(armies);
}

void UIWarArmySideBar::Fill(Node& row, const record::wararmy& army) {
    auto& scope = dynamic_cast<ViewBase&>(row);
    SetIcon(scope.Part("ndIcon"), "head/" + Heroes().GetHeroTemplate(army.heroTmplId()).icon());
    scope.Part("selected").SetVisible(army.dataId() == UIWarArmy::GetCurrentShowArmyId());
    for (const char* unused : {"lbTimeStatus", "imgTimeStatus"}) scope.Part(unused).SetVisible(false);
    SetTimeCountDown(scope.Part("lbTime"), "%.2mm:%.2ss", ArrivalTime(army));
}

void UIWarArmySideBar::ToggleArmy(const PtrTo<record::wararmy>& army) {
    const auto shown = marker.lock();
    if (!shown) return;
    if (army->dataId() == UIWarArmy::GetCurrentShowArmyId())
        shown->doClose();
    else
        shown->ShowArmy(army);
}

void UIWarArmySideBar::Show(UIWarArmy& shown, const PtrsTo<record::wararmy>& armies) {
    if (marker.expired()) PlayTimeline(*this, "pullout", [] {});
    marker = shown.Self<UIWarArmy>();
    ShowRows(ListRows(armies.begin(), armies.end()));
}

void UIWarArmySideBar::Hide() {
    if (marker.expired()) return;
    marker.reset();
    PlayTimeline(*this, "pushin", [] {});
}
