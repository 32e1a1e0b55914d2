#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/tab.h"
#include "app/controls/timeutil.h"
#include "app/models/alliancenews.h"
#include "app/models/askforpayment.h"
#include "app/models/buildingwork.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/animationutil.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/modelinits.h"
#include "app/views/base/purchase.h"
#include "app/views/city/buildingphoto.h"
#include "app/views/city/cityactions.h"
#include "app/views/city/cityviews.h"
#include "app/views/city/effectlines.h"
#include "app/views/city/hiring.h"
#include "app/views/city/uicity.h"
#include "config/city.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/loadingbar.h"
#include "record/city.h"
#include "record/player.h"
#include "rules/city/citywork.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

// Dialog for building, upgrading, or finishing running work. It closes when the building's level changes,
// because its contents aren't updated.
class UIHallBuilding final : public ViewBase {
    struct PhotoNode : Scope {
        BuildingPhoto photo{*this};
    };
    Member<engine::Text> lbBuildTitle{*this, "lbBuildTitle"}, labelFunction{*this, "labelFunction"};
    Members<PhotoNode> buildPhotoNode{*this, "buildPhotoNode"};
    Member<Widget> buildPhotoClick{*this, "buildPhotoClick"};
    Maybe<Button> btEnter{*this, "btEnter"};
    Member<engine::Text> labelEffectName{*this, "labelEffectName"};
    Members<RichText> upgradeEffect{*this, "upgradeEffect"};

    Member<engine::Text> costReduceWarLevel{*this, "costReduceWarLevel"};
    Maybe<Node> upgradeCostName{*this, "upgradeCostName"};
    Member<Node> nodeNormal{*this, "nodeNormal"}, upgradeCost{*this, "upgradeCost"},
        upgradeCostType{*this, "upgradeCostType"}, ndPlayerExp{*this, "ndPlayerExp"};
    Member<engine::Text> upgradeCostValue{*this, "upgradeCostValue"};
    Maybe<engine::Text> lbPlayerExp{*this, "lbPlayerExp"};
    Member<Button> btUpgrade{*this, "btUpgrade"};

    Member<Node> nodeSpeedUp{*this, "nodeSpeedUp"}, speedUpCostType{*this, "speedUpCostType"},
        speedUpCostFree{*this, "speedUpCostFree"};
    Member<engine::Text> buildTime{*this, "buildTime"}, speedUpCostValue{*this, "speedUpCostValue"};
    Member<LoadingBar> buildTimeBar{*this, "buildTimeBar"};
    Member<Button> btSpeedUp{*this, "btSpeedUp"};

    Member<Node> nodeCondition{*this, "nodeCondition"}, nodeMaxLv{*this, "nodeMaxLv"};
    Member<engine::Text> upgradeCondition{*this, "upgradeCondition"}, labelMaxLv{*this, "labelMaxLv"};
    Member<Button> btnGo{*this, "btnGo"};

    int64_t id = 0, level = 0, slot = 0;  // slot 0: chosen by the server
    CostList costs;
    bool wantsNoBuilder = false;

    void onCreate(CallArgs args) override {  // the building's template, queue slot
        BuildingState building(args[0].AsTable());
        id = building.tmpl.id();
        level = building.level;
        slot = args[1].Int();
        Describe(building);
        ShowState(building);
        btUpgrade->OnClick([this] { StartUpgrade(); });
        btSpeedUp->OnClick([this] { FinishNow(); });
        const auto offer =
            [this](bool fits) {  // guides never recommend hiring builders or paying to finish work
                const bool runs = nodeSpeedUp->IsVisible();
                const bool isFree =
                    runs ? speedUpCostFree->IsVisible() : City().GetWorkingAmount() < BuildSlotCount();
                return fits && isFree ? FindGuidePlace(*this, runs ? "btSpeedUp" : "btUpgrade")
                                      : GuidePlace{};
            };
        const int64_t kind = building.tmpl.tmplId();
        RegisterGuidePlace(*this, "work", [offer](int64_t) { return offer(true); });
        RegisterGuidePlace(*this, "found",
                           [=, this](int64_t wanted) { return offer(level == 0 && kind == wanted); });
        RegisterGuidePlace(*this, "raise",
                           [=, this](int64_t wanted) { return offer(level > 0 && kind == wanted); });
        ListenPlayerDataChange(*this, {"homebuilding"}, [this] {
            if (City().GetBuildingLevel(id) != level) CloseSecondaryView(*this);
        });
    }

    void Describe(const BuildingState& building) {
        std::string description = GetDesc(building.tmpl.desc());
        lbBuildTitle->SetText(GetDesc(building.tmpl.name()));
        EnsureWrapWidth(*labelFunction);
        labelFunction->SetText(description);
        SetHintString(*buildPhotoClick, description, *buildPhotoClick, HintSide::Right, 300);
        buildPhotoNode[1].photo.Show(building);
        const int64_t function = building.tmpl.func();
        // Only the embassy needs this button. All other buildings' screens have buttons in the bars.
        btEnter->SetVisible(level > 0 && function == CityMgr::BuildingFunc_Embassy);
        ShowDot(*btEnter, AllianceNews::IsHaveNews());
        btEnter->OnClick([this, function] {
            CloseSecondaryView(*this);
            CityViews().OpenFuncView(function);
        });
        ShowEffects(*labelEffectName, upgradeEffect, building);
    }

    void ShowState(const BuildingState& building) {
        std::string unmet = building.upgradeTime || !building.NextLevelRow() ? "" : UnmetCondition(building);
        nodeSpeedUp->SetVisible(building.upgradeTime != 0);
        nodeMaxLv->SetVisible(!building.upgradeTime && !building.NextLevelRow());
        nodeCondition->SetVisible(!unmet.empty());
        nodeNormal->SetVisible(!building.upgradeTime && building.NextLevelRow() && unmet.empty());
        const int64_t halfUpTo = LastHalfPriceLevel(building, WarLevel());
        costReduceWarLevel->SetVisible(halfUpTo > 0);
        SetLocalString(*costReduceWarLevel, halfUpTo);
        if (building.upgradeTime) {
            ShowRemaining();
        } else if (!building.NextLevelRow()) {
            labelMaxLv->SetText(GetDesc(building.tmpl.maxLvHint()));
        } else if (!unmet.empty()) {
            upgradeCondition->SetText(unmet);
            ShowRequiredBuilding(building);
        } else {
            ShowPrice(building);
        }
    }

    // ---- the next step

    // Shows a button that leads to the building that has to be upgraded first.
    void ShowRequiredBuilding(const BuildingState& building) {
        int64_t other = BuildingNeededFirst(building);
        btnGo->SetVisible(other != 0);
        btnGo->OnClick([this, other] {
            CloseSecondaryView(*this);
            if (auto city = std::dynamic_pointer_cast<CityFocus>(FindSceneView("city.uicity")))
                city->FocusToBuilding(other, {.openDialog = true});
        });
    }

    void ShowPrice(const BuildingState& building) {
        const config::buildingstep step = building.NextLevelRow();
        costs = UpgradeCosts(building);
        CostList shown = costs;
        std::erase_if(shown, [](const Cost& cost) { return cost.value <= 0; });
        if (upgradeCostName) {  // the prices are placed behind this label
            constexpr float apart = 18, step = 130;
            ShowCostLine(*upgradeCost, shown, {}, apart);
            float x = 0;
            for (const NodePtr& price : upgradeCost->Children())
                price->SetPosition(std::exchange(x, x + step), price->Position().y);
            const float start = upgradeCostName->Parent()->ToLocal(upgradeCost->ToWorld({})).x;
            upgradeCostName->SetPosition(upgradeCostName->Position() +
                                         Vec2{start - apart / 2 - upgradeCostName->Box().Right(), 0});
        } else {
            ShowCostRow(*upgradeCost, shown);
        }
        SetIcon(*upgradeCostType, "other/sandglass", {.async = false});
        upgradeCostValue->SetText(ClockText(step.buildTime()));
        AvoidOverlap(*ndPlayerExp, *upgradeCostValue);
        ndPlayerExp->SetVisible(step.playerExp() > 0);
        if (lbPlayerExp)
            lbPlayerExp->SetText("+" + std::to_string(step.playerExp()));
        else
            SetNodeDropAry({Drop(DROP_TYPE::PlayerXP, 0, step.playerExp())}, *ndPlayerExp, true);
        btUpgrade->SetTitle(GetDesc(btUpgrade->GetTitle(), GetDesc(level == 0 ? "建造" : "升级")));
        GrayUnlessPayable(*btUpgrade, costs);
    }

    void StartUpgrade() {
        if (!AskForPayment(costs)) return;
        if (City().GetWorkingAmount() >= BuildSlotCount()) return OfferFreeBuilder();
        const int64_t experience = BuildingStateOf(id).NextLevelRow().playerExp();
        StartBuilding(id, slot, WeakCallback([this, experience] {
                          if (experience > 0) PlayerXPGet(experience, ndPlayerExp->ToWorld({}));
                          CloseSecondaryView(*this);
                      }));
    }

    // All builders are busy: offers to hire another one, or to finish the work that ends first.
    void OfferFreeBuilder() {
        if (!wantsNoBuilder && FindHireOffer(Queue::Build)) {
            int64_t builders = PlayerRecord()->worker();
            HireWords words{GetDesc("建造队列已满，购买月卡可以额外获得建造队列，你是否需要购买月卡？"),
                            GetDesc("侬只有{1}个建造队列，是否要购买一个永久的新队列？", builders)};
            return AskToHire(*this, Queue::Build, words, WeakCallback([this] { StartUpgrade(); }),
                             WeakCallback([this] {
                                 wantsNoBuilder = true;
                                 StartUpgrade();
                             }));
        }
        PtrTo<record::homebuilding> earliest;
        for (const auto& work : AllRecords<record::homebuilding>())
            if (work->upgradeTime() > 0 && (!earliest || work->upgradeTime() < earliest->upgradeTime()))
                earliest = work;
        if (!earliest) return;
        auto price = [earliest] { return static_cast<double>(GoldToFinish(earliest->upgradeTime())); };
        std::string name = GetDesc(City().GetBuildingTmpl(earliest->tmplId()).name());
        AlertBuy(GetDesc("您的建筑队列已满，是否要立即完成{1}的建造", name), CURRENCY_TYPE::RMB, price(),
                 WeakCallback([this, earliest, price] {
                     if (!AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price()})) return;
                     FinishBuilding(earliest->tmplId(), slot, WeakCallback([this] {
                                        slot = 0;
                                        StartUpgrade();
                                    }));
                 }));
    }

    // ---- construction in progress

    void ShowRemaining() {
        const KeepCurrent kept(*this, [this] { ShowRemaining(); });
        BuildingState building = BuildingStateOf(id);
        if (!building.upgradeTime) return;
        const int64_t left = SecondsUntil(building.upgradeTime);
        buildTime->SetText(ClockText(left));
        if (const double whole = building.NextLevelRow().buildTime(); whole > 0)
            buildTimeBar->SetPercent(static_cast<float>(100 - 100 * left / whole));
        bool free = left < FreeFinishWindow;
        ShowWithBackground({&*speedUpCostType, &*speedUpCostValue}, !free);
        speedUpCostFree->SetVisible(free);
        SetCurrency(CURRENCY_TYPE::RMB, static_cast<double>(GoldToFinish(building.upgradeTime)),
                    {&*speedUpCostType, &*speedUpCostValue});
    }

    void FinishNow() {
        FinishBuildingForGold(BuildingStateOf(id), slot, WeakCallback([this] { CloseSecondaryView(*this); }));
    }
};

const ViewClass hallBuildingView{
    "city.uihallbuilding", {.layout = "ui/city/city_building.csb", .popup = true}, Make<UIHallBuilding>};

}  // namespace
