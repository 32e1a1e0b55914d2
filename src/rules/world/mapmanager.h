// The world maps: the player's position and what they have explored.
#pragma once
#include <map>
#include <memory>
#include <optional>

#include "config/lands.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"
#include "rules/world/mapconfig.h"

class MapManager final : public ManagerBase {
  public:
    void init() override;

    int64_t GetMapID() const;  // 1 if the player hasn't been on any map yet
    std::optional<base::Vec2> GetPlayerPos();  // start position of the map if the player hasn't moved yet
    std::shared_ptr<const WorldMapConfig> GetMapConfig(int64_t mapId);
    std::string GetMapResSheet(int64_t mapId);  // name of the map's sprite sheet

    const ConfigTable<config::circle>& GetTransferTmpl() const { return transfers_; }  // one row per map
    config::circle getTransferMap(int64_t mapId) const;

    // Exploration progress of a map. Place i of `table` uses bit i - 1 of the bit set of opened chests.
    struct Discovery {
        ConfigTable<config::explored> table;
        std::vector<config::explored> held;
        int count;
        bool IsComplete() const { return std::ssize(held) == count; }
    };
    std::optional<Discovery> GetDiscoveryInfo(int64_t mapId);  // empty for a map without exploration
    config::explored GetMapExploreBuilding(int64_t mapId, int64_t building);
    config::exploremark getExplorePos(int64_t building) const { return Find(explorePoints_, building); }
    config::explorechest getBoxExplorePos(int64_t building) const { return Find(exploreBoxes_, building); }
    std::string TreasureDesc(int64_t style);

    bool IsInCity();  // true if the player is at the gate of their castle
    static bool IsOnLand();  // true if the player is on a map that this client has, and not in the city

    const script::Methods* ScriptMethods() const override;

  private:
    using ById = std::map<int64_t, script::Table>;
    static script::Table Find(const ById& rows, int64_t id);
    void ReadTables();

    std::map<int64_t, std::shared_ptr<const WorldMapConfig>> configs_;
    ConfigTable<config::circle> transfers_;
    script::Table sheets_;
    ById maps_, explorePoints_, exploreBoxes_;
};

inline MapManager& Maps() { return GetManager<MapManager>(); }
