// Places on the war map that guides can point at: a city by its id (also in the tutorial) or by its role for
// the player, a plot by its yield, a barrier.
#include "app/controls/tab.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/citynodes.h"
#include "app/views/campaignmap/mapscene.h"
#include "app/views/campaignmap/wargoals.h"
#include "record/warmap.h"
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

PtrsTo<record::wararmy> OwnArmies() {
    return WarTutorial().isGuide ? AsKind<record::wararmy>(AllRecords(record::warguidearmy::recordTag))
                                 : AllRecords<record::wararmy>({.armyPlayerId = PlayerId()});
}

bool IsUnopened(const WarTreasure& box) { return box && !box.IsSmallBoxTaken() && box.city; }

}  // namespace

void WarMapScene::OfferGuidePlaces() {
    OfferCities();
    OfferFiefs();
    OfferTreasure();
    OfferFirstRoad();
    // The button of the season's tasks. Guides point at it while a reward is waiting there, and until the
    // player has seen the tasks.
    RegisterGuidePlace(*this, "journey", [this](int64_t) {
        return HasSeasonTaskReward() || !*Campaign().hasSeenTasks ? GuidePlace{btSeason->Self()}
                                                                  : GuidePlace{};
    });
    RegisterGuidePlace(*this, "liveness", [this](int64_t) {
        return IsHaveDot("liveness.uilivenessbonus") ? GuidePlace{FindVisibleNode(*this, "lyActive")}
                                                     : GuidePlace{};
    });
    // For players whose teams have too few soldiers to march: the button for filling the teams, or the one
    // for recruiting more soldiers.
    RegisterGuidePlace(*this, "recruits", [this](int64_t) {
        const bool isAtWork = std::ranges::any_of(
            OwnArmies(), [](const auto& army) { return army->status() < 0 || army->moveEndTime() > 0; });
        if (isAtWork || Teams().IsAnyTeamHalfFull()) return GuidePlace{};
        if (FindImprovementTarget(Improvement::FillTeam)) return GuidePlace{FindVisibleNode(*this, "func_7")};
        const bool canGrow =
            FindImprovementTarget(Improvement::Recruit) || FindImprovementTarget(Improvement::RaiseType);
        return canGrow ? GuidePlace{FindVisibleNode(*this, "func_6")} : GuidePlace{};
    });
}

GuidePlace WarMapScene::PlaceOf(const char* kind, int64_t id, const char* part, const char* thing) const {
    const WarPlace* found = id ? mapView->Nodes().Find(kind, id) : nullptr;
    if (!found) return {};
    UICampaignCity* node = mapView->Nodes().FindShownNode(*found);
    const NodePtr above = node && part ? node->BoundNode(part) : node ? node->Self() : nullptr;
    const NodePtr target = !above  ? nullptr
                           : thing ? FindVisibleNode(*above, thing)
                                   : node->BoundNode("lyIcon");
    const CameraViewPort look = ViewPortBelowBars(found->pos);
    const bool isHidden = target && IsUnderBars(*target) && !mapView->Camera().IsAt(look);
    return {isHidden ? nullptr : target, [this, look] { mapView->FlyTo(look); }};
}

GuidePlace WarMapScene::CapitalPlace() const {
    return PlaceOf(WarNode::City, War().GetPlayerHomeCityIdNew());
}

GuidePlace WarMapScene::MarchTargetPlace(int64_t city) const {
    const int64_t real = WarTutorial().RealCityOf(city);
    const bool isBound = std::ranges::any_of(OwnArmies(), [real](const auto& army) {
        return WarTutorial().RealCityOf(MarchOf(*army).cityId) == real;
    });
    return isBound ? GuidePlace{} : PlaceOf(WarNode::City, real);
}

GuidePlace WarMapScene::EnemyPlace(bool isForFiefs) const {
    int64_t battle = 0;
    bool isSeen = false;
    for (const auto& army : OwnArmies())
        if (army->status() < 0) {
            battle = army->cityId();
            isSeen = isSeen || battle == *Campaign().lastWatched;
        }
    if (battle && !isSeen) return PlaceOf(WarNode::City, battle);
    const int64_t city = isForFiefs ? EnemyCityForFief() : War().NearestEnemyCity();
    return CanAnyTeamGo(city) ? MarchTargetPlace(city) : GuidePlace{};
}

void WarMapScene::OfferCities() {
    // A city to march to. Guides don't point at it if the player has already watched its siege.
    RegisterGuidePlace(*this, "city", [this](int64_t city) {
        const auto record = War().City(city);
        const bool isSeen =
            record && record->attackCountry() != 0 &&
            WarTutorial().RealCityOf(*Campaign().lastWatched) == WarTutorial().RealCityOf(city);
        return isSeen ? GuidePlace{} : MarchTargetPlace(city);
    });
    RegisterGuidePlace(*this, "capital", [this](int64_t) { return CapitalPlace(); });
    // One of the buttons around the capital, by its number, while they are shown. Guides point at the button
    // for fiefs only while the player can claim a fief there.
    RegisterGuidePlace(*this, "ring", [this](int64_t option) {
        const UICampaignCity* capital = mapView->GetCityView(War().GetPlayerHomeCityIdNew());
        const ViewPtr ring = capital ? capital->Options() : nullptr;
        constexpr int64_t fief = 2;
        if (option == fief && FiefClaim::Of(War().GetPlayerHomeCityIdNew()).state != FiefClaim::State::Open)
            return GuidePlace{};
        return ring ? GuidePlace{FindVisibleNode(*ring, "btOpt_" + std::to_string(option))} : GuidePlace{};
    });
    const auto gifts = [this](int64_t keeps) {
        return CityDonations::CanDonate(keeps) ? CapitalPlace() : GuidePlace{};
    };
    RegisterGuidePlace(*this, "gifts", gifts);
    // Like "gifts", but only while soldiers are being trained.
    RegisterGuidePlace(*this, "pastime", [gifts](int64_t keeps) {
        return RunningTrainings().empty() ? GuidePlace{} : gifts(keeps);
    });
    RegisterGuidePlace(*this, "enemy", [this](int64_t forFiefs) { return EnemyPlace(forFiefs != 0); });
    // The nearest city of the player's country, for guide steps that need a march to any city.
    RegisterGuidePlace(*this, "station", [this](int64_t) {
        const int64_t city = War().NearestOwnCity();
        return CanAnyTeamGo(city) ? MarchTargetPlace(city) : GuidePlace{};
    });
}

void WarMapScene::OfferFiefs() {
    RegisterGuidePlace(*this, "unclaimed",
                       [this](int64_t) { return PlaceOf(WarNode::City, FindCityToClaim()); });
    RegisterGuidePlace(*this, "harvest", [this](int64_t currency) {
        return PlaceOf(WarNode::Farm, PlotToCollect(currency), "ndBubble", "collectContainer");
    });
    RegisterGuidePlace(*this, "plot",
                       [this](int64_t currency) { return PlaceOf(WarNode::Farm, PlotToUpgrade(currency)); });
}

void WarMapScene::OfferTreasure() {
    // The city with the treasure box, while the player has no team there and can send one.
    RegisterGuidePlace(*this, "treasure", [this](int64_t opens) {
        const WarTreasure box = WarTreasure::Of();
        GuidePlace place = IsUnopened(box) && !box.HasArmy() && CanAnyTeamGo(box.city)
                               ? MarchTargetPlace(box.city)
                               : GuidePlace{};
        if (opens && place.show)
            place.open = [this, city = WarTutorial().RealCityOf(box.city)] {
                mapView->MoveCameraToCity(city, {.tap = true, .waits = true});
            };
        return place;
    });
    // An enemy to fight, for players whose teams can't reach the city with the treasure box.
    RegisterGuidePlace(*this, "breakout", [this](int64_t) {
        const WarTreasure box = WarTreasure::Of();
        return IsUnopened(box) && !box.HasArmy() && !CanAnyTeamGo(box.city) ? EnemyPlace(false)
                                                                            : GuidePlace{};
    });
    RegisterGuidePlace(*this, "box", [this](int64_t) {
        const WarTreasure box = WarTreasure::Of();
        const auto city = box ? War().City(box.city) : nullptr;
        // The box can't be opened while its city is under attack.
        const bool isFoughtFor = city && city->attackCountry() != 0;
        return IsUnopened(box) && box.HasArmy() && !isFoughtFor
                   ? PlaceOf(WarNode::City, WarTutorial().RealCityOf(box.city), "ndBox", "treasureBox")
                   : GuidePlace{};
    });
}

void WarMapScene::OfferFirstRoad() {
    const auto home = [] { return War().GetPlayerHomeCityIdNew(); };
    RegisterGuidePlace(*this, "muster", [this, home](int64_t) {
        return ClearingOfFirstRoad(home()) == Clearing::WhenTeamReady ? CapitalPlace() : GuidePlace{};
    });
    RegisterGuidePlace(*this, "barrier", [this, home](int64_t) {
        return ClearingOfFirstRoad(home()) == Clearing::Now
                   ? PlaceOf(WarNode::Barrier, FirstRoadIfClosed(home()))
                   : GuidePlace{};
    });
}

// The camera position that shows `place` below the bars at the top of the screen. Places near the map's upper
// edge can't be centred, so the camera zooms in.
CameraViewPort WarMapScene::ViewPortBelowBars(Vec2 place) const {
    // `bars`: distance from the upper edge that also clears floating messages.
    constexpr float bars = 300, nearest = 1;
    const float edge = std::max(bars, mapView->Config().height - place.y);
    const float now = mapView->Camera().Current().scale;
    const float scale = std::clamp(bars / edge, now, std::max(now, nearest));
    return {CameraTargetFor(place, scale), scale};
}
