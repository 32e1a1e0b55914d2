// Turns battle records into replays, and keeps fights that the server has sent to be watched.
#include <algorithm>

#include "app/controls/askserver.h"
#include "app/models/combat/combatlogs.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/screens.h"
#include "base/log.h"
#include "message/battles.h"
#include "message/fights.h"
#include "rules/records/changes.h"
#include "rules/social/mailexparam.h"
#include "rules/tables/serialize.h"

FieldPtr CombatManager::BuildFieldFromCamera(const script::Table& camera) {
    return NewField(Battles().ReadCamera(camera));
}

FieldPtr CombatManager::BuildReplay(const script::Table& camera) {
    FieldPtr replay;
    base::RunGuarded("replay", [&] {
        battle::FightSetup setup = Battles().ReadCamera(camera);
        setup.isCamera = true;
        replay = NewField(setup);
    });
    return replay && replay->CanBegin() ? replay : nullptr;
}

bool CombatManager::PlayCombatCamera(const script::Table& camera, ClosedCallback closed) {
    field = BuildReplay(camera);
    if (field)
        ShowFight(field, std::move(closed));
    else
        TellPlayer("无回放", false);
    return field != nullptr;
}

void CombatManager::OnWatchCombat(const push::War_PushWatchCombat& fight) {
    script::Table camera = ReadPieces(fight.record);
    if (!camera) return;
    camera.Set("startTime", fight.startTime);
    WatchedBattle& watched = (*watchCombatMap_)[fight.cityId];
    if (watched.battleId != fight.battleId) watched = {fight.battleId, {}};
    watched.cameras[{fight.attackerId, fight.defenderId}] = camera;
    DispatchPlayerDataChange("watchCombat");
}

script::Table CombatManager::PopWatchCombat(int64_t city, int64_t atkTeam, int64_t defTeam) {
    const auto watched = watchCombatMap_->find(city);
    if (watched == watchCombatMap_->end()) return {};
    const auto node = watched->second.cameras.extract({atkTeam, defTeam});
    return node ? node.mapped() : script::Table();
}

script::Table CombatManager::PopWatchCombat(int64_t city) {
    const auto watched = watchCombatMap_->find(city);
    if (watched == watchCombatMap_->end() || watched->second.cameras.empty()) return {};
    auto& cameras = watched->second.cameras;
    const auto first = std::ranges::min_element(
        cameras, {}, [](const auto& fight) { return fight.second.Number("startTime"); });
    return cameras.extract(first).mapped();
}

bool CombatManager::IsWatchCombatExist(int64_t city) const {
    const auto watched = watchCombatMap_->find(city);
    return watched != watchCombatMap_->end() && !watched->second.cameras.empty();
}

void CombatManager::CheckCombatLog(const script::Table& camera) {
    constexpr size_t piece = 2048;
    const std::string text = Serialize.serialize(camera);
    request::Combat_DebugCheckLog record{.pieces = {}};
    for (size_t at = 0; at < text.size(); at += piece) record.pieces.push_back(text.substr(at, piece));
    AskServer(record, [camera](const reply::Combat_DebugCheckLog& server) {
        battle::FightSetup setup = Battles().ReadCamera(camera);
        setup.gathersLog = true;
        const FieldPtr checked = Battles().NewField(setup);
        checked->PrepareCombat();
        checked->StartCombat(false);
        CheckCombatLogs(server.lines, checked->GetLog()->m_gatherInfo,
                        [](const std::string& line) { base::Print(line); });
    });
}
