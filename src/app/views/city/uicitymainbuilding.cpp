#include "app/controls/app.h"
#include "app/controls/deliveredart.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/letters.h"
#include "app/controls/portraitutil.h"
#include "app/controls/signalcolors.h"
#include "app/controls/tab.h"
#include "app/controls/timelineutil.h"
#include "app/controls/timeutil.h"
#include "app/models/alliancenews.h"
#include "app/models/buildingwork.h"
#include "app/views/base/animationutil.h"
#include "app/views/base/features.h"
#include "app/views/city/cityactions.h"
#include "app/views/city/citymap.h"
#include "app/views/city/cityviews.h"
#include "config/city.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "record/city.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/localization.h"
#include "rules/world/raidreport.h"
#include "script/points.h"

using namespace engine;

namespace {

// The marker above a building: its level, its running work and a bubble with the next available action.
class UICityMainBuilding final : public ViewBase {
    Member<Node> iconNode{*this, "iconNode"}, lyBuildLv{*this, "lyBuildLv"}, ndBuildLv{*this, "ndBuildLv"};
    Maybe<Node> ndCelebration{*this, "ndCelebration"};
    Maybe<engine::Text> lbBuildName{*this, "lbBuildName"};
    Maybe<Node> iconBg{*this, "iconBg"};  // unused tap area; the building's picture handles taps
    ViewPtr upgradeView, collectView;  // created on first use

    CityMap* map = nullptr;
    int64_t id = 0;
    int64_t shownLevel = -1;
    BuildingBubble collectStyle = BuildingBubble::None;

    void onCreate(CallArgs args) override {  // building id, map, height and width of its picture on the map
        id = args[0].Int();
        map = args.GetOrThrow<CityMap>(1, "the city's map").get();
        float height = static_cast<float>(args[2].Number());
        const config::building tmpl = City().GetBuildingTmpl(id);
        const Vec2 place = script::ReadPoint(tmpl.pos());
        lbBuildName->SetText(GetDesc(tmpl.name()));
        lbBuildName->SetVisible(CityViews().IsCanOpenFuncView(tmpl.func()));
        iconBg->SetVisible(false);
        map->Pin(*this, place);
        PinLevel(static_cast<float>(args[3].Number()), IsBehindHall(place) ? height * 0.6f : 14);
        map->Pin(*iconNode, {0, height * 0.4f}, 1.6f);
        map->Pin(*ndCelebration, {0, height * 0.4f}, 1);
        Refresh();
    }

    // Places the building's level on the map. Layouts with `iconBg` show it at a corner of the building.
    // Other layouts show it in the middle, together with the building's name.
    void PinLevel(float width, float middleY) {
        if (!iconBg) return map->Pin(*lyBuildLv, {0, middleY});
        const config::buildingplace offset = City().GetBuildingTmpl(id).optoffset();
        const auto x = static_cast<float>(offset.x()), y = static_cast<float>(offset.y());
        const Vec2 corner{width / 2 + (x <= 0 ? 2 * x - 18 : 0), y + 12};
        map->Pin(*lyBuildLv, iconBg->Position() + corner, 1);
    }

    // Returns whether the building is directly behind the hall, where its name would overlap the hall's roof.
    static bool IsBehindHall(Vec2 place) {
        constexpr float reach = 300;
        const Vec2 front = script::ReadPoint(City().BuildingOfFunc(CityMgr::BuildingFunc_Hall).pos());
        const float behind = place.y - front.y;
        return place.x == front.x && behind > 0 && behind < reach;
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        BuildingState building = BuildingStateOf(id);
        lyBuildLv->SetVisible(building.level > 0);
        SetSpriteFrameStr(*ndBuildLv, std::to_string(building.level));
        const int64_t function = building.tmpl.func();
        ShowDot(*lyBuildLv, function == CityMgr::BuildingFunc_Embassy && AllianceNews::IsHaveNews());
        const int64_t before = std::exchange(shownLevel, building.level);
        if (before >= 0 && before < building.level) {
            Celebrate(*ndCelebration, "built");
            PopIn(*lyBuildLv, 0.3);
        }
        ShowWork();
        ShowBubble(building);
        auto raid = PlayerRaidRecord();
        bool isWall = function == CityMgr::BuildingFunc_Wall && building.record;
        SetSkeletonAnima(*iconNode, isWall && raid && IsInFuture(raid->wallProtectTime())
                                        ? "skeleton/war/wallprotect"
                                        : "");
    }

    // Adds a view above the building. `part` is its height within the area that
    // the template reserves for options: 0 for the lower end, 1 for the upper.
    ViewPtr AddViewAbove(const char* layout, double part) {
        const config::buildingplace offset = City().GetBuildingTmpl(id).optoffset();
        const double top = offset.top(), bottom = offset.bottom();
        ViewPtr view = AppStatic->createView("base.view.uiemptyview", layout);
        AddChild(view);
        map->Pin(*view, {static_cast<float>(offset.x()),
                         static_cast<float>(offset.y() + bottom + (top - bottom) * part)});
        return view;
    }

    void ShowWork() {
        const KeepCurrent kept(*this, [this] { ShowWork(); });
        const BuildingState building = BuildingStateOf(id);
        if (upgradeView) upgradeView->SetVisible(building.upgradeTime != 0);
        if (!building.upgradeTime) return;
        if (!upgradeView) {
            upgradeView = AddViewAbove("ui/city/city_main_building_upgrade.csb", 0.5);
            SetIcon(upgradeView->Part("speedUpCostType"), "currency/gold", {.async = false});
        }
        const int64_t left = SecondsUntil(building.upgradeTime);
        upgradeView->Part<engine::Text>("upgradeTime").SetText(ClockText(left));
        if (const double whole = building.NextLevelRow().buildTime(); whole > 0)
            upgradeView->Part<LoadingBar>("upgradeTimeBar")
                .SetPercent(static_cast<float>(100 - 100 * left / whole));
    }

    ViewBase& FindOrAddBubble() {
        if (!collectView) {
            collectView = AddViewAbove("ui/city/city_main_building_collect.csb", 1);
            auto& bubble = collectView->Part<Widget>("collectContainer");
            bubble.SetVisible(true);
            bubble.OnClick([this] { RunBubbleAction(); });
            PlayTimeline(*collectView, "shake");
            collectView->SetVisible(false);
        }
        return *collectView;
    }

    void ShowBubble(const BuildingState& building) {
        collectStyle = BubbleOf(building);
        if (collectView) collectView->SetVisible(collectStyle != BuildingBubble::None);
        if (collectStyle == BuildingBubble::None) return;
        const bool collects = collectStyle == BuildingBubble::CollectCurrency;
        const int64_t currency = building.tmpl.param();
        const ViewBase& bubble = FindOrAddBubble();
        collectView->SetVisible(true);
        bubble.Part("btCollect").SetVisible(!collects);
        bubble.Part("collectBg").SetVisible(collects);
        bubble.Part("collectBg").SetTint(collects && IsStorageFull(currency) ? fullStorageTint : Color{});
        const auto show = [&](const char* name, const std::string& icon) {
            SetIcon(bubble.Part(name), icon, {.async = false});
        };
        show("collectIcon", collects ? SmallCurrencyIcon(currency) : "");
        show("ndOptIcon", collects                                         ? ""
                          : collectStyle == BuildingBubble::UpgradeHelp    ? "other/buildhelp"
                          : collectStyle == BuildingBubble::UseWallProtect ? "other/icon_poot"
                                                                           : "other/buildspeedup");
        show("speedUpCostType", "currency/gold");
        bubble.Part("speedUpCostType").SetVisible(collectStyle == BuildingBubble::UpgradeGold);
    }

    void RunBubbleAction() {
        BuildingState building = BuildingStateOf(id);
        switch (BubbleOf(building)) {
            case BuildingBubble::UpgradeFree: FinishBuilding(id); break;
            case BuildingBubble::UpgradeHelp: AskForHelp(building.record); break;
            case BuildingBubble::UpgradeGold:
                ConfirmGoldPayment("是否要花费{2}{1}快速完成？",
                                   static_cast<double>(GoldToFinish(building.upgradeTime)),
                                   WeakCallback([this] { FinishBuilding(id); }));
                break;
            case BuildingBubble::CollectCurrency:
                if (IsStorageFull(building.tmpl.param())) return FloatMsg("仓库已满", false);
                CollectAllYields(*this);
                break;
            case BuildingBubble::UseWallProtect: OpenFeature("raid.uiwallprotectopen"); break;
            case BuildingBubble::None: break;
        }
    }

    // Returns the bubble or its state. Guides use them to point at the bubble.
    script::Value ScriptGet(std::string_view name) override {
        if (name == "collectStyle") return static_cast<int>(collectStyle);
        if (name == "collectView") return FindOrAddBubble().Self();
        return ViewBase::ScriptGet(name);
    }
    void onStyleChange() { OpenFeature("city.uihallbuilding", City().GetBuildingTmpl(id)); }
    const script::Methods* ScriptMethods() const override {
        using script::Method;
        static const script::Methods methods{
            {{"onUpdate", Method<&UICityMainBuilding::Refresh>},
             {"onStyleChange", Method<&UICityMainBuilding::onStyleChange>},
             {"collectUpdate", Method<&UICityMainBuilding::Refresh>},
             {"collectClickFunc", Method<&UICityMainBuilding::RunBubbleAction>}},
            ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass cityMainBuildingView{
    "city.uicitymainbuilding", {.layout = "ui/city/city_main_building.csb"}, Make<UICityMainBuilding>};

}  // namespace
