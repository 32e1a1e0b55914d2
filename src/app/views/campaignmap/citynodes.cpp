#include "app/views/campaignmap/citynodes.h"

#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/models/campaignmap/warlayers.h"
#include "app/views/campaignmap/campaignmap.h"
#include "base/log.h"
#include "record/city.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

CityNodes::CityNodes(CampaignMap& map) : map_(map) {
    const WarMapConfig& config = map.Config();
    for (const auto& [id, city] : config.cities)
        AddPlace({.view = city.isWarCity ? WarNode::City : WarNode::Raid,
                  .id = id,
                  .pos = city.pos,
                  .city = &city});
    for (const auto& [key, barrier] : config.barriers)
        AddPlace({.view = WarNode::Barrier, .id = key, .pos = barrier.pos, .barrier = &barrier});
    for (const auto& [id, plot] : config.citySub) {
        if (plot.func == "farm")
            AddPlace({.view = WarNode::Farm, .id = id, .pos = plot.pos, .plot = &plot});
        else
            printInfo("can't find subCfg %d func %s", id, plot.func);
    }
    for (const auto& city : AllRecords<record::warcity>()) knownCities_.insert(city->cityId());
}

void CityNodes::AddPlace(const WarPlace& place) { entries_[NodeKey(place.view, place.id)].place = place; }

CityNodes::Entry* CityNodes::FindEntry(std::string_view view, int64_t id) {
    const auto found = entries_.find(NodeKey(view, id));
    return found == entries_.end() ? nullptr : &found->second;
}
const WarPlace* CityNodes::Find(std::string_view key) const {
    const auto found = entries_.find(key);
    return found == entries_.end() ? nullptr : &found->second.place;
}
UICampaignCity* CityNodes::FindShownNode(const WarPlace& place) const {
    return entries_.at(NodeKey(place.view, place.id)).node.get();
}
void CityNodes::WhenShown(const WarPlace& place, Ready ready) { ready_[&place] = std::move(ready); }
void CityNodes::RunReadyCallback(const WarPlace& place, UICampaignCity& node) {
    if (auto ready = ready_.extract(&place)) ready.mapped()(node);
}

script::Value CityNodes::AsTable() const {
    script::Table nodes = script::Table::New();
    for (const auto& [key, entry] : entries_)
        if (entry.node) nodes.Set(key, entry.node);
    return nodes;
}

// ---- nodes in the camera's view

void CityNodes::ShowArea(const WarMapConfig::Area& area, bool shown) {
    for (const WarMapConfig::City* city : area.cities)
        SetInView(city->isWarCity ? WarNode::City : WarNode::Raid, city->tmplid, shown);
    for (const WarMapConfig::Barrier* barrier : area.barriers)
        SetInView(WarNode::Barrier, barrier->tmplKey, shown);
    for (const WarMapConfig::Plot* plot : area.plots) SetInView(WarNode::Farm, plot->tmplid, shown);
}

void CityNodes::SetInView(const char* view, int64_t id, bool inView) {
    Entry* entry = FindEntry(view, id);
    if (!entry) return;
    entry->inView = inView;
    if (inView) return QueueRefresh(*entry);
    ready_.erase(&entry->place);
    if (std::exchange(entry->waits, false)) std::erase(queue_, entry);
    if (entry->node) Hide(*entry);
}

void CityNodes::QueueRefresh(Entry& entry) {
    if (!std::exchange(entry.waits, true)) queue_.push_back(&entry);
}
void CityNodes::Refresh(const char* view, int64_t id) {
    if (Entry* entry = FindEntry(view, id); entry && entry->inView) QueueRefresh(*entry);
}
void CityNodes::RefreshAll(const char* view) {
    for (auto& [key, entry] : entries_)
        if (entry.inView && entry.place.view == view) QueueRefresh(entry);
}

bool CityNodes::RefreshNearestNode(Vec2 centre) {
    if (queue_.empty()) return false;
    const auto distance = [centre](const Entry* entry) {
        return std::abs(entry->place.pos.x - centre.x) + std::abs(entry->place.pos.y - centre.y);
    };
    const auto nearest = std::min_element(queue_.begin(), queue_.end(), [&](const Entry* a, const Entry* b) {
        return distance(a) < distance(b);
    });
    Entry& entry = **nearest;
    queue_.erase(nearest);
    entry.waits = false;
    if (IsWarLayerShown(WarLayer::Cities)) Refresh(entry);
    return true;
}

bool CityNodes::HasData(const WarPlace& place) const {
    if (place.plot) return true;  // plots are shown even without a record
    if (place.barrier) return War().ClosedRoads().contains(place.id);
    return (place.city->isWarCity ? knownCities_ : raidSites_).contains(place.id);
}

void CityNodes::Refresh(Entry& entry) {
    if (!entry.inView || !HasData(entry.place)) {
        if (entry.node) Hide(entry);
    } else if (entry.node) {
        entry.node->onUpdate(entry.place);
    } else {
        Show(entry);
    }
}

std::shared_ptr<UICampaignCity> CityNodes::Create(const char* view) {
    return AppStatic->createViewAs<UICampaignCity>(view, map_.nodeCityUi, map_.Self(), map_.nodeBg,
                                                   map_.nodeTxt);
}

void CityNodes::Show(Entry& entry) {
    const WarPlace& place = entry.place;
    auto& free = free_[place.view];
    if (free.empty()) {
        entry.node = Create(place.view);
    } else {
        entry.node = std::move(free.front());
        free.pop_front();
    }
    const std::shared_ptr<UICampaignCity> node = entry.node;
    node->beforeSetVisible(true);
    map_.nodeUi->AddChild(node, static_cast<int>(-place.pos.y));
    node->SetPosition(place.pos);
    node->UpdateScale(map_.Camera().Current().scale);
    node->onUpdate(place);
    node->ShowLabels(LabelLevel::All);
    RunReadyCallback(place, *node);
}

void CityNodes::Hide(Entry& entry) {
    const std::shared_ptr<UICampaignCity> node = std::exchange(entry.node, nullptr);
    node->MarkUnused();
    node->beforeSetVisible(false);
    node->RemoveFromParent();
    free_[entry.place.view].push_back(node);
}

void CityNodes::UpdateScale(float cameraScale) {
    for (const auto& [key, entry] : entries_)
        if (entry.node) entry.node->UpdateScale(cameraScale);
}

void CityNodes::AddLabelOwners(std::vector<LabelOwner*>& places) const {
    for (const bool isLarge : {true, false})
        for (const auto& [key, entry] : entries_)
            if (entry.node && (entry.place.city && War().IsWarBigCity(entry.place.id)) == isLarge)
                places.push_back(entry.node.get());
}

// ---- records

void CityNodes::ListenToRecords() {
    ListenPlayerDataChange(map_, {"warcity"}, [this](const std::string&, const Change& change) {
        for (const auto& [id, city] : change.records)
            if (city) {  // a city keeps its appearance when its record is deleted
                knownCities_.insert(city->Int("cityId"));
                Refresh(WarNode::City, city->Int("cityId"));
            }
    });
    ListenPlayerDataChange(map_, {"warguide"},
                           [this] { Refresh(WarNode::City, War().GetPlayerHomeCityIdNew()); });
    ListenPlayerDataChange(map_, {"warjoiner", "guild"}, [this] { RefreshAll(WarNode::City); });
    ListenPlayerDataChange(map_, {"warpathbreak"}, [this] { RefreshAll(WarNode::Barrier); });
    ListenPlayerDataChange(map_, {"warPrivateBuild"}, [this] { RefreshAll(WarNode::Farm); });
    FindRaidSites();
}

void CityNodes::FindRaidSites() {
    const KeepCurrent kept(map_, [this] { FindRaidSites(); });
    raidSites_.clear();
    constexpr int secondHalfOfTruce = 3;
    if (War().GetRaidStatus() < secondHalfOfTruce) {
        for (const auto& target : AllRecords<record::raidtarget>())
            if (IsInFuture(target->endTime())) raidSites_.insert(target->targetPlayerSite());
        raidSites_.insert(ownCastleSiteBase + War().GetPlayerHomeCityIdNew());
    }
    RefreshAll(WarNode::Raid);
}
