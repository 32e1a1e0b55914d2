#include "app/views/war/battle/gatelines.h"

#include <cmath>

#include "app/controls/app.h"
#include "engine/engine.h"
#include "record/battles.h"

using namespace engine;

namespace {
constexpr int64_t rows = 3;
}

GateLines::GateLines(Scope& view)
    : teamRootNode(view, "teamRootNode"), ndPosAtk(view, "ndPosAtk"), ndPosDef(view, "ndPosDef") {}

void GateLines::AddFigureAt(const NodePtr& node, Vec2 place) {
    node->isDragged = isDragged;
    node->SetPosition(place);
    // Lower teams are drawn in front.
    teamRootNode->AddChild(node, static_cast<int>(PositionOf(ndPosAtk[1]).y + 1 - place.y));
}

GateLines::NodePtr GateLines::Make(const PtrTo<record::warbattleteam>& battleTeam, Vec2 place) {
    const auto node = AppStatic->createViewAs<UIWarOutWardNode>("war.uiwaroutwardnode", 1, battleTeam);
    AddFigureAt(node, place);
    return node;
}

void GateLines::PlaceGarrison(int64_t cityId) {
    for (script::Table& info : GarrisonOf(cityId, static_cast<size_t>(ndPosDef.Count()))) {
        info.Set("dropkeyId", 1);  // marks the team with the reward for assassinating it
        defTeamList.push_back(AppStatic->createViewAs<UIWarOutWardNode>("war.uiwaroutwardnode", -1, info));
        AddFigureAt(defTeamList.back(), PositionOf(ndPosDef[static_cast<int>(defTeamList.size())]));
    }
}

Vec2 GateLines::PlaceOf(int64_t showPos) const {
    const auto column = static_cast<float>((showPos - 1) / rows);
    return {PositionOf(ndPosAtk[1]).x - column * ColumnWidth(),
            PositionOf(ndPosAtk[static_cast<int>((showPos - 1) % rows) + 1]).y};
}

UIWarOutWardNode* GateLines::AttackerAt(int64_t showPos) const {
    const auto found = teamViewMap.find(showPos);
    return found == teamViewMap.end() ? nullptr : found->second.get();
}

std::vector<UIWarOutWardNode*> GateLines::StoneThrowers() const {
    std::vector<UIWarOutWardNode*> free;
    for (const auto& [showPos, node] : teamViewMap)
        if (!node->assNode) free.push_back(node.get());
    return free;
}

void GateLines::RemoveAttacker(int64_t showPos, std::function<void()> ended) {
    if (const auto node = teamViewMap.extract(showPos))
        node.mapped()->doTeamDead(std::move(ended));
    else if (ended)
        ended();
}

void GateLines::Update(int64_t cityId, int64_t hidden) {
    std::map<int64_t, PtrTo<record::warbattleteam>> teams;
    for (const auto& team : AllRecords<record::warbattleteam>({.cityId = cityId, .isDefence = 0}))
        if (team->dataId() != hidden && team->showPos() > 0) teams[team->showPos()] = team;
    const float left = teamRootNode->ToLocal({}).x, right = left + TheEngine().VisibleSize().width;
    const float width = ColumnWidth(), edge = PositionOf(ndPosAtk[1]).x + width / 2;
    const int64_t first =
                      rows * std::max<int64_t>(0, static_cast<int64_t>(std::floor((edge - right) / width))) +
                      1,
                  last = rows * static_cast<int64_t>(std::ceil((edge - left) / width));
    for (int64_t showPos = first; showPos <= last; ++showPos) {
        const auto team = teams.find(showPos);
        const UIWarOutWardNode* shown = AttackerAt(showPos);
        if (shown && (team == teams.end() || team->second->dataId() != shown->BattleTeamId()))
            RemoveAttacker(showPos, nullptr);
        if (team != teams.end() && !AttackerAt(showPos)) {
            teamViewMap[showPos] = Make(team->second, PlaceOf(showPos));
            teamViewMap[showPos]->doTeamShow();
        }
    }
}

std::set<int64_t> GateLines::GateScreensInView(bool many) const {
    const Size screen = TheEngine().VisibleSize();
    const float middle = teamRootNode->ToLocal({screen.width / 2, 0}).x;
    const int64_t column =
        std::max<int64_t>(
            0, static_cast<int64_t>(std::floor((PositionOf(ndPosAtk[1]).x - middle) / ColumnWidth()))) +
        1;
    return many ? std::set{column, column + 1} : std::set{column};
}
