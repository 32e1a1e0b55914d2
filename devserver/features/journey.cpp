#include "devserver/features/journey.h"
#include "config/lands.h"
#include "config/tasks.h"
#include "devserver/server.h"

#include "devserver/economy.h"
#include "message/lands.h"
#include "native/tags/tasks.h"
#include "record/guide.h"
#include "record/world.h"
#include "rules/tables/config.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/discovery.h"
#include "rules/world/mapmanager.h"
#include "rules/world/treasurebits.h"

namespace dev {

namespace {
constexpr int64_t mapUnit = 1000000;
enum TempDataKind : int64_t { Story = 6, Discovery = 7 };  // kinds of "lsTempData"
}  // namespace

void RevealPlace(Lord& lord, int64_t place) {
    if (place && !lord.FindOne<record::building>({.tmplId = place}))
        lord.Add<record::building>({.tmplId = place});
}

void RevealNextPlace(Lord& lord, int64_t taken, bool afterFight) {
    if (afterFight)
        lord.Add<record::lsTempData>({.type = Discovery, .param = taken});
    else
        RevealPlace(lord, discovery::After(taken / mapUnit, taken));
}

void DeleteStory(Lord& lord, int64_t place) {
    lord.DeleteAll<record::lsTempData>({.type = Story, .param = place});
}

static int64_t TransferCircle(int64_t land) { return Maps().getTransferMap(land).buildId(); }

// Opens a land for the lord, who holds its transfer circle from the beginning. The rulers of the land
// wait to tell their stories.
bool OpenLand(Lord& lord, int64_t land) {
    const int64_t circle = TransferCircle(land);
    if (!circle || lord.FindOne<record::mapOpen>({.mapId = land})) return circle;
    lord.Add<record::mapOpen>({.mapId = land});
    FindOrAdd<record::building>(lord, {.tmplId = circle}).Set({.status = BUILDING_STATUS::OCCUPIED});
    for (const config::reach& place : ConfigList<config::reach>(land).Rows())
        if (const int64_t id = place.buildId(); Config<config::landplace>(id).arrivalCondition() == id)
            lord.Add<record::lsTempData>({.type = Story, .param = id});
    RevealNextPlace(lord, circle, true);
    return true;
}

void MarkStoryTold(Lord& lord, int64_t story) {
    for (auto* place : lord.All<record::building>()) {
        const auto building = Config<config::landplace>(place->tmplId());
        if (building && building.buildingtype() == "plot" && building.param() == story)
            place->Set({.status = place->status() | BUILDING_STATUS::OPENED});
    }
}

namespace {

// The place to which a running task leads, if the player doesn't know it yet; otherwise 0.
int64_t UnknownTaskPlace(RealmView& world, int64_t land) {
    for (const auto* task : world.All<record::task>())
        for (const config::liststep& step : Config<config::task>(task->tmplId()).goto_().Rows()) {
            const std::string function = step.funcName();
            if (function != "gotoBuilding" && function != "LeadTo") continue;
            const int64_t place = discovery::FirstPlaceToTake(land, step.param().Int(1));
            if (place && !world.FindOne<record::building>({.tmplId = place})) return place;
        }
    return 0;
}

// Reveals only one place at a time, since the client flies to one place per message.
void RevealPendingPlace(Lord& lord) {
    const auto& map = lord.FindOrThrow<record::map>();
    // The player has already left the lands, so nothing would be shown.
    if (map.inCity() || lord.Watches("map")) return;
    const int64_t land = map.mapId();
    if (const int64_t asked = UnknownTaskPlace(lord, land)) return RevealPlace(lord, asked);
    for (auto* row : lord.All<record::lsTempData>({.type = Discovery}))
        if (const int64_t taken = row->param(); taken / mapUnit == land) {
            lord.Delete(*row);
            return RevealPlace(lord, discovery::After(land, taken));
        }
}

const OnRequest enter{[](Lord& lord, const request::Map_InCity& request) {
    constexpr double untilTheMapShows = 1;  // seconds; must end before the guide's hand points at anything
    lord.FindOrThrow<record::map>().Set({.inCity = request.inCity});
    if (!request.inCity) lord.RunAfter(untilTheMapShows, [&lord] { RevealPendingPlace(lord); });
}};

// After a task's reward was claimed, reveals the place to which the next task leads.
const AfterEachRequest claimed([](Lord& lord, int tag) {
    constexpr double untilRewardsFlew = 2;
    if (tag == MSG_TAG::Task_Complete || tag == MSG_TAG::Task_CompleteAll)
        lord.RunAfter(untilRewardsFlew, [&lord] { RevealPendingPlace(lord); });
});

const OnRequest walk{[](Lord& lord, const request::Map_PosMove& request) {
    auto& map = lord.FindOrThrow<record::map>();
    if (request.mapId != map.mapId()) return;  // the player has travelled on since
    map.Set({.posX = request.x, .posY = request.y});
    RevealPlace(lord, discovery::NearestPlaceInSight(
                          request.mapId, {static_cast<float>(request.x), static_cast<float>(request.y)}));
}};

// ---- travel between lands

void PlaceAtCircle(Lord& lord, int64_t circle) {
    const BuildEntry* entry = Maps().GetMapConfig(circle / mapUnit)->Building(circle);
    Require(entry != nullptr, "没有这个建筑");
    auto& place = lord.FindOrThrow<record::map>();
    place.Set({.mapId = circle / mapUnit,
               .posX = static_cast<int64_t>(entry->position.x + entry->moveTarget.x),
               .posY = static_cast<int64_t>(entry->position.y + entry->moveTarget.y)});
}

const OnRequest transfer{[](Lord& lord, const request::Building_Transfer& request) {
    const auto building = Config<config::landplace>(request.buildId);
    const bool isPortal = building && building.buildingtype() == "portal";
    const auto* known = lord.FindOne<record::building>({.tmplId = request.buildId});
    Require(known && (isPortal || known->status() & BUILDING_STATUS::OCCUPIED), "尚未激活这个传送点");
    int64_t circle = request.buildId;
    if (isPortal) {
        const int64_t land = building.param();
        Require(OpenLand(lord, land), "没有这个建筑");
        circle = TransferCircle(land);
    }
    PlaceAtCircle(lord, circle);
}};

// Moves the lord to the first land if theirs no longer exists, so that the player can always log in.
const OnLogin known{[](Lord& lord) {
    const auto* map = lord.FindOne<record::map>();
    if (map && !Maps().getTransferMap(map->mapId())) PlaceAtCircle(lord, TransferCircle(1));
}};

// ---- boxes

const OnRequest treasure{[](Lord& lord, const request::Map_CollectTreasureBox& request) {
    enum Style { Choose = 1, Buy = 2 };
    const TreasureBoxId box(request.tmplId);
    const auto row = Config<config::chest>(request.tmplId);
    auto& map = lord.FindOrThrow<record::mapOpen>({.mapId = box.MapId()});
    Require(row && !(map.Int(box.Field()) & box.Mask()), "宝箱已经打开");
    map.Set(box.Field(), map.Int(box.Field()) | box.Mask());
    DropList drops;
    for (int i = 1; row.Int("droptype" + std::to_string(i)) > 0; ++i) {
        const std::string number = std::to_string(i);
        drops.emplace_back(row.Int("droptype" + number), row.Int("dropparam" + number),
                           row.Number("dropamount" + number));
    }
    if (row.style() == Choose && drops.size() > 1) {
        Require(request.choice >= 1 && request.choice <= std::ssize(drops), "请选择一件宝物");
        drops = {drops[static_cast<size_t>(request.choice - 1)]};
    }
    if (row.style() == Buy && row.costType() > 0)
        Pay(lord, {{DROP_TYPE::Currency, row.costType(), row.costValue()}});
    Give(lord, drops);
}};

const OnRequest takeDiscovery{[](Lord& lord, const request::Map_TakeDiscoveryBonus& request) {
    const int64_t land = request.mapId, chest = request.chest;
    auto& opened = lord.FindOrThrow<record::mapOpen>({.mapId = land});
    const int64_t taken = opened.bonus();
    const auto places = ConfigList<config::explored>(land);
    const bool isLast = chest == -1;
    Require(taken != -1, "已经领取");
    if (isLast) {
        Require(taken == (int64_t{1} << places.Length()) - 1, "有小宝箱还未领取");
    } else {
        Require(chest > 0 && chest <= places.Length() && !(taken >> (chest - 1) & 1), "已经领取");
        Require(Buildings().IsBuildingOccupied(places.Sub(chest).buildId()), "没有占领这个建筑");
    }
    Give(lord,
         ReadDrops(isLast ? Config<config::exploredall>(land).dropList() : places.Sub(chest).dropList()));
    opened.Set({.bonus = isLast ? -1 : taken | int64_t{1} << (chest - 1)});
}};

}  // namespace
}  // namespace dev
