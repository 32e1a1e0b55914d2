// Places on the war map that guides can point at: a city by its id (also in the tutorial) or by its role for
// the player, a plot by its yield, a barrier.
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
    return WarTutorial().isGuide ? AllRecords("warguidearmy")
                                 : AllRecords("wararmy", {{"armyPlayerId", PlayerId()}});
}

bool IsUnopened(const WarTreasure& box) { return box && !box.IsSmallTaken() && box.city; }

}  // namespace

void WarMapScene::OfferGuidePlaces() {
    OfferCities();
    OfferFiefs();
    OfferTreasure();
    OfferFirstRoad();
    // The button of the season's tasks: while a reward is waiting there, and until the player has seen the
    // tasks.
    OfferGuidePlace(*this, "journey", [this](int64_t) {
        return HasSeasonTaskReward() || !Campaign().hasSeenTasks ? GuidePlace{btSeason->Self()}
                                                                 : GuidePlace{};
    });
    OfferGuidePlace(*this, "liveness", [this](int64_t) {
        return IsHaveDot("liveness.uilivenessbonus") ? GuidePlace{FindShown(*this, "lyActive")}
                                                     : GuidePlace{};
    });
    // For players whose teams lack the soldiers to march: points at filling
    // the teams, or at recruiting more soldiers.
    OfferGuidePlace(*this, "recruits", [this](int64_t) {
        const bool isAtWork = std::ranges::any_of(Armies(), [](const RecordPtr& army) {
            return army->Int("status") < 0 || army->Int("moveEndTime") > 0;
        });
        if (isAtWork || Teams().IsAnyHalfFull()) return GuidePlace{};
        if (WhomToStrengthen(Help::Fill)) return GuidePlace{FindShown(*this, "func_7")};
        const bool canGrow = WhomToStrengthen(Help::Recruit) || WhomToStrengthen(Help::RaiseType);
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

GuidePlace WarMapScene::MarchTarget(int64_t city) const {
    const int64_t real = WarTutorial().RealCityOf(city);
    const bool isBound = std::ranges::any_of(Armies(), [real](const RecordPtr& army) {
        return WarTutorial().RealCityOf(MarchOf(*army).cityId) == real;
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
    return CanAnyGo(city) ? MarchTarget(city) : GuidePlace{};
}

void WarMapScene::OfferCities() {
    // A city to march to, unless the player has already watched its siege.
    OfferGuidePlace(*this, "city", [this](int64_t city) {
        const RecordPtr record = War().City(city);
        const bool isSeen =
            record && record->Int("attackCountry") != 0 &&
            WarTutorial().RealCityOf(Campaign().lastWatched) == WarTutorial().RealCityOf(city);
        return isSeen ? GuidePlace{} : MarchTarget(city);
    });
    OfferGuidePlace(*this, "capital", [this](int64_t) { return CapitalPlace(); });
    // One of the capital's options by its number, while the options are open. The one for fiefs only counts
    // while the player can claim a fief.
    OfferGuidePlace(*this, "ring", [this](int64_t option) {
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
    OfferGuidePlace(*this, "pastime", [gifts](int64_t keeps) {  // as "gifts", only while soldiers are trained
        return RunningTrainings().empty() ? GuidePlace{} : gifts(keeps);
    });
    OfferGuidePlace(*this, "enemy", [this](int64_t forFiefs) { return EnemyPlace(forFiefs != 0); });
    OfferGuidePlace(*this, "station", [this](int64_t) {  // nearest own city, for steps that need any march
        const int64_t city = War().NearestOwnCity();
        return CanAnyGo(city) ? MarchTarget(city) : GuidePlace{};
    });
}

void WarMapScene::OfferFiefs() {
    OfferGuidePlace(*this, "unclaimed", [this](int64_t) { return PlaceOf(WarNode::City, CityToClaim()); });
    OfferGuidePlace(*this, "harvest", [this](int64_t currency) {
        return PlaceOf(WarNode::Farm, PlotToCollect(currency), "ndBubble", "collectContainer");
    });
    OfferGuidePlace(*this, "plot",
                    [this](int64_t currency) { return PlaceOf(WarNode::Farm, PlotToUpgrade(currency)); });
}

void WarMapScene::OfferTreasure() {
    // The treasure's city, while the player has no team there.
    OfferGuidePlace(*this, "treasure", [this](int64_t opens) {
        const WarTreasure box = WarTreasure::Of();
        GuidePlace place =
            IsUnopened(box) && !box.HasArmy() && CanAnyGo(box.city) ? MarchTarget(box.city) : GuidePlace{};
        if (opens && place.show)
            place.open = [this, city = WarTutorial().RealCityOf(box.city)] {
                mapView->MoveCameraToCity(city, {.tap = true, .waits = true});
            };
        return place;
    });
    // An enemy to fight, for players whose teams are cut off from the treasure.
    OfferGuidePlace(*this, "breakout", [this](int64_t) {
        const WarTreasure box = WarTreasure::Of();
        return IsUnopened(box) && !box.HasArmy() && !CanAnyGo(box.city) ? EnemyPlace(false) : GuidePlace{};
    });
    OfferGuidePlace(*this, "box", [this](int64_t) {
        const WarTreasure box = WarTreasure::Of();
        const RecordPtr city = box ? War().City(box.city) : nullptr;
        // The box can't be opened during a fight.
        const bool isFoughtFor = city && city->Int("attackCountry") != 0;
        return IsUnopened(box) && box.HasArmy() && !isFoughtFor
                   ? PlaceOf(WarNode::City, WarTutorial().RealCityOf(box.city), "ndBox", "treasureBox")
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

// The camera position that shows `place` below the bars at the top of the screen. Places near the map's upper
// edge can't be centred, so the camera zooms in.
CameraViewPort WarMapScene::BelowBars(Vec2 place) const {
    // `bars`: distance from the upper edge that also clears floating messages.
    constexpr float bars = 300, nearest = 1;
    const float edge = std::max(bars, mapView->Config().height - place.y);
    const float now = mapView->Camera().Current().scale;
    const float scale = std::clamp(bars / edge, now, std::max(now, nearest));
    return {CameraTargetFor(place, scale), scale};
}
