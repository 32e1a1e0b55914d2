#include "app/controls/app.h"
#include "app/controls/deliveredart.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/models/buildingwork.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/features.h"
#include "app/views/base/optionarc.h"
#include "app/views/city/cityactions.h"
#include "app/views/city/cityviews.h"
#include "base/format.h"
#include "engine/action.h"
#include "engine/loadingbar.h"
#include "rules/city/citywork.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// The options of a building that was selected on the city's map.
class UICityMainBuildingOpt final : public ViewBase {
    Member<Node> buildInfoBg{*this, "buildInfoBg"}, upgradeTimeBg{*this, "upgradeTimeBg"},
        sprInfo{*this, "sprInfo"}, sprUpgrade{*this, "sprUpgrade"}, iconSpr{*this, "iconSpr"},
        speedUpCostType{*this, "speedUpCostType"}, speedUpCostFree{*this, "speedUpCostFree"},
        optContainer{*this, "optContainer"};  // contains the buttons
    Maybe<Node> ndSpeedUpFree{*this, "ndSpeedUpFree"};  // light effect on the button
    Member<engine::Text> buildName{*this, "buildName"}, upgradeTime{*this, "upgradeTime"},
        speedUpCostValue{*this, "speedUpCostValue"};
    Member<LoadingBar> upgradeTimeBar{*this, "upgradeTimeBar"};
    Member<Button> btInfo{*this, "btInfo"}, btFunc{*this, "btFunc"}, btSpeedUp{*this, "btSpeedUp"};
    OptionArc arc;
    int64_t id = 0;
    config::buildingplace offset;
    std::weak_ptr<Node> ground, signs;
    bool isOpen = false;

    void onCreate(CallArgs args) override {  // the building's template, the map, the layer with its markers
        const config::building tmpl = args[0].AsTable();
        id = tmpl.id();
        offset = tmpl.optoffset();
        ground = args[1].As<Node>();
        signs = args[2].As<Node>();
        btInfo->OnClick([tmpl] { OpenFeature("city.uihallbuilding", tmpl); });
        btFunc->OnClick([func = tmpl.func()] { CityViews().OpenFuncView(func); });
        btSpeedUp->OnClick([this] { SpeedUp(); });
        SetIcon(*iconSpr, DeliveredOrDrawnIcon(base::Format("#mainmenu/func_%d.png", tmpl.func()),
                                               BuildingState(tmpl).IconForLists()));
        for (Button* button : {&*btInfo, &*btFunc, &*btSpeedUp}) button->SetVisible(false);
        buildInfoBg->SetCascadeOpacity(true);
        buildInfoBg->SetOpacity(0);
        upgradeTimeBg->SetVisible(false);
    }

    void onUpdate(int64_t style) {  // 1 if the building is selected
        const BuildingState building = BuildingStateOf(id);
        buildName->SetText(GetDesc(building.tmpl.name()) +
                           (building.level > 0 ? " " + GetDesc("Lv.{1}", building.level) : ""));
        sprInfo->SetVisible(!building.upgradeTime && !building.NextLevelRow());
        sprUpgrade->SetVisible(!building.upgradeTime && building.NextLevelRow());
        PlaceParts(building.level > 0);
        const bool wasOpen = std::exchange(isOpen, style == 1);
        ShowTime();
        if (isOpen == wasOpen) return;
        buildInfoBg->Run(FadeTo(14 / 60.0, isOpen ? 255 : 0));
        if (!isOpen) return void(arc.Hide());
        std::vector<Button*> shown{&*btInfo};
        if (building.level > 0 && CityViews().IsCanOpenFuncView(building.tmpl.func()))
            shown.push_back(&*btFunc);
        if (building.upgradeTime) shown.push_back(&*btSpeedUp);
        arc.Show(shown);
    }

    // Places the name, the time and the buttons at the upper end, in the middle and at the lower end of the
    // area that the template reserves for options.
    void PlaceParts(bool isBuilt) {
        if (!offset) return;
        const NodePtr map = ground.lock(), layer = signs.lock();
        const float scale = !isBuilt ? 0 : map && layer ? map->Scale() / layer->Scale() : 1;
        const float top = static_cast<float>(offset.top()) * scale,
                    bottom = static_cast<float>(offset.bottom()) * scale;
        for (const auto& [part, y] : {std::pair<Node*, float>{&*buildInfoBg, top},
                                      {&*upgradeTimeBg, (top + bottom) / 2},
                                      {&*optContainer, bottom}})
            part->SetPosition(part->Position().x, y);
    }

    void ShowTime() {
        const KeepCurrent kept(*this, [this] { ShowTime(); });
        const BuildingState building = BuildingStateOf(id);
        const int64_t left = isOpen ? SecondsUntil(building.upgradeTime) : 0;
        upgradeTimeBg->SetVisible(left > 0);
        if (ndSpeedUpFree) SetSkeletonAnima(*ndSpeedUpFree, left > 0 ? "skeleton/ui/citybuildbtn" : "");
        if (left <= 0) return;
        upgradeTime->SetText(ClockText(left));
        if (const double whole = building.NextLevelRow().buildTime(); whole > 0)
            upgradeTimeBar->SetPercent(static_cast<float>(100 - 100 * left / whole));
        const bool isFree = left < FreeFinishWindow;
        ShowWithBackground({&*speedUpCostType, &*speedUpCostValue}, !isFree);
        speedUpCostFree->SetVisible(isFree);
        SetCurrency(CURRENCY_TYPE::RMB,
                    static_cast<double>(CityMgr::GetFastBuildCostGold(static_cast<double>(left))),
                    {&*speedUpCostType, &*speedUpCostValue});
    }

    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{{{"onUpdate", script::Method<&UICityMainBuildingOpt::onUpdate>}},
                                             ViewBase::ScriptMethods()};
        return &methods;
    }

    void SpeedUp() {
        const int64_t end = BuildingStateOf(id).upgradeTime;
        if (end <= ServerTime()) return;
        const auto price = static_cast<double>(GoldToFinish(end));
        if (price <= 0) return FinishBuilding(id);
        ConfirmGoldPayment("是否要花费{2}{1}增加一个完成建造？", price,
                           WeakCallback([this] { FinishBuilding(id); }));
    }
};

const ViewClass cityMainBuildingOptView{"city.uicitymainbuildingopt",
                                        {.layout = "ui/city/city_main_buildingopt.csb"},
                                        Make<UICityMainBuildingOpt>};

}  // namespace
