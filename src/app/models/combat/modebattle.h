// Battles that a game mode sets up itself: the player's teams against a list of others. The server sends the
// random seed. Every slot of the player's teams is filled up to what its hero can command.
#pragma once
#include "app/controls/messagedelegate.h"
#include "app/models/combat/combatmanager.h"
#include "packages/mvc/viewargs.h"
#include "rules/records/records.h"

class ModeBattle {
  public:
    struct Rules {
        battle::RULES rules;
        const char* source;  // name of a constant
        int map;
        double seconds;  // per round
    };
    // Also makes it the combat manager's current battle.
    void Prepare(const Rules& rules, TeamInfoList enemies);

    // Lets the player choose teams and calls `start` with them. `onTeam` may add to each team, `next` runs
    // the next pair of a skipped battle.
    void Choose(const script::Function& start, const script::Function& onTeam = {},
                const script::Function& next = {}) const;

    // The reply contains either a refusal or the random seed, with which both armies are created.
    void Begin(const TqrNetMsg& request, const TeamInfoList& teams,
               std::function<void(bool ok)> answer) const;

  private:
    FieldPtr field_;
    TeamInfoList enemies_;
};

// The arguments of "combat.uimultiprepare", where the player chooses teams and their order.
struct MultiFight {
    RecordList own;  // the player's teams
    TeamInfoList enemies;
    // start(teams, skip, answer) calls answer(ok) after the server's reply. If it
    // refuses, the player may try again.
    script::Function start;
    script::Value costs = {};
    bool allowsBusy = false;  // for battles that run on the server, so that none waits here
    script::Function onTeam = {};  // may add to each of the player's teams
    script::Function next = {};  // runs the next pair of a skipped battle

    operator ViewArgs() const;
};

script::Table ListOf(const TeamInfoList& teams);
TeamInfoList ReadTeams(const script::Table& list);
// Their number, then the id of each team's record.
void WriteTeamIds(TqrNetMsg& message, const TeamInfoList& teams);
