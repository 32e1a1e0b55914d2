#include "app/views/worldmap/explorechest.h"

#include "config/lands.h"
#include "engine/action.h"
#include "record/world.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/mapmanager.h"

bool IsChestClaimed(int64_t map, int64_t chest) {
    const auto opened = OneRecord<record::mapOpen>({.mapId = map});
    const int64_t bonus = opened ? opened->bonus() : 0;
    return bonus == finalChest || (chest > 0 && (bonus >> (chest - 1) & 1));
}

bool AreAllClaimed(int64_t map) {
    const auto discovery = Maps().GetDiscoveryInfo(map);
    if (!discovery || !discovery->IsComplete()) return false;
    for (int chest = 1; chest <= discovery->count; ++chest)
        if (!IsChestClaimed(map, chest)) return false;
    return true;
}

bool IsChestReady(int64_t map) {
    const auto discovery = Maps().GetDiscoveryInfo(map);
    if (!discovery || IsChestClaimed(map, finalChest)) return false;
    for (int chest = 1; chest <= discovery->count; ++chest)
        if (!IsChestClaimed(map, chest) &&
            Buildings().IsBuildingOccupied(discovery->table.Sub(chest).buildId()))
            return true;
    return AreAllClaimed(map);
}

void ShakeChest(engine::Node& chest) {
    constexpr double turn = 0.375, swing = 1.0 / 12;
    std::vector<engine::ActionPtr> steps{engine::RotateTo(turn, 10)};
    for (float angle : {-8.f, 8.f, -8.f, 8.f, 0.f}) steps.push_back(engine::RotateTo(swing, angle));
    chest.Run(engine::Forever(engine::Sequence(steps)));
}
