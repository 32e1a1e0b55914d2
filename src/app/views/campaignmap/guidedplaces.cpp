// Where guides point on the war map: a city by its id, a lesson's too, or by what it is to the lord; a plot by what it yields; a barrier.
#include "app/controls/tab.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/citynodes.h"
#include "app/views/campaignmap/mapscene.h"
#include "app/views/campaignmap/wargoals.h"
#include "rules/army/teammgr.h"
#include "rules/city/citywork.h"
#include "rules/tasks/strengthening.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/citygifts.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/marches.h"
#include "rules/war/marchplan.h"
#include "rules/war/seasontasks.h"
#include "rules/war/wartreasure.h"

using namespace engine;

namespace {

RecordList Armies() {
    return WarLessons().isGuide ? AllRecords("warguidearmy")
                                : AllRecords("wararmy", {{"armyPlayerId", PlayerId()}});
}

bool Lies(const WarTreasure& box) { return box && !box.IsSmallTaken() && box.city; }

}  // namespace

void WarMapScene::OfferGuidePlaces() {
    OfferCities();
    OfferFiefs();
    OfferTreasure();
    OfferFirstRoad();
    OfferGuidePlace(*this, "journey", [this](int64_t) {  // at first also for who only finds there what to do
        return HasSeasonTaskReward() || !Campaign().hasSeenTasks ? GuidePlace{btSeason->Self()}
                                                                 : GuidePlace{};
    });
    OfferGuidePlace(*this, "liveness", [this](int64_t) {
        return IsHaveDot("liveness.uilivenessbonus") ? GuidePlace{FindShown(*this, "lyActive")}
                                                     : GuidePlace{};
    });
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
}

GuidePlace WarMapScene::PlaceOf(const char* kind, int64_t id, const char* part, const char* thing) const {
    const WarPlace* found = id ? mapView->Nodes().Find(kind, id) : nullptr;
    if (!found) return {};
    UICampaignCity* node = mapView->Nodes().Shown(*found);
    const NodePtr above = node && part ? node->Bound(part) : node ? node->Self() : nullptr;
    const NodePtr target = !above ? nullptr : thing ? FindShown(*above, thing) : node->Bound("lyIcon");
    const CameraViewPort look = BelowBars(found->pos);
    const bool isHidden = target && IsUnderBars(*target) && !mapView->Camera().IsAt(look);
    return {isHidden ? nullptr : target, [this, look] { mapView->FlyTo(look); }};
}

GuidePlace WarMapScene::CapitalPlace() const {
    return PlaceOf(WarNode::City, War().GetPlayerHomeCityIdNew());
}

GuidePlace WarMapScene::GoalOf(int64_t city) const {
    const int64_t real = WarLessons().Original(city);
    const bool isBound = std::ranges::any_of(Armies(), [real](const RecordPtr& army) {
        return WarLessons().Original(MarchOf(*army).cityId) == real;
    });
    return isBound ? GuidePlace{} : PlaceOf(WarNode::City, real);
}

GuidePlace WarMapScene::EnemyPlace(bool isForFiefs) const {
    int64_t battle = 0;
    bool isSeen = false;
    for (const RecordPtr& army : Armies())
        if (army->Int("status") < 0) {
            battle = army->Int("cityId");
            isSeen = isSeen || battle == Campaign().lastWatched;
        }
    if (battle && !isSeen) return PlaceOf(WarNode::City, battle);
    const int64_t city = isForFiefs ? EnemyForFiefs() : War().NearestEnemyCity();
    return CanAnyGo(city) ? GoalOf(city) : GuidePlace{};
}

void WarMapScene::OfferCities() {
    OfferGuidePlace(*this, "city", [this](int64_t city) {  // not a siege that the player has looked at
        const RecordPtr record = War().City(city);
        const bool isSeen = record && record->Int("attackCountry") != 0 &&
                            WarLessons().Original(Campaign().lastWatched) == WarLessons().Original(city);
        return isSeen ? GuidePlace{} : GoalOf(city);
    });
    OfferGuidePlace(*this, "capital", [this](int64_t) { return CapitalPlace(); });
    OfferGuidePlace(*this, "ring", [this](int64_t option) {  // of its options, while they stand around it
        const UICampaignCity* capital = mapView->GetCityView(War().GetPlayerHomeCityIdNew());
        const ViewPtr ring = capital ? capital->Options() : nullptr;
        constexpr int64_t fief = 2;
        if (option == fief && FiefClaim::Of(War().GetPlayerHomeCityIdNew()).state != FiefClaim::State::Open)
            return GuidePlace{};
        return ring ? GuidePlace{FindShown(*ring, "btOpt_" + std::to_string(option))} : GuidePlace{};
    });
    const auto gifts = [this](int64_t keeps) {
        return CityGifts::CanGive(keeps) ? CapitalPlace() : GuidePlace{};
    };
    OfferGuidePlace(*this, "gifts", gifts);
    OfferGuidePlace(*this, "pastime", [gifts](int64_t keeps) {  // while recruits are trained
        return RunningTrainings().empty() ? GuidePlace{} : gifts(keeps);
    });
    OfferGuidePlace(*this, "enemy", [this](int64_t forFiefs) { return EnemyPlace(forFiefs != 0); });
    OfferGuidePlace(*this, "station", [this](int64_t) {  // for whom any march will do
        const int64_t city = War().NearestOwnCity();
        return CanAnyGo(city) ? GoalOf(city) : GuidePlace{};
    });
}

void WarMapScene::OfferFiefs() {
    OfferGuidePlace(*this, "unclaimed", [this](int64_t) { return PlaceOf(WarNode::City, CityToClaim()); });
    OfferGuidePlace(*this, "harvest", [this](int64_t currency) {
        return PlaceOf(WarNode::Farm, PlotToReap(currency), "ndBubble", "collectContainer");
    });
    OfferGuidePlace(*this, "plot",
                    [this](int64_t currency) { return PlaceOf(WarNode::Farm, PlotToRaise(currency)); });
}

void WarMapScene::OfferTreasure() {
    OfferGuidePlace(*this, "treasure", [this](int64_t opens) {  // a team is needed there first
        const WarTreasure box = WarTreasure::Of();
        GuidePlace place =
            Lies(box) && !box.HasArmy() && CanAnyGo(box.city) ? GoalOf(box.city) : GuidePlace{};
        if (opens && place.show)
            place.open = [this, city = WarLessons().Original(box.city)] {
                mapView->MoveCameraToCity(city, {.tap = true, .waits = true});
            };
        return place;
    });
    OfferGuidePlace(
        *this, "breakout", [this](int64_t) {  // his teams are cut off from it: they fight their way
            const WarTreasure box = WarTreasure::Of();
            return Lies(box) && !box.HasArmy() && !CanAnyGo(box.city) ? EnemyPlace(false) : GuidePlace{};
        });
    OfferGuidePlace(*this, "box", [this](int64_t) {
        const WarTreasure box = WarTreasure::Of();
        const RecordPtr city = box ? War().City(box.city) : nullptr;
        const bool isFoughtFor = city && city->Int("attackCountry") != 0;  // nobody opens it meanwhile
        return Lies(box) && box.HasArmy() && !isFoughtFor
                   ? PlaceOf(WarNode::City, WarLessons().Original(box.city), "ndBox", "treasureBox")
                   : GuidePlace{};
    });
}

void WarMapScene::OfferFirstRoad() {
    const auto home = [] { return War().GetPlayerHomeCityIdNew(); };
    OfferGuidePlace(*this, "muster", [this, home](int64_t) {
        return ClearingOfFirstRoad(home()) == Clearing::AfterMuster ? CapitalPlace() : GuidePlace{};
    });
    OfferGuidePlace(*this, "barrier", [this, home](int64_t) {
        return ClearingOfFirstRoad(home()) == Clearing::Now
                   ? PlaceOf(WarNode::Barrier, FirstRoadIfClosed(home()))
                   : GuidePlace{};
    });
}

// What stands near the map's upper edge can't come to the middle of the screen: it is looked at from nearer.
CameraViewPort WarMapScene::BelowBars(Vec2 place) const {
    constexpr float bars = 300, nearest = 1;  // and below the lines that float there
    const float edge = std::max(bars, mapView->Config().height - place.y);
    const float now = mapView->Camera().Current().scale;
    const float scale = std::clamp(bars / edge, now, std::max(now, nearest));
    return {LookFor(place, scale), scale};
}
