#include "app/views/war/battle/defencelines.h"

#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "base/clock.h"

using namespace engine;

namespace {
constexpr double moveSeconds = 1.5;
}  // namespace

DefenceLines::DefenceLines(Scope& view)
    : teamRoot(view, "teamRoot"), ndPosAtk(view, "ndPosAtk"), ndPosDef(view, "ndPosDef") {}

void DefenceLines::Clear() {
    teamRoot->RemoveAllChildren();
    for (Line& line : lines_) line = {};
    isPlaced_ = false;
}

void DefenceLines::Update(const CapitalDefence& defence) {
    if (isPlaced_)
        for (bool defends : {false, true}) AdvanceLine(defence, defends);
    for (const auto& [id, team] : defence.Teams())
        if (team->place > 0 && !lines_[team->defends].teams.contains(team->place)) Add(team);
    isPlaced_ = true;

    const bool fights = lines_[false].teams.contains(1) && lines_[true].teams.contains(1);
    for (const Line& line : lines_) {
        const auto first = line.teams.find(1);
        if (first == line.teams.end()) continue;
        first->second.figure->setDefaultAnima(fights ? "attack" : "idle");
        first->second.figure->pushTeamAction();
    }
}

void DefenceLines::Add(const CapitalDefence::TeamPtr& team) {
    const Members<Node>& places = team->defends ? ndPosDef : ndPosAtk;
    const auto figure = AppStatic->createViewAs<UIWarBattleTeamGuide>("war.uiwarbattleteamguide",
                                                                      team->defends ? -1 : 1, team->info);
    figure->isDragged = isDragged;
    teamRoot->AddChild(figure);
    lines_[team->defends].teams[team->place] = {figure, team};
    const int64_t place = isPlaced_ ? places.Count() : std::min<int64_t>(team->place, places.Count());
    figure->SetPosition(PositionIn(*teamRoot, places[static_cast<int>(place)]));
    if (isPlaced_) WalkTo(*figure, team->defends, team->place);
}

void DefenceLines::WalkTo(UIWarBattleTeamGuide& figure, bool defends, int64_t place) {
    const Members<Node>& places = defends ? ndPosDef : ndPosAtk;
    const std::map<int64_t, double>& free = lines_[defends].free;
    if (const auto left = free.find(place); left != free.end())
        figure.pushTeamAction([&figure, until = left->second] {
            const double wait = until - base::TheClock().MonotonicTime();
            wait > 0 ? figure.doTeamWait(wait) : figure.pushTeamAction();
        });
    const Vec2 target =
        PositionIn(*teamRoot, places[static_cast<int>(std::min<int64_t>(place, places.Count()))]);
    figure.pushTeamAction([&figure, target] { figure.doTeamMove(moveSeconds, target); });
}

void DefenceLines::AdvanceLine(const CapitalDefence& defence, bool defends) {
    Line &line = lines_[defends], &others = lines_[!defends];
    const bool hasOthers = others.teams.size() > 1;
    for (const auto& [place, placed] : std::map(line.teams)) {
        UIWarBattleTeamGuide* figure = placed.figure.get();
        const auto found = defence.Teams().find(placed.team->dataId);
        if (found == defence.Teams().end()) {
            line.teams.erase(place);
            line.free[place] = base::TheClock().MonotonicTime() + moveSeconds;
            figure->pushTeamAction([figure] { figure->doTeamDead(moveSeconds); });
            // The opposing team, which has beaten this one, walks off to the end of its own line.
            const auto winner = others.teams.find(place);
            if (placed.team->hasWithdrawn || winner == others.teams.end() || !hasOthers) continue;
            UIWarBattleTeamGuide* leaving = winner->second.figure.get();
            if (winner->second.team->place == 1)
                leaving->pushTeamAction([leaving] { leaving->doTeamBack(); });
        } else if (const int64_t next = found->second->place; next != place && !line.teams.contains(next)) {
            WalkTo(*figure, defends, next);
            const auto free = line.free.find(next);
            line.free[place] =
                free == line.free.end() ? base::TheClock().MonotonicTime() + moveSeconds : free->second;
            line.teams.erase(place);
            line.teams[next] = placed;
        }
    }
}
