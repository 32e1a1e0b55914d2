// The two lines of teams at a city, of which the first two teams fight. Changes of the battle's records are
// shown as movements.
#pragma once
#include <map>
#include <set>

#include "app/views/war/uiwarbattleteam.h"
#include "record/names/battles.h"

class BattleLines {
  public:
    explicit BattleLines(Scope& view);
    void Update(const record::warcitybattle& battle, bool hasWall);
    void Clear();  // call when another battle begins
    UIWarBattleTeam* Find(int64_t battleTeam) const;

    std::function<bool()> isDragged;
    // Called when an attacker without an opponent leaves its place. Returns true if it strikes the wall
    // first.
    std::function<bool()> hitsWall;
    Member<engine::Node> teamRoot;
    Members<engine::Node> ndPosAtk, ndPosDef;  // by place; new teams enter at the last one

  private:
    struct Line {
        std::map<int64_t, std::shared_ptr<UIWarBattleTeam>> teams;  // by place; the team at place 1 fights
        std::map<int64_t, double> free;  // by place: time from which the next team can enter it
    };
    void AdvanceLine(bool defends, bool isOpposed, bool hasWall);
    void Add(const PtrTo<record::warbattleteam>& record, bool walksIn);
    void WaitForFreePlace(UIWarBattleTeam& team, Line& line, int64_t place);
    engine::Vec2 PlaceOf(bool defends, int64_t place) const;

    Line lines_[2];
    std::set<int64_t> gone_;  // teams that walk off; a later update adds them again
    bool placed_ = false;
};
