#include "app/models/mapnews.h"

#include "app/controls/askserver.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/occupying.h"
#include "app/models/screens.h"
#include "base/log.h"
#include "config/lands.h"
#include "message/lands.h"
#include "record/world.h"
#include "rules/records/changes.h"
#include "rules/tables/config.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/mapmanager.h"

namespace {

constexpr const char *mapScene = "worldmap.mapscene", *celebration = "worldmap.ui.uioccupybuilding";

// Opened pieces of fog by area of a land, with one bit for each piece. Pieces that were opened here count as
// open before the server's record says so.
PerPlayer<std::map<int64_t, int64_t>> openedFog;

int64_t OpenedFogBits(int64_t area) {
    const auto opened = openedFog->find(area);
    const auto fog = OneRecord<record::mapfog>({.areaId = area});
    return (opened == openedFog->end() ? 0 : opened->second) | (fog ? fog->fogval() : 0);
}
int64_t FogBit(int piece) { return piece > 0 && piece < 53 ? int64_t{1} << (piece - 1) : 0; }
void OpenFog(int64_t area, int piece) {
    const int64_t opened = (*openedFog)[area] = OpenedFogBits(area) | FogBit(piece);
    TellServer(request::Map_ChangeFog{.areaId = area, .fogval = opened});
}

using script::Method;
using script::Table;

const ManagerPart<MapManager> mapManagerPart{
    [] { MapNews().Start(); },
    {{"TriggerOccupyBuilding", Method<&MapNewsList::TriggerOccupyBuilding>},
     {"TriggerOccupyBuildingComplete", Method<&MapNewsList::TriggerOccupyBuildingComplete>},
     {"PopBuildingOpen", Method<&MapNewsList::PopBuildingOpen>},
     {"PushBlinkPosition",
      Method<[](std::optional<float> x, std::optional<float> y, const Kept<void()>& then) {
          MapNews().PushBlinkPosition(x && y ? std::optional(base::Vec2{*x, *y}) : std::nullopt, then);
      }>},
     {"PopBlinkPosition", Method<[] {
          const auto blink = MapNews().PopBlinkPosition();
          if (!blink) return Table();
          Table told = Table::New({{"callback", script::ToScript(blink->callback).first}});
          if (blink->point) told.Set("x", blink->point->x), told.Set("y", blink->point->y);
          return told;
      }>},
     {"OpenFog", Method<&OpenFog>},
     {"IsFogOpen",
      Method<[](int64_t area, int piece) { return (OpenedFogBits(area) & FogBit(piece)) != 0; }>}}};

}  // namespace

MapNewsList& MapNewsList::Instance() {
    Maps();  // creates the map manager, which calls MapNewsList::Start()
    static auto* news = new MapNewsList;
    return *news;
}

void MapNewsList::Start() {
    ListenPlayerDataChange({"building", "playerReset"}, [this] { CheckBuildings(); });
    CheckBuildings();
    ListenPlayerDataChange({"map"}, [this] {
        if (Maps().GetMapID() != blinkMap_) blinks_->clear();
    });
    Combats().mapConfig = [] { return Maps().GetMapConfig(Maps().GetMapID())->source; };
    Combats().pushBlinkPosition = [this](std::optional<base::Vec2> point, Kept<void()> then) {
        PushBlinkPosition(point, std::move(then));
    };
}

void MapNewsList::PushBlinkPosition(std::optional<base::Vec2> point, Kept<void()> callback) {
    blinkMap_ = Maps().GetMapID();
    blinks_->push_back({point, std::move(callback)});
}

std::optional<MapNewsList::Blink> MapNewsList::PopBlinkPosition() {
    if (blinks_->empty()) return {};
    Blink blink = std::move(blinks_->front());
    blinks_->pop_front();
    return blink;
}

// ---- buildings that were taken or opened

void MapNewsList::CheckBuildings() {
    const bool tells = initialSync_->CheckIfOver();
    bool isNew = false;
    for (const auto& record : AllRecords<record::building>()) {
        const int64_t id = record->tmplId(), status = record->status();
        if (!status || !Config<config::landplace>(id)) continue;
        if (status & BUILDING_STATUS::OCCUPIED) {
            const bool wasKnown = !occupied_->insert(record->dataId()).second;
            if (tells && !wasKnown && !shownFields->contains(id)) {
                newlyOccupied_->push_back(record->dataId());
                isNew = true;
            }
        }
        if (status & BUILDING_STATUS::OPENED) opened_->try_emplace(id, tells);
    }
    if (isNew) Guides().Trigger();
}

bool MapNewsList::PopBuildingOpen(int64_t building) {
    const auto found = opened_->find(building);
    return found != opened_->end() && std::exchange(found->second, false);
}

script::Value MapNewsList::TriggerOccupyBuilding() {
    if (!IsShown(mapScene)) return {};
    while (!newlyOccupied_->empty()) {
        const int64_t head = newlyOccupied_->front();
        const auto record = GetRecord<record::building>(head);
        const config::landplace tmpl = record ? Buildings().GetBuildingTmpl(record->tmplId()) : nullptr;
        if (tmpl.buildingtype() == "respoint") {
            constexpr int overAll = 100;
            return Screens().addToScene(celebration, {head}, overAll);
        }
        if (!TriggerOccupyBuildingComplete(head)) return {};
    }
    return {};
}

// Whether the player enters a building of this template after taking it.
static bool OpensAfterCapture(const config::landplace& tmpl) {
    const std::string type = tmpl.buildingtype();
    if (type == "outpost") return Buildings().GetOutpostTmpl(tmpl.param()).cost().Length() > 0;
    return type == "bootcamp" || type == "respoint" || type == "attrschool" || type == "brush";
}

bool MapNewsList::TriggerOccupyBuildingComplete(int64_t dataId) {
    if (newlyOccupied_->empty() || newlyOccupied_->front() != dataId) return false;
    if (!IsShown(mapScene)) {
        printInfo("can't find map scene");
        return false;
    }
    newlyOccupied_->pop_front();
    const auto record = GetRecord<record::building>(dataId);
    const config::landplace tmpl = record ? Buildings().GetBuildingTmpl(record->tmplId()) : nullptr;
    if (tmpl && OpensAfterCapture(tmpl) && enterBuilding) enterBuilding(tmpl.id());
    return true;
}
