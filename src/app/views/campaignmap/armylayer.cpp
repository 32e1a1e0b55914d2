#include "app/views/campaignmap/armylayer.h"

#include "app/controls/app.h"
#include "app/controls/listening.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/uimywararmy.h"
#include "app/views/campaignmap/uiwararmy.h"
#include "record/warmap.h"
#include "rules/clock/synctimer.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

ArmyLayer::ArmyLayer(CampaignMap& map, NodePtr sideBar) : map_(map), sideBar_(std::move(sideBar)) {
    ListenPlayerDataChange(map, {"wararmy", "warpathbreakarmy", "warguidearmy"}, [this] { isDue_ = true; });
}

bool ArmyLayer::IsNearVisibleArea(Vec2 place) const {
    constexpr float margin = WarMapConfig::areaSize;
    const Rect& shown = map_.VisibleArea();
    return Rect{shown.x - margin, shown.y - margin, shown.width + 2 * margin, shown.height + 2 * margin}
        .Contains(place);
}

void ArmyLayer::UpdateScale(float cameraScale) {
    for (const auto& [key, marker] : markers_) marker->UpdateScale(cameraScale);
    for (const auto& [army, figure] : standing_) figure->UpdateScale(cameraScale);
}

void ArmyLayer::AddLabelOwners(std::vector<LabelOwner*>& places) const {
    for (const auto& [key, marker] : markers_) places.push_back(marker.get());
}

void ArmyLayer::OnViewMoved() {
    isDue_ = true;
    ShowIdle(idle_);
}

// ---- marching armies

void ArmyLayer::Refresh() {
    BeginUpdate();
    ContinueUpdate(std::numeric_limits<int>::max());
}

void ArmyLayer::ProcessQueue(int pieces) {
    if (!update_ && std::exchange(isDue_, false)) BeginUpdate();
    ContinueUpdate(pieces);
}

void ArmyLayer::BeginUpdate() {
    update_ = Update{};
    std::set<int64_t> known;
    for (const char* tag : {"wararmy", "warguidearmy"})
        for (const auto& army : AsKind<record::wararmy>(AllRecords(tag)))
            if (known.insert(army->dataId()).second && army->pathKey()) update_->waiting.push_back(army);
}

void ArmyLayer::ContinueUpdate(int pieces) {
    if (!update_) return;
    for (; !update_->waiting.empty() && pieces > 0; --pieces) {
        const auto army = update_->waiting.back();
        update_->waiting.pop_back();
        AddToMarker(army);
    }
    if (!update_->waiting.empty()) return;
    if (!std::exchange(update_->isPlaced, true)) update_->former = std::exchange(armies_, update_->placed);
    for (; !update_->former.empty() && pieces > 0; --pieces) {
        const auto [army, marker] = *update_->former.begin();
        update_->former.erase(update_->former.begin());
        if (!armies_.contains(army)) RemoveFromMarker(marker, army);
    }
    if (update_->former.empty()) update_.reset();
}

void ArmyLayer::AddToMarker(const PtrTo<record::wararmy>& army) {
    const auto [from, to] = GetPathCity(army->pathKey());
    const WarMapConfig::City *start = War().GetCityConfig(from), *end = War().GetCityConfig(to);
    if (!start || !end) return;
    const int64_t arrival = army->moveEndTime();
    const double seconds = LogicGlobalDef.Number("War_ArmyMoveTime");
    const double done = std::clamp(1 - (static_cast<double>(arrival) - SyncTimer.Now()) / seconds, 0., 1.);
    if (!IsNearVisibleArea(start->pos + (end->pos - start->pos) * static_cast<float>(done))) return;

    // Armies that arrive within the same two seconds share a marker.
    constexpr int64_t evenSecond = 0x7ffffffe;
    const std::string key = std::to_string(arrival & evenSecond) + "_" + std::to_string(army->pathKey());
    Marker shown;
    if (const auto known = markers_.find(key); known != markers_.end()) {
        shown = known->second;
    } else {
        shown =
            AppStatic->createViewAs<UIWarArmy>("campaignmap.uiwararmy", sideBar_, map_.nodeLine, map_.Self());
        shown->unionKey = key;
        map_.nodeArmy->AddChild(shown);
        shown->UpdateScale(map_.Camera().Current().scale);
        markers_[key] = shown;
    }
    shown->pushArmy(
        {.data = {army}, .moveEndTime = arrival, .moveTime = seconds, .from = start->pos, .to = end->pos});
    if (const auto former = armies_.find(army->dataId()); former != armies_.end() && former->second != shown)
        RemoveFromMarker(former->second, army->dataId());
    armies_[army->dataId()] = update_->placed[army->dataId()] = shown;
}

void ArmyLayer::RemoveFromMarker(const Marker& marker, int64_t army) {
    if (marker->popArmy(army) > 0 || !marker->Parent()) return;
    markers_.erase(marker->unionKey);
    marker->RemoveFromParent();
}

// ---- the player's standing armies

void ArmyLayer::ShowIdle(PtrsTo<record::wararmy> armies) {
    idle_ = std::move(armies);
    auto former = std::exchange(standing_, {});
    for (const auto& army : idle_) {
        const WarMapConfig::City* city = War().GetCityConfig(army->cityId());
        if (!city || !IsNearVisibleArea(city->pos)) continue;
        std::shared_ptr<UIMyWarArmy>& figure = standing_[army->dataId()];
        if (auto known = former.extract(army->dataId())) {
            figure = known.mapped();
        } else {
            figure = AppStatic->createViewAs<UIMyWarArmy>("campaignmap.uimywararmy");
            map_.nodeArmy->AddChild(figure);
        }
        figure->onUpdate(*army, city->pos);
        figure->UpdateScale(map_.Camera().Current().scale);
    }
    for (const auto& [army, figure] : former) figure->RemoveFromParent();
}

void ArmyLayer::Select(int64_t id, int64_t team) {
    auto army = GetRecord<record::wararmy>(id);
    if (!army && team) army = OneRecord<record::wararmy>({.teamId = team});
    if (!army) return;
    if (const auto found = armies_.find(id); found != armies_.end()) {
        const Marker marker = found->second;
        if (UIWarArmy::GetCurrentShowArmyId() == id)
            marker->doClose();
        else
            marker->ShowArmy(army);
    } else if (const WarMapConfig::City* city = War().GetCityConfig(army->cityId())) {
        map_.MoveCamera(city->pos);
    }
}
