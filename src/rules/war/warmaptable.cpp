// The war map for data scripts: the content of its file, with additional fields for its entries.
#include "config/warmap.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"
#include "script/bind.h"
#include "script/deepcopy.h"
#include "script/points.h"

namespace {

using script::Table;

void SetPosition(Table& row, base::Vec2 pos) {
    row.Set("x", pos.x);
    row.Set("y", pos.y);
    row.Set("pos", script::PointTable(pos));
}

Table CitiesOf(const WarMapConfig& map) {
    Table cities = Table::New();
    for (const script::Entry& entry : map.file.Sub("cities").Entries()) {
        Table city = entry.value.AsTable();
        const WarMapConfig::City& known = map.cities.at(city.Int("tmplid"));
        if (!known.neibour.empty()) city.Set("neibour", script::ToScript(known.neibour).first);
        if (const config::warcity shared =
                known.isWarCity ? Config<config::warcity>().Sub(known.tmplid) : nullptr) {
            Table row = script::DeepCopy(shared).AsTable();
            row.Set("isLost", known.isLost);
            SetPosition(row, known.pos);
            city.Set("warMapTmpl", row);
        }
        cities.Set(known.tmplid, city);
    }
    return cities;
}

Table PlotsOf(const WarMapConfig& map) {
    Table plots = Table::New();
    for (const script::Entry& city : map.file.Sub("cityFarms").Entries())
        for (const script::Entry& entry : city.value.AsTable().Entries()) {
            Table plot = entry.value.AsTable();
            const int64_t id = plot.Int("tmplid");
            plot.Set("cityId", map.citySub.at(id).cityId);
            plots.Set(id, plot);
        }
    return plots;
}

Table BarriersOf(const WarMapConfig& map) {
    Table barriers = Table::New();
    for (const auto& [key, barrier] : map.barriers) {
        Table row = script::DeepCopy(barrier.row).AsTable();
        row.Set("tmplid", key);
        row.Set("tmplKey", key);
        row.Set("rvTmplKey", barrier.rvTmplKey);
        row.Set("isBarrier", barrier.isBarrier);
        SetPosition(row, barrier.pos);
        barriers.Set(key, row);
    }
    return barriers;
}

Table CloudsOf(const WarMapConfig& map) {
    Table clouds = Table::New();
    for (const script::Entry& group : map.file.Sub("cloud").Entries())
        for (const script::Entry& entry : group.value.AsTable().Entries()) {
            Table patch = entry.value.AsTable();
            const std::string key = group.key.Text() + "_" + entry.key.Text();
            patch.Set("tmplKey", key);
            patch.Set("areaId", group.key.Int());
            clouds.Set(key, patch);
        }
    return clouds;
}

// Entries by the square that contains them, with keys like "3_1".
template <class Entry, class Key>
Table GroupByArea(const WarMapConfig& map, std::vector<Entry*> WarMapConfig::Area::* entries,
                  const Table& tables, Key Entry::* key) {
    Table areas = Table::New();
    for (const auto& [at, area] : map.areas) {
        if ((area.*entries).empty()) continue;
        Table list = Table::New();
        for (const Entry* entry : area.*entries) list.Append(tables[entry->*key]);
        areas.Set(std::to_string(at.first) + "_" + std::to_string(at.second), list);
    }
    return areas;
}

}  // namespace

const CampaignMapMgr::MapTables& CampaignMapMgr::TablesOfMap() {
    const WarMapConfig* map = Map().get();
    const int64_t id = map ? map->id : 0;
    if (mapTables_.id == id && mapTables_.language == localization.GetLanguageTag()) return mapTables_;
    mapTables_ = {.id = id, .language = localization.GetLanguageTag()};
    if (!map) return mapTables_;
    using Area = WarMapConfig::Area;
    const Table cities = CitiesOf(*map), plots = PlotsOf(*map), barriers = BarriersOf(*map),
                clouds = CloudsOf(*map);
    Table whole = Table::New();
    for (const script::Entry& field : map->file.Entries()) whole.Set(field.key.Text(), field.value);
    whole.Set("cities", cities);
    whole.Set("citySub", plots);
    whole.Set("cityCloudMap", script::ToScript(map->cityCloudMap).first);
    whole.Set("cityByArea", GroupByArea(*map, &Area::cities, cities, &WarMapConfig::City::tmplid));
    whole.Set("citySubByArea", GroupByArea(*map, &Area::plots, plots, &WarMapConfig::Plot::tmplid));
    whole.Set("pathBreakByArea",
              GroupByArea(*map, &Area::barriers, barriers, &WarMapConfig::Barrier::tmplKey));
    whole.Set("cloudByArea", GroupByArea(*map, &Area::clouds, clouds, &WarMapConfig::Cloud::tmplKey));
    mapTables_.map = whole;
    mapTables_.barriers = barriers;
    return mapTables_;
}

script::Table CampaignMapMgr::CityConfigForScripts(int64_t cityId) {
    return TablesOfMap().map.Sub("cities").Sub(WarTutorial().RealCityOf(cityId));
}

script::Table CampaignMapMgr::ClosedBarriers() {
    Table closed = Table::New();
    for (const int64_t road : ClosedRoads()) {
        const auto [from, to] = GetPathCity(road);
        closed.Set(road, TablesOfMap().barriers[RoadKey(from, to)]);
    }
    return closed;
}
