// The teams before a gate: the attackers in columns of three that go on to the left as far as they are seen,
// the garrison's first three opposite.
#pragma once
#include <algorithm>
#include <map>
#include <set>

#include "app/controls/layoutlook.h"
#include "app/views/war/uiwaroutwardnode.h"

class GateLines {
  public:
    using NodePtr = std::shared_ptr<UIWarOutWardNode>;
    explicit GateLines(Scope& view);
    void PlaceGarrison(int64_t cityId);
    void Update(int64_t cityId, int64_t hidden);  // hidden: a battle team that is shown elsewhere
    NodePtr Make(const RecordPtr& battleTeam, engine::Vec2 place);
    std::function<bool()> isDragged;

    UIWarOutWardNode* Attacker(int64_t showPos) const;
    void TakeOut(int64_t showPos, std::function<void()> ended);  // at once when nobody stands there
    std::vector<UIWarOutWardNode*> Throwers() const;             // attackers whom no assassin has chosen
    UIWarOutWardNode* FirstDefender() const {
        return defTeamList.empty() ? nullptr : defTeamList.front().get();
    }

    float ColumnWidth() const { return std::max(50.f, StepBetween(ndPosAtk[4], ndPosAtk[1]).x); }
    engine::Vec2 In(const engine::Node& place) const { return PlaceIn(*teamRootNode, place); }
    engine::Vec2 FirstDefence() const { return In(ndPosDef[1]); }
    std::set<int64_t> ScreensInView(bool many) const;  // parts of the line by which the server tells about it

  private:
    void Stand(const NodePtr& node, engine::Vec2 place);
    engine::Vec2 PlaceOf(int64_t showPos) const;

    Member<engine::Node> teamRootNode;
    Members<engine::Node> ndPosAtk, ndPosDef;
    std::vector<NodePtr> defTeamList;
    std::map<int64_t, NodePtr> teamViewMap;  // by `showPos`
};
