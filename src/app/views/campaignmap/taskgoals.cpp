// Where tasks lead the player on the war map.
#include "app/controls/feedback.h"
#include "app/controls/tab.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/animationutil.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/citynodes.h"
#include "app/views/campaignmap/cityoption.h"
#include "app/views/campaignmap/fief.h"
#include "app/views/campaignmap/mapscene.h"
#include "app/views/war/barrierteams.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/tiredness.h"
#include "rules/city/citywork.h"
#include "rules/tables/localization.h"
#include "rules/tasks/strengthening.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/citygifts.h"
#include "rules/war/fiefclaim.h"
#include "rules/war/seasontasks.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/marches.h"
#include "rules/war/marchplan.h"
#include "rules/war/warrecords.h"
#include "rules/war/wartreasure.h"

using namespace engine;

namespace {

// Of the lord's fiefs, one that yields the currency, or anything for 0, and passes.
int64_t OwnPlot(int64_t currency, const std::function<bool(const Fief&)>& passes) {
    for (const RecordPtr& fief : AllRecords("warplyPowerCity"))
        for (const script::Table& row :
             War().GetWarCityBuildingTmpls(fief->Int("cityId"), WarTables::Buildings::Private))
            if (const int64_t plot = row.Int("tmplid");
                (!currency || War().GetWarCityBuildingUpgradeTmpl(plot).Sub(1).Int("cyType") == currency) &&
                passes(Fief(plot)))
                return plot;
    return 0;
}
int64_t PlotToRaise(int64_t currency) { return OwnPlot(currency, &Fief::CanRise); }
int64_t PlotToReap(int64_t currency) {
    return OwnPlot(currency, [](const Fief& fief) { return fief.IsReady() && !fief.IsStorageFull(); });
}

// Where he may have a fief: in the capital first, then near his armies, which may be cut off from all others. In the lessons only there.
std::vector<int64_t> CitiesForFiefs() {
    const int64_t capital = War().GetPlayerHomeCityIdNew();
    std::vector<int64_t> cities = War().OwnBigCities();
    cities.insert(cities.begin(), {capital, War().GetNotPowerNearestBigCity()});
    std::erase_if(cities, [capital](int64_t city) {
        return !city || War().IsLessonCity(city) || HasFief(city) ||
               (WarLessons().IsShown() && city != capital);
    });
    return cities;
}

int64_t CityToClaim(FiefClaim::State state = FiefClaim::State::Open) {  // 0: there is none
    const std::vector<int64_t> cities = CitiesForFiefs();
    const auto found =
        std::ranges::find(cities, state, [](int64_t city) { return FiefClaim::Of(city).state; });
    return found == cities.end() ? 0 : *found;
}

// Whoever has one in all large cities of his country needs another of these. Where enemies cut one off he fights for the way.
int64_t EnemyForFiefs() { return War().NearestEnemyCity(CitiesForFiefs().empty()); }

int64_t FirstRoadIfClosed(int64_t cityId) {
    const WarMapConfig::City* city = War().GetCityConfig(cityId);
    const int64_t road = city && !city->neibour.empty() ? RoadKey(cityId, city->neibour.front()) : 0;
    return War().ClosedRoads().contains(road) ? road : 0;
}

// The strongest rested team clears it; it is called home, and filled up, before.
enum class Clearing { Never, AfterMuster, Now };
Clearing ClearingOfFirstRoad(int64_t home) {
    const int64_t road = FirstRoadIfClosed(home);
    RecordList teams = Teams().GetIdleTeams();
    std::erase_if(teams, [](const RecordPtr& team) { return IsTooTired(*team); });
    const RecordPtr team = TeamManager::StrongestOf(teams), army = team ? WarArmyOf(*team) : nullptr;
    if (!road || !army || OneRecord("warpathbreakarmy", {{"pathKey", road}})) return Clearing::Never;
    const bool isFull = Teams().PlanAutoAdd({team}).fills.empty();
    if (isFull && !CombatTeams().GetTeamInfoByData(team->dataId())) return Clearing::Never;  // nobody is left
    return isFull && Barrier(War().GetWarPathBreakTmpl(road)->row).IsFree(*team, *army)
               ? Clearing::Now
               : Clearing::AfterMuster;
}

RecordList Armies() {
    return WarLessons().isGuide ? AllRecords("warguidearmy")
                                : AllRecords("wararmy", {{"armyPlayerId", PlayerId()}});
}

}  // namespace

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
            const RecordPtr treasure = OneRecord("wartreasure", {{"warPlayerId", PlayerId()}});
            city = treasure && treasure->Int("smallIsGet") == 0 ? treasure->Int("cityId") : 0;
            if (treasure && WarTreasure::Of().ComesLater()) whyNot = WarTreasure::Of().TellNext();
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
            city, {.arrived = Tied([this, plots](UICampaignCity*, const ViewPtr&) { BlinkPlots(plots); })});
    } else {
        mapView->MoveCameraToCity(
            city,
            {.tap = true, .waits = true, .arrived = [kind, button](UICampaignCity*, const ViewPtr& opened) {
                 kind == HighestFief ? LightChallenge(opened) : LightOption(opened, button);
             }});
    }
}

void WarMapScene::LeadTo(const std::string& kind, int64_t which) {
    if (!mapView) return;
    const int64_t capital = War().GetPlayerHomeCityIdNew();
    const MapVisit opens{.tap = true, .waits = true};
    if (kind == "barrier" && ClearingOfFirstRoad(capital) != Clearing::AfterMuster)
        return mapView->MoveCameraToPathBreak(War().GetBarrierNear(capital), opens);
    if (kind != "plot" && kind != "unclaimed")
        return mapView->MoveCameraToCity(kind == "city" ? which : capital, opens);
    if (const int64_t plot = kind == "plot" ? PlotToRaise(which) : 0)
        return mapView->MoveCameraToCitySub(plot, opens);
    for (const auto state : {FiefClaim::State::Open, FiefClaim::State::Resting})  // there he reads until when
        if (const int64_t city = CityToClaim(state)) return mapView->MoveCameraToCity(city, opens);
    const int64_t enemy = EnemyForFiefs();
    if (!CanAnyGo(enemy) && CityGifts::CanGive()) return mapView->MoveCameraToCity(capital, opens);
    if (!enemy) return FloatMsg("攻下更多大城，就能开辟更多封地", false);
    mapView->MoveCameraToCity(
        enemy, {.tap = true, .waits = true, .arrived = [](UICampaignCity*, const ViewPtr& opened) {
                    LightOption(opened, CityOptionButton::Fight);
                }});
}

// Where guides point: a city by its id, a lesson's too, or by what it is to the lord; a plot by what it yields; a barrier.
void WarMapScene::OfferGuidePlaces() {
    const auto place = [this](const char* kind, int64_t id, const char* part = nullptr,
                              const char* thing = nullptr) -> GuidePlace {
        const WarPlace* found = id ? mapView->Nodes().Find(kind, id) : nullptr;
        if (!found) return {};
        UICampaignCity* node = mapView->Nodes().Shown(*found);
        const NodePtr above = node && part ? node->Bound(part) : node ? node->Self() : nullptr;
        const NodePtr target = !above ? nullptr : thing ? FindShown(*above, thing) : node->Bound("lyIcon");
        const CameraViewPort look = BelowBars(found->pos);
        const bool isHidden = target && IsUnderBars(*target) && !mapView->Camera().IsAt(look);
        return {isHidden ? nullptr : target, [this, look] { mapView->Camera().MoveCameraViewPort(look); }};
    };
    // An army on its way there needs no hand.
    const auto goal = [place](int64_t city) {
        const int64_t real = WarLessons().Original(city);
        const bool isBound = std::ranges::any_of(Armies(), [real](const RecordPtr& army) {
            return WarLessons().Original(MarchOf(*army).cityId) == real;
        });
        return isBound ? GuidePlace{} : place(WarNode::City, real);
    };
    OfferGuidePlace(*this, "city", [goal](int64_t city) {  // nor does a siege that the player has looked at
        const RecordPtr record = War().City(city);
        const bool isSeen = record && record->Int("attackCountry") != 0 &&
                            WarLessons().Original(Campaign().lastWatched) == WarLessons().Original(city);
        return isSeen ? GuidePlace{} : goal(city);
    });
    OfferGuidePlace(*this, "capital",
                    [place](int64_t) { return place(WarNode::City, War().GetPlayerHomeCityIdNew()); });
    OfferGuidePlace(*this, "ring", [this](int64_t option) {  // of its options, while they stand around it
        const UICampaignCity* capital = mapView->GetCityView(War().GetPlayerHomeCityIdNew());
        const ViewPtr ring = capital ? capital->Options() : nullptr;
        constexpr int64_t fief = 2;
        if (option == fief && FiefClaim::Of(War().GetPlayerHomeCityIdNew()).state != FiefClaim::State::Open)
            return GuidePlace{};
        return ring ? GuidePlace{FindShown(*ring, "btOpt_" + std::to_string(option))} : GuidePlace{};
    });
    const auto gifts = [place](int64_t keeps) {
        return CityGifts::CanGive(keeps) ? place(WarNode::City, War().GetPlayerHomeCityIdNew())
                                         : GuidePlace{};
    };
    OfferGuidePlace(*this, "gifts", gifts);
    OfferGuidePlace(*this, "pastime", [gifts](int64_t keeps) {  // while recruits are trained
        return RunningTrainings().empty() ? GuidePlace{} : gifts(keeps);
    });
    const auto enemy = [=](int64_t forFiefs) {  // where he fights, else where a rested team can go
        int64_t battle = 0;
        bool isSeen = false;
        for (const RecordPtr& army : Armies())
            if (army->Int("status") < 0) {
                battle = army->Int("cityId");
                isSeen = isSeen || battle == Campaign().lastWatched;
            }
        if (battle && !isSeen) return place(WarNode::City, battle);
        const int64_t city = forFiefs ? EnemyForFiefs() : War().NearestEnemyCity();
        return CanAnyGo(city) ? goal(city) : GuidePlace{};
    };
    OfferGuidePlace(*this, "enemy", enemy);
    OfferGuidePlace(*this, "station", [=](int64_t) {  // for whom any march will do
        const int64_t city = War().NearestOwnCity();
        return CanAnyGo(city) ? goal(city) : GuidePlace{};
    });
    OfferGuidePlace(*this, "unclaimed", [place](int64_t) { return place(WarNode::City, CityToClaim()); });
    OfferGuidePlace(*this, "harvest", [place](int64_t currency) {
        return place(WarNode::Farm, PlotToReap(currency), "ndBubble", "collectContainer");
    });
    OfferGuidePlace(*this, "journey", [this](int64_t) {  // at first also for who only finds there what to do
        return HasSeasonTaskReward() || !Campaign().hasSeenTasks ? GuidePlace{btSeason->Self()}
                                                                 : GuidePlace{};
    });
    OfferGuidePlace(*this, "liveness", [this](int64_t) {
        return IsHaveDot("liveness.uilivenessbonus") ? GuidePlace{FindShown(*this, "lyActive")}
                                                     : GuidePlace{};
    });
    const auto lies = [](const WarTreasure& box) { return box && !box.IsSmallTaken() && box.city; };
    OfferGuidePlace(*this, "treasure", [=, this](int64_t opens) {  // a team is needed there first
        const WarTreasure box = WarTreasure::Of();
        GuidePlace place = lies(box) && !box.HasArmy() && CanAnyGo(box.city) ? goal(box.city) : GuidePlace{};
        if (opens && place.show)
            place.open = [this, city = WarLessons().Original(box.city)] {
                mapView->MoveCameraToCity(city, {.tap = true, .waits = true});
            };
        return place;
    });
    OfferGuidePlace(*this, "breakout", [=](int64_t) {  // his teams are cut off from it: they fight their way
        const WarTreasure box = WarTreasure::Of();
        return lies(box) && !box.HasArmy() && !CanAnyGo(box.city) ? enemy(0) : GuidePlace{};
    });
    OfferGuidePlace(*this, "box", [=](int64_t) {
        const WarTreasure box = WarTreasure::Of();
        return lies(box) && box.HasArmy()
                   ? place(WarNode::City, WarLessons().Original(box.city), "ndBox", "treasureBox")
                   : GuidePlace{};
    });
    const auto barrier = [place](Clearing when) -> GuidePlace {
        const int64_t home = War().GetPlayerHomeCityIdNew();
        if (ClearingOfFirstRoad(home) != when) return {};
        return when == Clearing::Now ? place(WarNode::Barrier, FirstRoadIfClosed(home))
                                     : place(WarNode::City, home);
    };
    OfferGuidePlace(*this, "muster", [barrier](int64_t) { return barrier(Clearing::AfterMuster); });
    OfferGuidePlace(*this, "barrier", [barrier](int64_t) { return barrier(Clearing::Now); });
    // While no team has the soldiers to go: those who wait at home, else more of them.
    OfferGuidePlace(*this, "recruits", [this](int64_t) {
        const bool isAtWork = std::ranges::any_of(Armies(), [](const RecordPtr& army) {
            return army->Int("status") < 0 || army->Int("moveEndTime") > 0;
        });
        if (isAtWork || Teams().IsAnyHalfFull()) return GuidePlace{};
        if (WhomHelps(Help::Fill)) return GuidePlace{FindShown(*this, "func_7")};
        const bool canGrow = WhomHelps(Help::Recruit) || WhomHelps(Help::Raise);
        return canGrow ? GuidePlace{FindShown(*this, "func_6")} : GuidePlace{};
    });
    OfferGuidePlace(*this, "plot",
                    [place](int64_t currency) { return place(WarNode::Farm, PlotToRaise(currency)); });
}

// What stands near the map's upper edge can't come to the middle of the screen: it is looked at from nearer.
CameraViewPort WarMapScene::BelowBars(Vec2 place) const {
    constexpr float bars = 300, nearest = 1;  // and below the lines that float there
    const float edge = std::max(bars, mapView->Config().height - place.y);
    const float now = mapView->Camera().Current().scale;
    const float scale = std::clamp(bars / edge, now, std::max(now, nearest));
    return {LookFor(place, scale), scale};
}

void WarMapScene::BlinkPlots(const std::vector<int64_t>& plots) {
    for (int64_t plot : plots) {
        const WarPlace* place = mapView->Nodes().Find(WarNode::Farm, plot);
        UICampaignCity* node = place ? mapView->Nodes().Shown(*place) : nullptr;
        if (node) blink(node->Part("lyIcon"));
    }
}

// With an army there, a guide points at the box; else one can be sent.
void WarMapScene::GoToTreasure(int64_t city) {
    bool hasArmy = false;
    for (const RecordPtr& army : AllRecords("wararmy", {{"armyPlayerId", PlayerId()}, {"moveEndTime", 0}}))
        hasArmy = hasArmy || WarLessons().Original(army->Int("cityId")) == city;
    if (!hasArmy) return mapView->MoveCameraToCity(city, {.tap = true, .waits = true});
    mapView->MoveCameraToCity(city, {.animate = false});
    const auto step = [](const char* hand, const script::Value& at) {
        return script::Table::New({{"direction", hand}, {"hideMask", 1}, {"at", at}});
    };
    Guides().AddClientGuide(
        script::Table::New({{"campaignmap.mapscene", step("LEFT", script::Table::List({"box"}))},
                            {"war.season.uiseason", step("RIGHT", "btTake")}}));
}
