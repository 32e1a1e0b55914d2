// The world maps: where the player is, what he has explored, and what is still to be shown to him there.
#pragma once
#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <set>

#include "app/models/support/config.h"
#include "app/models/support/records.h"
#include "app/models/worldmap/mapconfig.h"

class MapManager final : public ManagerBase {
  public:
    void init() override;

    int64_t GetMapID() const;  // 1 before the player has been on any
    std::optional<base::Vec2> GetPlayerPos() const;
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

    // The marker vanishes and appears at the point, then the function runs. Without a point it only runs.
    struct Blink {
        std::optional<base::Vec2> point;
        std::function<void()> callback;
    };
    void PushBlinkPosition(std::optional<base::Vec2> point, std::function<void()> callback = nullptr);
    std::optional<Blink> PopBlinkPosition();

    // Buildings that the player has taken are shown one after the other while the map is on the screen.
    script::Value TriggerOccupyBuilding();  // the celebration's view, if one has begun
    bool TriggerOccupyBuildingComplete(int64_t dataId);
    bool PopBuildingOpen(int64_t building);  // true once for a building that has just opened

    // The map scene's, while there is one: opens the building's hint and goes on into the building.
    std::function<void(int64_t building)> enterBuilding;

    const script::Methods* ScriptMethods() const override;

  private:
    using ById = std::map<int64_t, script::Table>;
    static script::Table Find(const ById& rows, int64_t id);
    void Scan();
    void ReadTables();
    bool IsEntered(const script::Table& tmpl) const;

    std::map<int64_t, std::shared_ptr<const WorldMapConfig>> configs_;
    script::Table transfers_, sheets_;
    ById maps_, explorePoints_, exploreBoxes_;
    Templates explored_{"worldmap/explore"};
    std::deque<Blink> blinks_;
    int64_t blinkMap_ = 0;                       // on which the blinks were asked for
    std::optional<std::set<int64_t>> occupied_;  // records known to be; none before the first scan
    std::deque<int64_t> newlyOccupied_;
    std::map<int64_t, bool> opened_;  // by building: still to be shown
};

inline MapManager& Maps() { return GetManager<MapManager>(); }
