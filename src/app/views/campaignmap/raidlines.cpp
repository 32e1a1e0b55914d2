#include "app/views/campaignmap/raidlines.h"

#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/citynodes.h"
#include "app/views/campaignmap/uimarchnode.h"
#include "app/views/campaignmap/warlines.h"
#include "base/log.h"
#include "record/city.h"
#include "rules/clock/servertime.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

constexpr Color colors[] = {{}, {0, 0, 255}, {0, 255, 0}, {255, 113, 113}, {0, 0, 0}};  // by Kind

int64_t FindRaidSite(int64_t type, int64_t player) {
    const auto target = OneRecord<record::raidtarget>({.targetPlayerType = type, .targetPlayerId = player});
    return target ? target->targetPlayerSite() : 0;
}

}  // namespace

RaidLines::RaidLines(CampaignMap& map) : map_(map) { onUpdateRaid(); }

void RaidLines::onUpdateRaid() {
    const KeepCurrent kept(map_, [this] { onUpdateRaid(); });
    if (!War().Joiner()) return;
    for (const auto& [key, road] : roads_) road->outbound.marches.clear(), road->inbound.marches.clear();
    const int64_t castle = ownCastleSiteBase + War().GetPlayerHomeCityIdNew(), player = PlayerId(),
                  seconds = LogicGlobalDef.Int("Raid_DispatchTime");
    for (const auto& army : AllRecords<record::raidarmy>()) {
        const int64_t end = army->endTime();
        if (!IsInFuture(end)) continue;
        const auto isPlayer = [&](const char* type, const char* id) {
            return army->Int(type) == 0 && army->Int(id) == player;
        };
        const March march{end - seconds, end};
        if (isPlayer("raidPlayerType", "raidPlayerId")) {
            const int64_t site = FindRaidSite(army->targetPlayerType(), army->targetPlayerId());
            if (Road* road = site ? FindOrAddRoad(castle, site) : nullptr)
                road->outbound.marches[army->dataId()] = march;
        } else if (isPlayer("targetPlayerType", "targetPlayerId")) {
            const int64_t site = FindRaidSite(army->raidPlayerType(), army->raidPlayerId());
            if (Road* road = site ? FindOrAddRoad(castle, site) : nullptr)
                road->inbound.marches[army->dataId()] = march;
        }
    }
    for (const auto& [key, road] : roads_) {
        Update(*road, road->outbound);
        Update(*road, road->inbound);
        Arrange(*road);
    }
}

RaidLines::Road* RaidLines::FindOrAddRoad(int64_t from, int64_t to) {
    std::shared_ptr<Road>& road = roads_[{from, to}];
    if (road) return road.get();
    const WarMapConfig::City *start = map_.Config().Find(from), *end = map_.Config().Find(to);
    if (!start || !end) {
        printMismatch("the war map has no place %d, which a raid needs", start ? to : from);
        roads_.erase({from, to});
        return nullptr;
    }
    road = std::make_shared<Road>(Road{.lines = New<Node>(),
                                       .figures = New<Node>(),
                                       .length = start->pos.Distance(end->pos),
                                       .leadsRight = end->pos.x >= start->pos.x,
                                       .outbound = {},
                                       .inbound = {}});
    road->inbound.kind = ENEMY;
    for (const auto& [holder, layer] :
         {std::pair{road->lines, map_.nodeLine}, std::pair{road->figures, map_.nodeArmy}}) {
        holder->SetPosition((start->pos + end->pos) * 0.5f);
        holder->SetRotation(AngleOf(end->pos - start->pos));
        layer->AddChild(holder);
    }
    return road.get();
}

void RaidLines::Update(Road& road, Lane& lane) {
    if (lane.marches.empty()) {
        if (auto line = std::exchange(lane.line, nullptr)) line->RemoveFromParent();
        return;
    }
    if (!lane.line) {
        lane.line = New<DottedLine>();
        lane.line->SetLength(road.length, colors[lane.kind]);
        road.lines->AddChild(lane.line);
    }
    for (const auto& [id, march] : lane.marches) {
        std::shared_ptr<UIMarchNode>& figure = lane.figures[id];
        if (figure) {
            figure->onUpdate(march.startTime, march.endTime);
            continue;
        }
        auto arrived = road.lines->WeakCallback([&road, &lane, id = id](CallArgs) {
            lane.figures.erase(id);
            lane.marches.erase(id);
            if (!lane.figures.empty()) return;
            if (auto line = std::exchange(lane.line, nullptr)) line->RemoveFromParent();
            Arrange(road);
        });
        const bool goes = &lane == &road.outbound;
        figure = AppStatic->createViewAs<UIMarchNode>("campaignmap.uimarchnode", road.length, goes,
                                                      goes != road.leadsRight, arrived);
        figure->onUpdate(march.startTime, march.endTime);
        figure->SetRotation(-road.figures->Rotation());
        road.figures->AddChild(figure);
    }
}

// Shows the lanes side by side while both directions are in use.
void RaidLines::Arrange(Road& road) {
    const float aside = road.outbound.line && road.inbound.line ? 20 : 0;
    for (const auto& [lane, y] : {std::pair{&road.outbound, aside}, std::pair{&road.inbound, -aside}}) {
        if (lane->line) lane->line->SetPosition(0, y);
        for (const auto& [id, figure] : lane->figures) figure->SetPosition(figure->Position().x, y);
    }
}
