#include "app/models/worldmap/mapmanager.h"

#include "app/controls/common/reports.h"
#include "app/controls/component/listening.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/support/findrow.h"
#include "app/models/support/screens.h"
#include "app/models/worldmap/buildingmanager.h"
#include "base/files.h"
#include "base/log.h"
#include "packages/mvc/viewclass.h"
#include "script/json.h"

namespace {
const ManagerClass<MapManager> manager{"worldmap.mapmanager"};
constexpr const char *mapScene = "worldmap.mapscene", *celebration = "worldmap.ui.uioccupybuilding";
}  // namespace

void MapManager::init() {
    ReadTables();
    ListenPlayerDataChange({"building"}, [this](const std::string&, const Change&) { Scan(); });
    Scan();
    ListenPlayerDataChange({"map"}, [this](const std::string&, const Change&) {
        if (GetMapID() != blinkMap_) blinks_.clear();
    });
    ListenPlayerDataChange({"playerReset"}, [this](const std::string&, const Change&) {
        blinks_.clear();
        occupied_.reset();
        newlyOccupied_.clear();
        opened_.clear();
        Scan();
    });
    Combats().mapConfig = [this] { return GetMapConfig(GetMapID())->source; };
    Combats().pushBlinkPosition = [this](std::optional<base::Vec2> point, std::function<void()> then) {
        PushBlinkPosition(point, std::move(then));
    };
}

void MapManager::ReadTables() {
    for (const script::Entry& entry : ReadNeededConfig("worldmap/explorepoint").Entries())
        explorePoints_[entry.value.AsTable().Int("buildId")] = entry.value.AsTable();
    for (const script::Entry& entry : ReadNeededConfig("worldmap/explorebox").Entries()) {
        const script::Table box = entry.value.AsTable();
        for (const script::Entry& monster : box.Sub("monster").Entries())
            exploreBoxes_[monster.value.AsTable().Int("buildId")] = monster.value.AsTable();
        exploreBoxes_[box.Int("buildId")] = box;
    }
    transfers_ = ReadNeededConfig("worldmap/transfer");
    for (const script::Entry& entry : transfers_.Entries())
        maps_[entry.value.AsTable().Int("mapId")] = entry.value.AsTable();
}

script::Table MapManager::Find(const ById& rows, int64_t id) {
    const auto found = rows.find(id);
    return found == rows.end() ? script::Table() : found->second;
}

int64_t MapManager::GetMapID() const {
    const RecordPtr map = OneRecord("map");
    return map ? map->Int("mapId") : 1;
}

std::optional<base::Vec2> MapManager::GetPlayerPos() const {
    const RecordPtr map = OneRecord("map");
    if (!map) return {};
    return base::Vec2{static_cast<float>(map->Number("posX")), static_cast<float>(map->Number("posY"))};
}

std::shared_ptr<const WorldMapConfig> MapManager::GetMapConfig(int64_t mapId) {
    auto& config = configs_[mapId];
    if (!config) config = WorldMapConfig::Read(mapId);
    return config;
}

std::string MapManager::GetMapResSheet(int64_t mapId) {
    const std::string file = "worldmap/ressheet.json", id = std::to_string(mapId);
    if (!sheets_) sheets_ = script::ReadJson(base::TheFiles().Read(file).value_or("{}"), file).AsTable();
    return sheets_.Text(id, id);
}

script::Table MapManager::getTransferMap(int64_t mapId) const { return Find(maps_, mapId); }

std::optional<MapManager::Discovery> MapManager::GetDiscoveryInfo(int64_t mapId) {
    const script::Table table = explored_.Get(mapId);
    if (!table) return {};
    Discovery discovery{table, {}, table.Length()};
    for (int i = 1; i <= discovery.count; ++i)
        if (const script::Table entry = table.Sub(i); Buildings().IsBuildingOccupied(entry.Int("buildId")))
            discovery.held.push_back(entry);
    return discovery;
}

script::Table MapManager::GetMapExploreBuilding(int64_t mapId, int64_t building) {
    return FindRow(explored_.Get(mapId), "buildId", building);
}

std::string MapManager::TreasureDesc(int64_t style) {
    static ConfigTable texts("worldmap/treasuredesc");
    return texts->Text(style);
}

void MapManager::PushBlinkPosition(std::optional<base::Vec2> point, std::function<void()> callback) {
    blinkMap_ = GetMapID();
    blinks_.push_back({point, std::move(callback)});
}

std::optional<MapManager::Blink> MapManager::PopBlinkPosition() {
    if (blinks_.empty()) return {};
    Blink blink = std::move(blinks_.front());
    blinks_.pop_front();
    return blink;
}

// ---- buildings that were taken or opened

void MapManager::Scan() {
    const bool isFirst = !occupied_;
    if (isFirst) occupied_.emplace();
    bool isNew = false;
    for (const RecordPtr& record : AllRecords("building")) {
        const int64_t id = record->Int("tmplId"), status = record->Int("status");
        if (!status || !Buildings().GetBuildingTmpl(id)) continue;
        if (status & BUILDING_STATUS::OCCUPIED) {
            const bool wasKnown = !occupied_->insert(record->dataId()).second;
            if (!isFirst && !wasKnown && !Buildings().m_tHasOpenRes.contains(id)) {
                newlyOccupied_.push_back(record->dataId());
                isNew = true;
            }
        }
        if (status & BUILDING_STATUS::OPENED) opened_.try_emplace(id, !isFirst);
    }
    if (isNew && Hooks().triggerGuide) Hooks().triggerGuide();
}

bool MapManager::PopBuildingOpen(int64_t building) {
    const auto found = opened_.find(building);
    return found != opened_.end() && std::exchange(found->second, false);
}

script::Value MapManager::TriggerOccupyBuilding() {
    if (!IsShown(mapScene)) return {};
    while (!newlyOccupied_.empty()) {
        const int64_t head = newlyOccupied_.front();
        const RecordPtr record = GetRecord("building", head);
        const bool isField =
            record && Buildings().GetBuildingTmpl(record->Int("tmplId")).Text("buildingtype") == "respoint";
        if (isField) {
            constexpr int overAll = 100;
            return Screens().addToScene(celebration, {head}, overAll);
        }
        if (!TriggerOccupyBuildingComplete(head)) return {};
    }
    return {};
}

// What the player goes on into once it is his.
bool MapManager::IsEntered(const script::Table& tmpl) const {
    const std::string type = tmpl.Text("buildingtype");
    if (type == "outpost") return Buildings().GetOutpostTmpl(tmpl.Int("param")).Sub("cost").Length() > 0;
    return type == "bootcamp" || type == "respoint" || type == "attrschool" || type == "brush";
}

bool MapManager::TriggerOccupyBuildingComplete(int64_t dataId) {
    if (newlyOccupied_.empty() || newlyOccupied_.front() != dataId) return false;
    if (!IsShown(mapScene)) {
        printInfo("can't find map scene");
        return false;
    }
    newlyOccupied_.pop_front();
    const RecordPtr record = GetRecord("building", dataId);
    const script::Table tmpl = record ? Buildings().GetBuildingTmpl(record->Int("tmplId")) : script::Table();
    if (tmpl && IsEntered(tmpl) && enterBuilding) enterBuilding(tmpl.Int("id"));
    return true;
}

const script::Methods* MapManager::ScriptMethods() const {
    static const script::Methods methods{
        {"GetMapID", script::Method<&MapManager::GetMapID>},
        {"getTransferMap", script::Method<&MapManager::getTransferMap>},
        {"GetMapExploreBuilding", script::Method<&MapManager::GetMapExploreBuilding>},
        {"TriggerOccupyBuilding", script::Method<&MapManager::TriggerOccupyBuilding>},
        {"TriggerOccupyBuildingComplete", script::Method<&MapManager::TriggerOccupyBuildingComplete>}};
    return &methods;
}
