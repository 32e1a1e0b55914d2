// Where tasks lead the player on the war map.
#include "app/controls/component/baseutil.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/base/animationutil.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/citynodes.h"
#include "app/views/campaignmap/cityoption.h"
#include "app/views/campaignmap/mapscene.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

using namespace engine;

void WarMapScene::gotoCity(int64_t kind, int64_t button, const std::string& refusal) {
    if (!mapView) return;
    CampaignMapMgr& war = War();
    std::vector<int64_t> plots;
    int64_t city = 0;
    switch (kind) {
        case HighestBig:
            city = war.GetHighestLevelBigCity();
            break;
        case NearestToClaim:
            city = war.GetNotPowerNearestBigCity();
            break;
        case UpgradableFief: {
            const CampaignMapMgr::Upgradable fief = war.GetUpgradableGoldHighestLevelBigCity();
            city = fief.cityId;
            plots = fief.farms;
            break;
        }
        case NearestEnemy:
            city = war.GetNearestEnemySmallCity();
            break;
        case NearestFief:
            city = war.GetPowerNearestBigCity();
            break;
        case HighestFief:
            city = war.GetPowerHighestLevelBigCity();
            break;
        case Treasure: {
            const RecordPtr treasure = OneRecord("wartreasure", {{"warPlayerId", PlayerId()}});
            city = treasure && treasure->Int("smallIsGet") == 0 ? treasure->Int("cityId") : 0;
            break;
        }
        default:
            break;
    }
    if (!city) {
        if (kind != HighestBig && !refusal.empty()) FloatMsg(refusal, false);
    } else if (kind == Treasure) {
        GoToTreasure(city);
    } else if (kind == UpgradableFief) {
        mapView->MoveCameraToCity(
            city, {.arrived = Tied([this, plots](UICampaignCity*, const ViewPtr&) { BlinkPlots(plots); })});
    } else {
        mapView->MoveCameraToCity(
            city,
            {.tap = true, .waits = true, .arrived = [kind, button](UICampaignCity*, const ViewPtr& opened) {
                 kind == HighestFief ? LightChallenge(opened) : LightOption(opened, button);
             }});
    }
}

void WarMapScene::BlinkPlots(const std::vector<int64_t>& plots) {
    for (int64_t plot : plots) {
        const WarPlace* place = mapView->Nodes().Find(WarNode::Farm, plot);
        UICampaignCity* node = place ? mapView->Nodes().Shown(*place) : nullptr;
        if (node) blink(*node->Bound("lyIcon"));
    }
}

// With an army there, a guide points at the box.
void WarMapScene::GoToTreasure(int64_t city) {
    bool hasArmy = false;
    for (const RecordPtr& army : AllRecords("wararmy", {{"armyPlayerId", PlayerId()}, {"moveEndTime", 0}}))
        hasArmy = hasArmy || WarLessons().Original(army->Int("cityId")) == city;
    mapView->MoveCameraToCity(city, {.animate = !hasArmy});
    if (!hasArmy) return;
    const auto find = [city](CallArgs args) -> script::Value {
        const auto scene = args[0].As<WarMapScene>();
        UICampaignCity* node = scene ? scene->mapView->GetCityView(city) : nullptr;
        return node ? script::Value(node->Self()) : script::Value();
    };
    const auto filter = [city, find](CallArgs args) -> script::Value {
        if (const auto scene = args[0].As<WarMapScene>()) scene->mapView->MoveCameraToCity(city);
        return !find(args).IsNil();
    };
    const auto box = [](double x, double y, double width, double height) {
        return script::Table::New({{"x", x}, {"y", y}, {"width", width}, {"height", height}});
    };
    Guides().AddClientGuide(script::Table::New(
        {{"campaignmap.mapscene", script::Table::New({{"direction", "LEFT"},
                                                      {"hideMask", 1},
                                                      {"acPot", script::Table::New({{"x", 0.5}, {"y", 0.5}})},
                                                      {"rect", box(-12, 25, 80, 80)},
                                                      {"touchArea", box(8, 45, 40, 40)},
                                                      {"subView", Callback(find)},
                                                      {"filter", Callback(filter)}})}}));
}
