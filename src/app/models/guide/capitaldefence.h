// The defence of the capital in the war's lessons. Nobody computes its fights: scripted attackers meet
// scripted guards, who win once each, and the player's teams, who always win. It goes on in steps since the
// server began it.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>

#include "script/value.h"

class CapitalDefence {
  public:
    struct Team {
        int64_t dataId = 0;
        int64_t place = 0;  // in its line; 1 fights
        bool defends = false;
        int64_t winsLeft = 0;
        script::Table info;         // as combat describes teams, with a `countryId`
        bool hasWithdrawn = false;  // it won and left the line: no loss
    };
    using TeamPtr = std::shared_ptr<Team>;

    CapitalDefence(const script::Table& script, int64_t country);
    int Play(int64_t start, int64_t now);  // all steps that are due; how many there were

    const std::map<int64_t, TeamPtr>& Teams() const { return teams_; }  // those in line, by their ids
    TeamPtr At(bool defends, int64_t place) const;
    int64_t Amount(bool defends) const { return amounts_[defends]; }

    std::function<void()> onFirstWin, onNoAttacker;  // the latter after every fight until the server ends it

  private:
    void Line(const script::Table& rows, bool defends);
    void Add(bool defends, int64_t wins, script::Table info);
    void Step(int64_t now);
    void CallPlayersTeams();
    void Decide();
    void CloseUp(const Team& winner);

    int64_t country_, lastId_ = 0, amounts_[2] = {};
    std::map<int64_t, TeamPtr> teams_;
    TeamPtr waiting_, winner_;
    std::optional<int64_t> fightEnd_;
    int64_t steps_ = 0;
    bool hasWon_ = false;
};
