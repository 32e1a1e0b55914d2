// The world maps: where the player is and what he has explored.
#pragma once
#include <map>
#include <memory>
#include <optional>

#include "rules/records/records.h"
#include "rules/tables/config.h"
#include "rules/world/mapconfig.h"

class MapManager final : public ManagerBase {
  public:
    void init() override;

    int64_t GetMapID() const;  // 1 before the player has been on any
    std::optional<base::Vec2> GetPlayerPos();  // the land's start until he has been anywhere
    std::shared_ptr<const WorldMapConfig> GetMapConfig(int64_t mapId);
    std::string GetMapResSheet(int64_t mapId);  // the name of the map's sprite sheet

    // One entry for each map: {mapId, buildId, name}.
    const script::Table& GetTransferTmpl() const { return transfers_; }
    script::Table getTransferMap(int64_t mapId) const;

    // What belongs to a map's discovery: {buildId, icon, dropList}. The entry at place i owns bit i - 1 of
    // the chests taken.
    struct Discovery {
        script::Table table;
        std::vector<script::Table> held;
        int count;
        bool IsComplete() const { return std::ssize(held) == count; }
    };
    std::optional<Discovery> GetDiscoveryInfo(int64_t mapId);  // none for a map without exploration
    script::Table GetMapExploreBuilding(int64_t mapId, int64_t building);
    script::Table getExplorePos(int64_t building) const { return Find(explorePoints_, building); }
    script::Table getBoxExplorePos(int64_t building) const { return Find(exploreBoxes_, building); }
    std::string TreasureDesc(int64_t style);

    bool IsInCity();  // the player stands at his castle's gate
    static bool IsOnLand();  // on one that this client has, and not in his city

    const script::Methods* ScriptMethods() const override;

  private:
    using ById = std::map<int64_t, script::Table>;
    static script::Table Find(const ById& rows, int64_t id);
    void ReadTables();

    std::map<int64_t, std::shared_ptr<const WorldMapConfig>> configs_;
    script::Table transfers_, sheets_;
    ById maps_, explorePoints_, exploreBoxes_;
};

inline MapManager& Maps() { return GetManager<MapManager>(); }
