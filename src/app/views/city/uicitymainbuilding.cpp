#include "app/controls/app.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "app/controls/saycolors.h"
#include "app/controls/timelineutil.h"
#include "app/controls/timeutil.h"
#include "app/models/buildingwork.h"
#include "app/views/base/animationutil.h"
#include "app/views/base/features.h"
#include "app/views/city/cityactions.h"
#include "app/views/city/citymap.h"
#include "app/views/city/cityviews.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/localization.h"
#include "rules/world/raidreport.h"

using namespace engine;

namespace {

// What stands over a building: its level, its running work and a bubble with the next thing to do.
class UICityMainBuilding final : public ViewBase {
    Member<Node> ndProtect{*this, "ndProtect"}, ndCelebration{*this, "ndCelebration"},
        lyBuildLv{*this, "lyBuildLv"}, ndUpgrade{*this, "ndUpgrade"}, ndCollect{*this, "ndCollect"};
    Member<engine::Text> lbBuildLv{*this, "lbBuildLv"}, lbBuildName{*this, "lbBuildName"},
        upgradeTime{*this, "upgradeTime"};
    Member<LoadingBar> upgradeTimeBar{*this, "upgradeTimeBar"};
    Member<Widget> collectContainer{*this, "collectContainer"};
    Member<Node> ndOptIcon{*this, "ndOptIcon"}, speedUpCostType{*this, "speedUpCostType"};

    int64_t id = 0;
    int64_t shownLevel = -1;
    BuildingBubble collectStyle = BuildingBubble::None;

    void onCreate(CallArgs args) override {  // the building, the map, and how high its picture is there
        id = args[0].Int();
        CityMap& map = *args.Need<CityMap>(1, "the city's map");
        float height = static_cast<float>(args[2].Number());
        const script::Table tmpl = City().GetBuildingTmpl(id), pos = tmpl.Sub("pos"),
                            offset = tmpl.Sub("optoffset");
        lbBuildName->SetText(GetDesc(tmpl.Text("name")));
        lbBuildName->SetVisible(CityViews().IsCanOpenFuncView(static_cast<int>(tmpl.Int("func"))));
        map.Pin(*this, {static_cast<float>(pos.Number("x")), static_cast<float>(pos.Number("y"))});
        map.Pin(*lyBuildLv, {0, IsBehindHall(pos) ? height * 0.6f : 14});
        map.Pin(*ndProtect, {0, height * 0.4f}, 1.6f);
        map.Pin(*ndCelebration, {0, height * 0.4f}, 1);
        const auto x = static_cast<float>(offset.Number("x"));
        const double y = offset.Number("y"), top = offset.Number("top"), bottom = offset.Number("bottom");
        map.Pin(*ndUpgrade, {x, static_cast<float>(y + (top + bottom) / 2)});
        map.Pin(*ndCollect, {x, static_cast<float>(y + top)});
        collectContainer->OnClick([this] { Act(); });
        PlayTimeline(*this, "shake");
        Refresh();
        SetFrequenceCall(*this, 1, [this] { Refresh(); });
    }

    // There its name would lie on the hall's roof.
    static bool IsBehindHall(const script::Table& place) {
        constexpr int hall = 101;
        constexpr double reach = 300;
        const script::Table front = City().GetBuildingTmpl(hall).Sub("pos");
        const double behind = place.Number("y") - front.Number("y");
        return place.Number("x") == front.Number("x") && behind > 0 && behind < reach;
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        BuildingState building = StateOf(id);
        lyBuildLv->SetVisible(building.level > 0);
        lbBuildLv->SetText(std::to_string(building.level));
        const int64_t before = std::exchange(shownLevel, building.level);
        if (before >= 0 && before < building.level) {
            Celebrate(*ndCelebration, "built");
            PopIn(*lyBuildLv, 0.3);
        }
        int64_t left = building.upgradeTime - ServerTime();
        ndUpgrade->SetVisible(building.upgradeTime != 0);
        if (building.upgradeTime) {
            upgradeTime->SetText(ClockTime(std::max<int64_t>(left, 0)));
            double whole = building.Step().Number("buildTime");
            if (whole > 0)
                upgradeTimeBar->SetPercent(static_cast<float>(100 - 100 * static_cast<double>(left) / whole));
        }
        ShowBubble(building);
        RecordPtr raid = OwnRaid();
        bool isWall = building.tmpl.Int("func") == CityMgr::BuildingFunc_Wall && building.record;
        SetSkeletonAnima(*ndProtect, isWall && raid && raid->Int("wallProtectTime") > ServerTime()
                                         ? "skeleton/war/wallprotect"
                                         : "");
    }

    void ShowBubble(const BuildingState& building) {
        collectStyle = BubbleOf(building);
        ndCollect->SetVisible(collectStyle != BuildingBubble::None);
        if (collectStyle == BuildingBubble::None) return;
        bool collects = collectStyle == BuildingBubble::CollectCurrency;
        int64_t currency = building.tmpl.Int("param");
        collectContainer->SetTint(collects && IsStorageFull(currency) ? fullStorageTint : Color{});
        SetIcon(*ndOptIcon,
                collects                                         ? CurrencyIcon(currency)
                : collectStyle == BuildingBubble::UpgradeHelp    ? "other/buildhelp"
                : collectStyle == BuildingBubble::UseWallProtect ? "other/icon_poot"
                                                                 : "other/buildspeedup",
                {.async = false});
        SetIcon(*speedUpCostType, collectStyle == BuildingBubble::UpgradeGold ? "currency/gold" : "",
                {.async = false});
    }

    void Act() {
        BuildingState building = StateOf(id);
        switch (BubbleOf(building)) {
            case BuildingBubble::UpgradeFree: FinishBuilding(id); break;
            case BuildingBubble::UpgradeHelp: AskForHelp(*this, building.record); break;
            case BuildingBubble::UpgradeGold:
                AskForGold("是否要花费{2}{1}快速完成？",
                           static_cast<double>(GoldToFinish(building.upgradeTime)),
                           Tied([this] { FinishBuilding(id); }));
                break;
            case BuildingBubble::CollectCurrency:
                if (IsStorageFull(building.tmpl.Int("param"))) return FloatMsg("仓库已满", false);
                CollectAll(*this);
                break;
            case BuildingBubble::UseWallProtect: OpenFeature("raid.uiwallprotectopen"); break;
            case BuildingBubble::None: break;
        }
    }

    // Guides look at the bubble and point at it.
    script::Value ScriptGet(std::string_view name) override {
        if (name == "collectStyle") return static_cast<int>(collectStyle);
        if (name == "collectView") return Self();
        return ViewBase::ScriptGet(name);
    }
};

const ViewClass cityMainBuildingView{
    "city.uicitymainbuilding", {.layout = "ui/city/city_main_building.csb"}, Make<UICityMainBuilding>};

}  // namespace
