#include "app/views/war/warbattle/fieldteams.h"

#include <cmath>

#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "app/views/war/battle/appear.h"
#include "engine/action.h"
#include "record/battles.h"

using namespace engine;

namespace warbattle {
namespace {
constexpr double walkSeconds = 1.5, fadeSeconds = 0.75, comeSeconds = 0.5, goSeconds = 1;
// `behind`: distance that a new team walks, and the room that defenders leave behind the gate. A team that is
// farther than `passed` beyond its place jumps there instead of walking back.
constexpr float behind = 100, passed = 50;
}  // namespace

UIWarBattleTeam* FieldTeams::Find(int64_t battleTeam) const {
    const auto found = battleTeamViews.find(battleTeam);
    return found == battleTeamViews.end() ? nullptr : found->second.get();
}

double FieldTeams::Move(const BattleStep& step) {
    Views left = battleTeamViews;
    double seconds = 0;
    for (size_t slot = 0; slot < step.atkQueue.size(); ++slot)
        for (bool defends : {false, true}) seconds = std::max(seconds, PlaceTeam(step, slot, defends, left));
    for (const auto& [id, team] : left) {
        if (Find(id) == team.get()) battleTeamViews.erase(id);
        team->Run(Sequence({FadeOut(goSeconds), RemoveSelf()}));
        seconds = std::max(seconds, goSeconds);
    }
    return seconds;
}

// While the first defending place is empty, the attackers stand close to the wall. Otherwise the next
// defenders leave room behind the gate.
Vec2 FieldTeams::PlaceOf(const BattleStep& step, size_t slot, bool defends) const {
    Vec2 place = PositionIn(*teamRoot, (defends ? ndPosDef : ndPosAtk)[static_cast<int>(slot) + 1]);
    if (step.durable == 0) return place;
    const bool isFrontEmpty = step.defQueue[0] == 0;
    if (!defends && isFrontEmpty) place.x += OffsetBetween(ndPosAtk[2], ndPosAtk[1]).x;
    if (defends && !isFrontEmpty && slot > 0) place.x += behind;
    return place;
}

double FieldTeams::PlaceTeam(const BattleStep& step, size_t slot, bool defends, Views& left) {
    const int64_t id = (defends ? step.defQueue : step.atkQueue)[slot];
    const auto record = id > 0 ? GetRecord<record::warbattleteam>(id) : nullptr;
    if (!record) return 0;
    const Vec2 target = PlaceOf(step, slot, defends);
    const auto known = left.find(id);
    if (known == left.end() || !known->second->HasFigures())
        return WalkIn(record, step.durable > 0, target, defends);
    UIWarBattleTeam& team = *known->second;
    left.erase(known);
    const float way = target.x - team.Position().x;
    if (way == 0) return walkSeconds;
    const bool comesOut = defends && slot == 0 && step.durable != 0;
    if (comesOut || (defends ? way : -way) > passed) {
        TeleportTeam(team, target);
    } else {
        team.setAnima("walk");
        team.Run(Sequence({MoveTo(walkSeconds, target), Call([&team] { team.setAnima("idle"); })}));
    }
    return walkSeconds;
}

void FieldTeams::TeleportTeam(UIWarBattleTeam& team, Vec2 target) {
    PlayAppearEffect(team.AppearEffectNode());
    team.Run(Sequence({FadeOut(fadeSeconds), Call([&team, target] {
                           team.SetPosition(target);
                           PlayAppearEffect(team.AppearEffectNode());
                       }),
                       FadeIn(fadeSeconds)}));
}

double FieldTeams::WalkIn(const PtrTo<record::warbattleteam>& record, bool hasWall, Vec2 target,
                          bool defends) {
    const auto team =
        AppStatic->createViewAs<UIWarBattleTeam>("war.warbattle.uiwarbattleteam", record, hasWall);
    team->isDragged = isDragged;
    battleTeamViews[record->dataId()] = team;
    teamRoot->AddChild(team);
    team->setAnima("walk");
    team->SetPosition(target.x + (defends ? behind : -behind), target.y);
    team->SetOpacity(0);
    team->Run(Sequence({Wait(fadeSeconds), Parallel({MoveTo(comeSeconds, target), FadeIn(comeSeconds)}),
                        Call([team = team.get()] { team->setAnima("idle"); })}));
    return fadeSeconds + comeSeconds;
}

}  // namespace warbattle
