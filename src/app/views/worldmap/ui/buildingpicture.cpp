#include "app/views/worldmap/ui/buildingpicture.h"

#include "app/controls/listening.h"
#include "app/views/worldmap/obstacle/looknode.h"
#include "engine/image.h"
#include "packages/mvc/viewresource.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/world/mapmanager.h"

using namespace engine;

std::vector<std::string> MapSheets(int64_t land) {
    return {"spritesheets/places.spritesheet",  // shared by all maps
            "spritesheets/map" + Maps().GetMapResSheet(land) + ".spritesheet"};
}

std::string LandPicture(int64_t land) {
    return "exploremap/" + std::to_string(LogicGlobalDef.List("Exploremap_bgResId").Int(land, 1));
}

namespace {

// Centers the building's pictures on the node. Animations and effects keep their places among the pictures.
void AddParts(Node& node, const BuildEntry& entry) {
    const NodePtr building = New<Node>();
    building->SetCascadeOpacity(true);
    std::optional<Rect> pictures;
    for (const BuildingPart& part : entry.parts) {
        auto look = New<LookNode>(LookNode::Places{entry.anchorPoint, {}, entry.isFlip});
        look->SetPosition(part.offset);
        look->Show(ItemsOf(part.occupied.image.empty() ? part.normal : part.occupied));
        for (const NodePtr& child : look->Children()) {
            if (!dynamic_cast<const Image*>(child.get())) continue;
            Rect box = child->Box();
            box.x += part.offset.x, box.y += part.offset.y;
            pictures = pictures ? pictures->Union(box) : box;
        }
        building->AddChild(look);
    }
    if (pictures)
        building->SetPosition(-pictures->x - pictures->width / 2, -pictures->y - pictures->height / 2);
    node.AddChild(building);
}

}  // namespace

void ShowBuildingPicture(Node& node, int64_t building) {
    const auto map = Maps().GetMapConfig(Maps().GetMapID());
    const BuildEntry* entry = map ? map->Building(building) : nullptr;
    if (!entry) return;
    ViewResLoader.LoadViewRes(node, MapSheets(Maps().GetMapID()), nullptr,
                              node.WeakCallback([&node, map, entry] { AddParts(node, *entry); }));
}
