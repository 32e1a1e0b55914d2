// The defence of the capital in the war's tutorial. Its fights aren't computed: scripted attackers meet
// scripted guards, who win once each, and the player's teams, which always win. It advances in steps from the
// time at which the server started it.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>

#include "config/names/warmap.h"
#include "script/configrow.h"

class CapitalDefence {
  public:
    struct Team {
        int64_t dataId = 0;
        int64_t place = 0;  // place in its line; the first team of a line fights
        bool defends = false;
        int64_t winsLeft = 0;
        script::Table info;  // in the format of combat teams, with a `countryId`
        bool hasWithdrawn = false;  // it has left the front after a win to queue again; it hasn't lost
    };
    using TeamPtr = std::shared_ptr<Team>;

    CapitalDefence(const config::capitaldefence& script, int64_t country);
    int Play(int64_t start, int64_t now);  // runs all steps that are due and returns their number

    const std::map<int64_t, TeamPtr>& Teams() const { return teams_; }  // the teams in line, by id
    TeamPtr TeamAt(bool defends, int64_t place) const;
    int64_t Amount(bool defends) const { return amounts_[defends]; }

    // `onNoAttacker` is called when no attackers are left, and repeatedly from then on, until the server ends
    // the defence.
    std::function<void()> onFirstWin, onNoAttacker;

  private:
    void AddLine(const ConfigTable<config::garrisonteam>& rows, bool defends);
    void Add(bool defends, int64_t wins, script::Table info);
    void Step(int64_t now);
    void CallPlayersTeams();
    void EndFight();
    void AdvanceLines(const Team& winner);

    int64_t country_, lastId_ = 0, amounts_[2] = {};
    std::map<int64_t, TeamPtr> teams_;
    TeamPtr waiting_, winner_;
    std::optional<int64_t> fightEnd_;
    int64_t steps_ = 0;
    bool hasWon_ = false;
};
