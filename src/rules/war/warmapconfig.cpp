#include "rules/war/warmapconfig.h"

#include <algorithm>
#include <cmath>

#include "base/log.h"
#include "base/text.h"
#include "config/warmap.h"
#include "rules/tables/jsonfile.h"
#include "script/points.h"

namespace {

std::optional<base::Vec2> MaybePoint(const script::Table& entry, const char* key) {
    if (!entry.Has(key)) return {};
    return script::ReadPoint(entry.Sub(key));
}

void ReadCities(WarMapConfig& map, const script::Table& list) {
    for (const script::Entry& entry : list.Entries()) {
        const script::Table row = entry.value.AsTable();
        WarMapConfig::City& city = map.cities[row.Int("tmplid")];
        city = {.tmplid = row.Int("tmplid"),
                .pos = script::ReadPoint(row.Sub("pos")),
                .isWarCity = row.Int("type") == 0,
                .strangers = row.Int("country"),
                .isLost = row.IsTrue("isLost"),
                .icon = row.Text("icon"),
                .imgoffset = script::ReadPoint(row.Sub("imgoffset")),
                .anchorT = script::ReadPoint(row.Sub("anchorT")),
                .anchorB = script::ReadPoint(row.Sub("anchorB")),
                .flagpos = MaybePoint(row, "flagpos"),
                .neibour = {}};
    }
}

void ReadPlots(WarMapConfig& map, const script::Table& farms) {
    for (const script::Entry& entry : farms.Entries()) {
        const std::string key = entry.key.Text();
        if (!key.empty()) map.bigCities.insert(std::atoll(key.c_str()));
        for (const script::Entry& plot : entry.value.AsTable().Entries()) {
            const script::Table row = plot.value.AsTable();
            const int64_t id = row.Int("tmplid");
            map.citySub[id] = {.tmplid = id,
                               .cityId = key.empty() ? id / 100 : std::atoll(key.c_str()),
                               .pos = script::ReadPoint(row.Sub("pos")),
                               .imgoffset = script::ReadPoint(row.Sub("imgoffset")),
                               .upPos = MaybePoint(row, "upPos"),
                               .func = row.Text("func"),
                               .icon = row.Text("icon")};
        }
    }
}

void ReadRoads(WarMapConfig& map, const script::Table& paths) {
    for (const std::string& chain : paths.Texts()) {
        WarMapConfig::City* former = nullptr;
        for (const std::string& id : base::Split(chain)) {
            const auto found = map.cities.find(std::atoll(id.c_str()));
            WarMapConfig::City* city = found == map.cities.end() ? nullptr : &found->second;
            if (former && city) {
                former->neibour.push_back(city->tmplid);
                city->neibour.push_back(former->tmplid);
            }
            former = city;
        }
    }
}

void ReadClouds(WarMapConfig& map, const script::Table& file) {
    for (const script::Entry& area : file.Sub("area").Entries())
        for (double city : area.value.AsTable().Numbers())
            map.cityCloudMap[static_cast<int64_t>(city)] = area.key.Int();
    for (const script::Entry& group : file.Sub("cloud").Entries())
        for (const script::Entry& entry : group.value.AsTable().Entries()) {
            const script::Table row = entry.value.AsTable();
            const base::Vec2 corner = script::ReadPoint(row);
            map.clouds.push_back({.tmplKey = group.key.Text() + "_" + entry.key.Text(),
                                  .icon = row.Text("icon"),
                                  .areaId = group.key.Int(),
                                  .rect = {corner.x, corner.y, static_cast<float>(row.Number("width")),
                                           static_cast<float>(row.Number("height"))}});
        }
}

void ReadBarriers(WarMapConfig& map, const script::Table& rows, const script::Table& counting) {
    std::set<int64_t> keys;
    for (double key : counting.Numbers()) keys.insert(static_cast<int64_t>(key));
    for (const script::Entry& entry : rows.Entries()) {
        const config::barrier row = entry.value.AsTable();
        const int64_t a = std::min(row.cityA(), row.cityB()), b = std::max(row.cityA(), row.cityB());
        const WarMapConfig::City *from = map.Find(a), *to = map.Find(b);
        // Skips the barriers of other maps.
        if (!from || !to || !std::ranges::count(from->neibour, b)) continue;
        const int64_t key = BuildPathKey(a, b);
        map.barriers[key] = {.tmplKey = key,
                             .rvTmplKey = BuildPathKey(b, a),
                             .cityA = a,
                             .cityB = b,
                             .pos = (from->pos + to->pos) * 0.5f,
                             .isBarrier = keys.contains(key),
                             .row = row};
    }
}

void FillAreas(WarMapConfig& map) {
    for (auto& [id, city] : map.cities) map.areas[WarMapConfig::AreaOf(city.pos)].cities.push_back(&city);
    for (auto& [id, plot] : map.citySub) map.areas[WarMapConfig::AreaOf(plot.pos)].plots.push_back(&plot);
    for (auto& [key, barrier] : map.barriers)
        map.areas[WarMapConfig::AreaOf(barrier.pos)].barriers.push_back(&barrier);
    for (WarMapConfig::Cloud& cloud : map.clouds) {
        const auto [left, bottom] = WarMapConfig::AreaOf({cloud.rect.x, cloud.rect.y});
        const auto [right, top] =
            WarMapConfig::AreaOf({cloud.rect.x + cloud.rect.width, cloud.rect.y + cloud.rect.height});
        for (int x = left; x <= right; ++x)
            for (int y = bottom; y <= top; ++y) map.areas[{x, y}].clouds.push_back(&cloud);
    }
}

}  // namespace

std::pair<int, int> WarMapConfig::AreaOf(base::Vec2 pos) {
    const auto index = [](float at) { return std::max(0, static_cast<int>(std::floor(at / areaSize))); };
    return {index(pos.x), index(pos.y)};
}

const WarMapConfig::City* WarMapConfig::Find(int64_t city) const {
    const auto found = cities.find(city);
    return found == cities.end() ? nullptr : &found->second;
}

std::shared_ptr<WarMapConfig> WarMapConfig::Read(int64_t mapId, const script::Table& barrierRows) {
    const std::string name = "config/war/map" + std::to_string(mapId) + ".json";
    const script::Table file = ReadJsonFile(name);
    if (!file) {
        printMismatch("there is no war map %s", name);
        return nullptr;
    }
    auto map = std::make_shared<WarMapConfig>();
    map->id = mapId;
    map->file = file;
    map->width = static_cast<float>(file.Number("width"));
    map->height = static_cast<float>(file.Number("height"));
    ReadCities(*map, file.Sub("cities"));
    ReadPlots(*map, file.Sub("cityFarms"));
    ReadRoads(*map, file.Sub("paths"));
    ReadClouds(*map, file);
    ReadBarriers(*map, barrierRows, file.Sub("barrier"));
    FillAreas(*map);
    return map;
}
