#include "app/views/war/battle/battlelines.h"

#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "base/clock.h"
#include "record/battles.h"
#include "record/warmap.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {
constexpr double stepSeconds = 2, leaveSeconds = 1;
}  // namespace

BattleLines::BattleLines(Scope& view)
    : teamRoot(view, "teamRoot"), ndPosAtk(view, "ndPosAtk"), ndPosDef(view, "ndPosDef") {}

UIWarBattleTeam* BattleLines::Find(int64_t battleTeam) const {
    for (bool defends : {true, false})
        for (const auto& [place, team] : lines_[defends].teams)
            if (team->BattleTeamRecord()->dataId() == battleTeam) return team.get();
    return nullptr;
}

void BattleLines::Clear() {
    teamRoot->RemoveAllChildren();
    for (Line& line : lines_) line = {};
    placed_ = false;
}

void BattleLines::Update(const record::warcitybattle& battle, bool hasWall) {
    const bool walksIn = std::exchange(placed_, true);
    gone_.clear();
    if (walksIn) {
        AdvanceLine(false, battle.defenceAmt() > 0, hasWall);
        AdvanceLine(true, battle.attackAmt() > 0, hasWall);
    }
    for (const auto& record : AllRecords<record::warbattleteam>({.cityId = battle.cityId()}))
        if (record->battlePos() > 0 && !Find(record->dataId()) && !gone_.contains(record->dataId()))
            Add(record, walksIn);
    for (const Line& line : lines_) {
        const auto first = line.teams.find(1);
        if (first == line.teams.end()) continue;
        first->second->setDefaultAnima("attack");
        first->second->pushTeamAction();
    }
}

Vec2 BattleLines::PlaceOf(bool defends, int64_t place) const {
    const Members<Node>& places = defends ? ndPosDef : ndPosAtk;
    return PositionIn(*teamRoot, places[static_cast<int>(std::min<int64_t>(place, places.Count()))]);
}

void BattleLines::WaitForFreePlace(UIWarBattleTeam& team, Line& line, int64_t place) {
    const auto free = line.free.find(place);
    const double wait = free == line.free.end() ? 0 : free->second - base::TheClock().MonotonicTime();
    if (wait > 0) team.pushTeamAction([&team, wait] { team.doTeamWait(wait); });
}

void BattleLines::Add(const PtrTo<record::warbattleteam>& record, bool walksIn) {
    const bool defends = record->isDefence() != 0;
    const int64_t place = record->battlePos();
    Line& line = lines_[defends];
    if (line.teams.contains(place)) return;  // added by a later update, when the place is free
    const auto city = CampaignMapMgr::City(record->cityId());
    const bool wallStands = city && city->durable() > 0;
    const auto team = AppStatic->createViewAs<UIWarBattleTeam>("war.uiwarbattleteam", record, wallStands);
    team->isDragged = isDragged;
    teamRoot->AddChild(team);
    line.teams[place] = team;
    const Vec2 target = PlaceOf(defends, place);
    if (!walksIn) return team->SetPosition(target);
    const Members<Node>& places = defends ? ndPosDef : ndPosAtk;
    team->SetPosition(PlaceOf(defends, places.Count()));
    WaitForFreePlace(*team, line, place);
    team->pushTeamAction([team = team.get(), target] { team->doTeamMove(stepSeconds, target); });
}

void BattleLines::AdvanceLine(bool defends, bool isOpposed, bool hasWall) {
    Line& line = lines_[defends];
    for (const auto& [old, team] : std::exchange(line.teams, {})) {
        UIWarBattleTeam* moved = team.get();
        const auto record = GetRecord<record::warbattleteam>(team->BattleTeamRecord()->dataId());
        const int64_t place = record ? record->battlePos() : 0;
        if (!record) {
            line.free[old] = base::TheClock().MonotonicTime() + leaveSeconds;
            moved->pushTeamAction([moved] { moved->doTeamDead(leaveSeconds); });
        } else if (place == 0 || place > old) {
            gone_.insert(record->dataId());
            const bool strikes = hasWall && !defends && !isOpposed && hitsWall && hitsWall();
            line.free[old] = base::TheClock().MonotonicTime() + (strikes ? stepSeconds : leaveSeconds);
            if (strikes) moved->pushTeamAction([moved] { moved->doTeamCar(); });
            moved->pushTeamAction([moved] { moved->doTeamBack(); });
        } else if (place == old || line.teams.contains(place)) {
            line.teams[old] = team;  // if its new place is still taken, a later update moves the team
        } else {
            line.teams[place] = team;
            WaitForFreePlace(*moved, line, place);
            const auto free = line.free.find(place);
            line.free[old] =
                free == line.free.end() ? base::TheClock().MonotonicTime() + stepSeconds : free->second;
            const Vec2 target = PlaceOf(defends, place);
            const bool passesWall = defends && hasWall && old == 2 && place == 1;
            moved->pushTeamAction([=] {
                passesWall ? moved->doTeamTrans(stepSeconds, target) : moved->doTeamMove(stepSeconds, target);
            });
        }
    }
}
