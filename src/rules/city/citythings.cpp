#include "rules/city/citythings.h"

#include <algorithm>

#include "base/log.h"
#include "base/mismatch.h"
#include "config/city.h"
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
    const config::buildingstep step = tmpl.upgrade().Sub(0);
    const config::buildinglevel show = step.condition().show();
    const config::building other = City().GetBuildingTmpl(show.build());
    return step && (!show.build() || (other && City().LevelForConditions(other) >= show.level()));
}

BuildingState::BuildingState(const config::building& tmpl)
    : tmpl(tmpl), record(OneRecord<record::homebuilding>({.tmplId = tmpl.id()})) {
    // A building without an upgrade from level 0 exists from the start, with level 1.
    level = record ? record->level() : tmpl.upgrade().Sub(0) ? 0 : 1;
    if (record) upgradeTime = record->upgradeTime();
}

BuildingState BuildingStateOf(int64_t building) {
    const config::building tmpl = City().GetBuildingTmpl(building);
    if (!tmpl) throw base::Mismatch("there is no city building %d", building);
    return BuildingState(tmpl);
}

namespace {
std::string BuildingArtName(const config::building& tmpl, int64_t level) {
    script::Table icons = tmpl.icon();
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
    if (state.tmpl.icon().Length() == 0)
        throw base::Mismatch("the city building %d has no picture", state.tmpl.id());
    things.push_back({CityMapObject::Building, script::ReadPoint(state.tmpl.pos()), state.tmpl.id(),
                      state.ShownLevel(), state.Icon()});
    const ConfigTable<config::buildingornament> ornaments = state.tmpl.ornament().Sub(state.level);
    for (const config::buildingornament& ornament : ornaments.Rows())
        things.push_back({CityMapObject::Ornament, script::ReadPoint(ornament.pos()), 0, 0,
                          "citybldg/" + ornament.icon() + ".png"});
}
}  // namespace

std::vector<CityMapObject> ListCityMapObjects() {
    std::vector<CityMapObject> things;
    for (const config::building& tmpl : City().GetBuildingTmpls().Rows())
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
