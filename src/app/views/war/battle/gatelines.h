// The teams before a gate: the attackers in columns of three, which continue to the left as far as the screen
// shows, and the first three teams of the garrison opposite.
#pragma once
#include <algorithm>
#include <map>
#include <set>

#include "app/controls/layoutlook.h"
#include "app/views/war/uiwaroutwardnode.h"
#include "record/names/battles.h"

class GateLines {
  public:
    using NodePtr = std::shared_ptr<UIWarOutWardNode>;
    explicit GateLines(Scope& view);
    void PlaceGarrison(int64_t cityId);
    void Update(int64_t cityId, int64_t hidden);  // `hidden`: a battle team that is shown elsewhere
    NodePtr Make(const PtrTo<record::warbattleteam>& battleTeam, engine::Vec2 place);
    std::function<bool()> isDragged;

    UIWarOutWardNode* AttackerAt(int64_t showPos) const;
    // Lets the team at this place disappear. `ended` runs at once if the place is empty.
    void RemoveAttacker(int64_t showPos, std::function<void()> ended);
    // The attackers that throw stones: those that no assassin has chosen.
    std::vector<UIWarOutWardNode*> StoneThrowers() const;
    UIWarOutWardNode* FirstDefender() const {
        return defTeamList.empty() ? nullptr : defTeamList.front().get();
    }

    float ColumnWidth() const { return std::max(50.f, OffsetBetween(ndPosAtk[4], ndPosAtk[1]).x); }
    engine::Vec2 PositionOf(const engine::Node& place) const { return PositionIn(*teamRootNode, place); }
    engine::Vec2 FirstDefenderPosition() const { return PositionOf(ndPosDef[1]); }
    // Returns the server's numbers for the parts of the line that are in view. `many` includes the next part.
    std::set<int64_t> GateScreensInView(bool many) const;

  private:
    void AddFigureAt(const NodePtr& node, engine::Vec2 place);
    engine::Vec2 PlaceOf(int64_t showPos) const;

    Member<engine::Node> teamRootNode;
    Members<engine::Node> ndPosAtk, ndPosDef;
    std::vector<NodePtr> defTeamList;
    std::map<int64_t, NodePtr> teamViewMap;  // by "showPos"
};
