// Leads the player to the targets of tasks on the war map.
#include "app/controls/feedback.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/base/animationutil.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/citynodes.h"
#include "app/views/campaignmap/cityoption.h"
#include "app/views/campaignmap/mapscene.h"
#include "app/views/campaignmap/wargoals.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/citygifts.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/marchplan.h"
#include "rules/war/wartreasure.h"

using namespace engine;

void WarMapScene::gotoCity(int64_t kind, int64_t button, const std::string& refusal) {
    if (!mapView) return;
    CampaignMapMgr& war = War();
    std::vector<int64_t> plots;
    int64_t city = 0;
    std::string whyNot = refusal;
    switch (kind) {
        case HighestBig: city = war.GetHighestLevelBigCity(); break;
        case NearestToClaim: city = war.GetNotPowerNearestBigCity(); break;
        case UpgradableFief: {
            const CampaignMapMgr::Upgradable fief = war.GetUpgradableGoldHighestLevelBigCity();
            city = fief.cityId;
            plots = fief.farms;
            break;
        }
        case NearestEnemy: city = war.GetNearestEnemySmallCity(); break;
        case NearestFief: city = war.GetPowerNearestBigCity(); break;
        case HighestFief: city = war.GetPowerHighestLevelBigCity(); break;
        case Treasure: {
            const auto treasure = OneRecord<record::wartreasure>({.warPlayerId = PlayerId()});
            city = treasure && treasure->smallIsGet() == 0 ? treasure->cityId() : 0;
            if (treasure && WarTreasure::Of().IsAwaitingNextBox()) whyNot = WarTreasure::Of().NextBoxText();
            break;
        }
        default: break;
    }
    if (!city) {
        if (kind != HighestBig && !whyNot.empty()) FloatMsg(whyNot, false);
    } else if (kind == Treasure) {
        GoToTreasure(city);
    } else if (kind == UpgradableFief) {
        mapView->MoveCameraToCity(
            city,
            {.arrived = WeakCallback([this, plots](UICampaignCity*, const ViewPtr&) { BlinkPlots(plots); })});
    } else {
        mapView->MoveCameraToCity(
            city,
            {.tap = true, .waits = true, .arrived = [kind, button](UICampaignCity*, const ViewPtr& opened) {
                 kind == HighestFief ? HighlightChallenge(opened) : HighlightOption(opened, button);
             }});
    }
}

void WarMapScene::LeadTo(const std::string& kind, int64_t which) {
    if (!mapView) return;
    const int64_t capital = War().GetPlayerHomeCityIdNew();
    const CameraMoveOptions opens{.tap = true, .waits = true};
    if (kind == "barrier" && ClearingOfFirstRoad(capital) != Clearing::WhenTeamReady)
        return mapView->MoveCameraToPathBreak(War().GetBarrierNear(capital), opens);
    if (kind != "plot" && kind != "unclaimed")
        return mapView->MoveCameraToCity(kind == "city" ? which : capital, opens);
    if (const int64_t plot = kind == "plot" ? PlotToUpgrade(which) : 0)
        return mapView->MoveCameraToCitySub(plot, opens);
    // Prefers a city where the player can claim a fief now. A city where they have to wait shows the
    // remaining time.
    for (const auto state : {FiefClaim::State::Open, FiefClaim::State::CoolingDown})
        if (const int64_t city = FindCityToClaim(state)) return mapView->MoveCameraToCity(city, opens);
    const int64_t enemy = EnemyCityForFief();
    if (!CanAnyTeamGo(enemy) && CityDonations::CanDonate()) return mapView->MoveCameraToCity(capital, opens);
    if (!enemy) return FloatMsg("攻下更多大城，就能开辟更多封地", false);
    mapView->MoveCameraToCity(
        enemy, {.tap = true, .waits = true, .arrived = [](UICampaignCity*, const ViewPtr& opened) {
                    HighlightOption(opened, CityOptionButton::Fight);
                }});
}

void WarMapScene::BlinkPlots(const std::vector<int64_t>& plots) {
    for (int64_t plot : plots) {
        const WarPlace* place = mapView->Nodes().Find(WarNode::Farm, plot);
        UICampaignCity* node = place ? mapView->Nodes().FindShownNode(*place) : nullptr;
        if (node) blink(node->Part("lyIcon"));
    }
}

// Leads the player to the treasure box in the city. If they have an army there, a guide points at the box.
// Otherwise the city's tooltip opens, so that they can send an army.
void WarMapScene::GoToTreasure(int64_t city) {
    bool hasArmy = false;
    for (const auto& army : AllRecords<record::wararmy>({.armyPlayerId = PlayerId(), .moveEndTime = 0}))
        hasArmy = hasArmy || WarTutorial().RealCityOf(army->cityId()) == city;
    if (!hasArmy) return mapView->MoveCameraToCity(city, {.tap = true, .waits = true});
    mapView->MoveCameraToCity(city, {.animate = false});
    const auto step = [](const char* hand, const script::Value& at) {
        return script::Table::New({{"direction", hand}, {"hideMask", 1}, {"at", at}});
    };
    Guides().AddClientGuide(
        script::Table::New({{"campaignmap.mapscene", step("LEFT", script::Table::List({"box"}))},
                            {"war.season.uiseason", step("RIGHT", "btTake")}}));
}
