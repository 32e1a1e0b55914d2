#include "rules/world/discovery.h"

#include "config/lands.h"
#include "rules/tables/config.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/mapmanager.h"

namespace discovery {
namespace {

struct Place {
    int64_t id, behind;  // `behind` is the gate that must be open to reach the place; 0 if none
    float sight;         // distance from which it is discovered
};

const std::vector<Place>& PlacesOf(int64_t land) {
    static std::map<int64_t, std::vector<Place>> lands;
    std::vector<Place>& places = lands[land];
    if (places.empty())
        for (const config::reach& row : ConfigList<config::reach>(land).Rows())
            places.push_back({row.buildId(), row.behind(), static_cast<float>(row.sight())});
    return places;
}

bool IsReachable(const Place& place) { return !place.behind || Buildings().IsBuildingOpened(place.behind); }

bool IsGate(int64_t land, int64_t id) {
    return std::ranges::any_of(PlacesOf(land), [id](const Place& place) { return place.behind == id; });
}

// The portal to the previous land, next to the arrival circle.
int64_t PortalToPreviousLand(int64_t land) {
    for (const Place& place : PlacesOf(land))
        if (const config::landplace row = Config<config::landplace>(place.id);
            row.buildingtype() == "portal" && row.param() == land - 1)
            return place.id;
    return 0;
}

template <class Accepts>
int64_t NearestUndiscovered(int64_t land, base::Vec2 point, Accepts accepts) {
    const auto map = Maps().GetMapConfig(land);
    int64_t nearest = 0;
    float least = 0;
    for (const Place& place : PlacesOf(land)) {
        if (!IsReachable(place) || Buildings().IsBuildingDiscovered(place.id)) continue;
        const BuildEntry* entry = map->Building(place.id);
        const float distance = entry ? point.Distance(entry->position) : 0;
        if (!entry || !accepts(place, distance) || (nearest && distance >= least)) continue;
        nearest = place.id;
        least = distance;
    }
    return nearest;
}

}  // namespace

int64_t NearestPlaceInSight(int64_t land, base::Vec2 point) {
    return NearestUndiscovered(land, point,
                               [](const Place& place, float distance) { return distance <= place.sight; });
}

int64_t After(int64_t land, int64_t taken) {
    const BuildEntry* entry = Maps().GetMapConfig(land)->Building(taken);
    if (!entry) return 0;
    if (taken == Maps().getTransferMap(land).buildId())
        if (const int64_t back = PortalToPreviousLand(land); back && !Buildings().IsBuildingDiscovered(back))
            return back;
    if (IsGate(land, taken))
        if (const int64_t gate = NearestUndiscovered(
                land, entry->position, [land](const Place& next, float) { return IsGate(land, next.id); }))
            return gate;
    return NearestUndiscovered(land, entry->position, [](const Place&, float) { return true; });
}

std::vector<int64_t> ReachablePlaces(int64_t land) {
    std::vector<int64_t> places;
    for (const Place& place : PlacesOf(land))
        if (IsReachable(place)) places.push_back(place.id);
    return places;
}

bool IsPlaceReachable(int64_t land, int64_t id) { return std::ranges::count(ReachablePlaces(land), id) > 0; }

int64_t FirstPlaceToTake(int64_t land, int64_t id) {
    for (const Place& place : PlacesOf(land))
        if (place.id == id) return IsReachable(place) ? id : FirstPlaceToTake(land, place.behind);
    return 0;
}

}  // namespace discovery
