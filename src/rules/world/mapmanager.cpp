#include "rules/world/mapmanager.h"

#include "config/lands.h"
#include "record/world.h"
#include "rules/tables/configlists.h"
#include "rules/tables/findrow.h"
#include "rules/tables/jsonfile.h"
#include "rules/world/buildingmanager.h"

namespace {
const ManagerClass<MapManager> mapManager{"worldmap.mapmanager"};
const ConfigLists placeLists{"worldmap/explore", "worldmap/ore", "worldmap/brush"};
}  // namespace

void MapManager::init() { ReadTables(); }

void MapManager::ReadTables() {
    for (const config::exploremark& mark : Config<config::exploremark>().Rows())
        explorePoints_[mark.buildId()] = mark;
    for (const config::explorechest& box : Config<config::explorechest>().Rows()) {
        for (const config::explorelair& lair : box.monster().Rows()) exploreBoxes_[lair.buildId()] = lair;
        exploreBoxes_[box.buildId()] = box;
    }
    transfers_ = Config<config::circle>();
    for (const config::circle& circle : transfers_.Rows()) maps_[circle.mapId()] = circle;
}

script::Table MapManager::Find(const ById& rows, int64_t id) {
    const auto found = rows.find(id);
    return found == rows.end() ? script::Table() : found->second;
}

int64_t MapManager::GetMapID() const {
    const auto map = OneRecord<record::map>();
    return map ? map->mapId() : 1;
}

std::optional<base::Vec2> MapManager::GetPlayerPos() {
    const auto map = OneRecord<record::map>();
    if (!map) return {};
    if (map->posX() == 0 && map->posY() == 0) {
        const auto land = GetMapConfig(GetMapID());
        return land->TileCenter(land->startpos);
    }
    return base::Vec2{static_cast<float>(map->posX()), static_cast<float>(map->posY())};
}

bool MapManager::IsInCity() {
    constexpr float nearby = 64;
    const auto place = GetPlayerPos();
    return place && std::ranges::any_of(GetMapConfig(GetMapID())->build, [&](const auto& entry) {
               const BuildEntry& build = entry.second;
               return (build.position + build.moveTarget).Distance(*place) < nearby &&
                      Config<config::landplace>(build.id).buildingtype() == "playerfort";
           });
}

bool MapManager::IsOnLand() {
    const auto map = OneRecord<record::map>();
    return !map || (map->inCity() != 1 && WorldMapConfig::Exists(map->mapId()));
}

std::shared_ptr<const WorldMapConfig> MapManager::GetMapConfig(int64_t mapId) {
    auto& config = configs_[mapId];
    if (!config) config = WorldMapConfig::Read(mapId);
    return config;
}

std::string MapManager::GetMapResSheet(int64_t mapId) {
    const std::string id = std::to_string(mapId);
    if (!sheets_ && !(sheets_ = ReadJsonFile("worldmap/ressheet.json"))) sheets_ = script::Table::New();
    return sheets_.Text(id, id);
}

config::circle MapManager::getTransferMap(int64_t mapId) const { return Find(maps_, mapId); }

std::optional<MapManager::Discovery> MapManager::GetDiscoveryInfo(int64_t mapId) {
    const auto table = ConfigList<config::explored>(mapId);
    if (!table) return {};
    Discovery discovery{table, {}, table.Length()};
    for (int i = 1; i <= discovery.count; ++i)
        if (const config::explored entry = table.Sub(i); Buildings().IsBuildingOccupied(entry.buildId()))
            discovery.held.push_back(entry);
    return discovery;
}

config::explored MapManager::GetMapExploreBuilding(int64_t mapId, int64_t building) {
    return FindRow(ConfigList<config::explored>(mapId), &config::explored::buildId, building);
}

std::string MapManager::TreasureDesc(int64_t style) { return Config("worldmap/treasuredesc").Text(style); }

const script::Methods* MapManager::ScriptMethods() const {
    using script::Method;
    using script::Results;
    using script::Value;
    static const script::Methods methods{
        {"GetMapID", Method<&MapManager::GetMapID>},
        {"GetPlayerPos", Method<[]() -> Value {
             const auto place = Maps().GetPlayerPos();
             return place ? Value(script::Table::New({{"x", place->x}, {"y", place->y}})) : Value();
         }>},
        {"IsInCity", Method<&MapManager::IsInCity>},
        {"GetMapConfig", Method<[](int64_t map) { return Maps().GetMapConfig(map)->source; }>},
        {"GetMapResSheet", Method<&MapManager::GetMapResSheet>},
        {"GetTransferTmpl", Method<&MapManager::GetTransferTmpl>},
        {"getTransferMap", Method<&MapManager::getTransferMap>},
        {"GetDiscoveryInfo", Method<[](int64_t map) -> Results {
             const auto discovery = Maps().GetDiscoveryInfo(map);
             if (!discovery) return {};
             return {discovery->table, script::ToScript(discovery->held).first, discovery->count};
         }>},
        {"GetMapExploreCfg", Method<[](int64_t map) { return ConfigList<config::explored>(map); }>},
        {"GetMapExploreBuilding", Method<&MapManager::GetMapExploreBuilding>},
        {"getExplorePos", Method<&MapManager::getExplorePos>},
        {"getBoxExplorePos", Method<&MapManager::getBoxExplorePos>},
        {"tTreasureDesc", script::Field<[] { return Config("worldmap/treasuredesc"); }>},
        {"GetFoodConsume", script::Method<[] { return 1; }>},  // food that a march costs per map point
    };
    return &methods;
}
