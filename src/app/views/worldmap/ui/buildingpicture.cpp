#include "app/views/worldmap/ui/buildingpicture.h"

#include "app/controls/listening.h"
#include "app/views/worldmap/obstacle/looknode.h"
#include "packages/mvc/viewresource.h"
#include "rules/world/mapmanager.h"

using namespace engine;

std::vector<std::string> MapSheets(int64_t land) {
    return {"spritesheets/places.spritesheet",  // of all lands
            "spritesheets/map" + Maps().GetMapResSheet(land) + ".spritesheet"};
}

namespace {

void AddParts(Node& node, const BuildEntry& entry) {
    for (const BuildingPart& part : entry.parts) {
        auto look = New<LookNode>(LookNode::Places{entry.anchorPoint, {}, entry.isFlip});
        look->SetPosition(part.offset);
        look->Show(ItemsOf(part.occupied.image.empty() ? part.normal : part.occupied));
        node.AddChild(look);
    }
}

}  // namespace

void ShowBuildingPicture(Node& node, int64_t building) {
    const auto map = Maps().GetMapConfig(Maps().GetMapID());
    const BuildEntry* entry = map ? map->Building(building) : nullptr;
    if (!entry) return;
    ViewResLoader.LoadViewRes(node, MapSheets(Maps().GetMapID()), nullptr,
                              node.Tied([&node, map, entry] { AddParts(node, *entry); }));
}
