#include "app/views/worldmap/obstacle/treasuresight.h"

#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "app/views/worldmap/obstacle/treasure.h"
#include "engine/engine.h"
#include "rules/world/treasurebits.h"

using namespace engine;

void TreasureSight::Update(double elapsed, const CameraViewPort& camera) {
    constexpr double interval = 0.1;
    constexpr int eachTime = 10;
    if (waiting_.empty() && camera.pos == seenFrom_ && !isOutdated_) return;
    if ((waited_ += elapsed) <= interval) return;
    waited_ = 0;
    if (waiting_.empty()) {
        seenFrom_ = camera.pos;
        isOutdated_ = false;
        for (const auto& [key, box] : ground_.scene.m_tMapConfig->treasure) waiting_.push_back(key);
    }
    for (int i = 0; i < eachTime && !waiting_.empty(); ++i, waiting_.pop_front())
        UpdateTreasure(waiting_.front(), camera);
}

void TreasureSight::UpdateTreasure(const std::string& key, const CameraViewPort& camera) {
    const WorldMapConfig& map = *ground_.scene.m_tMapConfig;
    const TreasureEntry& entry = map.treasure.at(key);
    const int64_t id = std::atoll(key.c_str());
    const Size reach = TheEngine().VisibleSize() * (1 / camera.scale);
    const Vec2 way = entry.position - camera.pos;
    const bool isSeen =
        std::abs(way.x) < reach.width && std::abs(way.y) < reach.height && TreasureBoxId(id).IsThere();
    const auto shown = ground_.m_tTreasure.find(key);
    if (isSeen && shown == ground_.m_tTreasure.end()) {
        auto box = New<Treasure>(ground_, id, entry);
        box->SetPosition(entry.position);
        ground_.AddChild(box, entry.order.At(map.height, entry.position.y + map.tileheight));
        ground_.m_tTreasure.emplace(key, box);
    } else if (!isSeen && shown != ground_.m_tTreasure.end()) {
        shown->second->RemoveFromParent();
        ground_.m_tTreasure.erase(shown);
    }
}
