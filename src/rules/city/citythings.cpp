#include "rules/city/citythings.h"

#include <algorithm>

#include "base/log.h"
#include "base/mismatch.h"
#include "record/city.h"
#include "rules/city/fieldyields.h"
#include "script/points.h"

using base::Vec2;

namespace {

// Places for carriages on the road to the gate. The lowest currency gets the place nearest to the gate.
constexpr Vec2 carriagePlaces[] = {{1126, 882}, {1005, 851}, {919, 775}, {804, 765}, {730, 685}};

}  // namespace

bool BuildingState::IsKnown() const {
    if (ShownLevel() > 0) return true;
    script::Table step = tmpl.Sub("upgrade").Sub(0);
    script::Table show = step.Sub("condition").Sub("show");
    script::Table other = City().GetBuildingTmpl(show.Int("build"));
    return step && (!show.Int("build") || (other && City().LevelForConditions(other) >= show.Int("level")));
}

BuildingState::BuildingState(const script::Table& tmpl)
    : tmpl(tmpl), record(OneRecord<record::homebuilding>({.tmplId = tmpl.Int("id")})) {
    // A building without an upgrade from level 0 exists from the start, with level 1.
    level = record ? record->level() : tmpl.Sub("upgrade").Sub(0) ? 0 : 1;
    if (record) upgradeTime = record->upgradeTime();
}

BuildingState BuildingStateOf(int64_t building) {
    script::Table tmpl = City().GetBuildingTmpl(building);
    if (!tmpl) throw base::Mismatch("there is no city building %d", building);
    return BuildingState(tmpl);
}

namespace {
std::string BuildingArtName(const script::Table& tmpl, int64_t level) {
    script::Table icons = tmpl.Sub("icon");
    return icons.Text(std::clamp<int64_t>(level, 1, std::max(1, icons.Length())));
}
}  // namespace

std::string BuildingState::Icon() const {
    return "citybldg/" + (ShownLevel() == 0 ? "construct" : BuildingArtName(tmpl, ShownLevel())) + ".png";
}
std::string BuildingState::IconForLists() const { return "city/icon_" + BuildingArtName(tmpl, level); }

namespace {
void AppendBuilding(const BuildingState& state, std::vector<CityMapObject>& things) {
    if (!state.IsKnown()) return;
    if (state.tmpl.Sub("icon").Length() == 0)
        throw base::Mismatch("the city building %d has no picture", state.tmpl.Int("id"));
    things.push_back({CityMapObject::Building, script::ReadPoint(state.tmpl.Sub("pos")), state.tmpl.Int("id"),
                      state.ShownLevel(), state.Icon()});
    for (const script::Table& ornament : state.tmpl.Sub("ornament").Sub(state.level).Rows())
        things.push_back({CityMapObject::Ornament, script::ReadPoint(ornament.Sub("pos")), 0, 0,
                          "citybldg/" + ornament.Text("icon") + ".png"});
}
}  // namespace

std::vector<CityMapObject> ListCityMapObjects() {
    std::vector<CityMapObject> things;
    for (const script::Table& tmpl : City().GetBuildingTmpls().Rows())
        base::RunGuarded("a building", [&] { AppendBuilding(BuildingState(tmpl), things); });
    const Vec2* place = carriagePlaces;
    for (int64_t currency : FieldCurrencies())
        if (place != std::end(carriagePlaces))
            things.push_back({CityMapObject::Carriage, *place++, currency});
    // At equal height, objects that were added later are drawn first: an ornament is behind its building.
    std::reverse(things.begin(), things.end());
    std::stable_sort(things.begin(), things.end(),
                     [](const CityMapObject& a, const CityMapObject& b) { return a.pos.y > b.pos.y; });
    return things;
}
