// Battles that a game mode sets up itself, the player's teams against a list of others. The server gives the
// seed; every slot of the player's teams fights at the full strength of its hero's command.
#pragma once
#include "app/controls/messagedelegate.h"
#include "app/models/combat/combatmanager.h"
#include "packages/mvc/viewargs.h"
#include "rules/records/records.h"

class ModeBattle {
  public:
    struct Rules {
        battle::RULES rules;
        const char* source;  // the name of its constant
        int map;
        double seconds;  // a round
    };
    // It becomes the combat manager's battle.
    void Prepare(const Rules& rules, TeamInfoList enemies);

    // The player chooses his teams for `start`. `onTeam` adds to each, `next` runs the next pair of a skipped battle.
    void Choose(const script::Function& start, const script::Function& onTeam = {},
                const script::Function& next = {}) const;

    // The request's reply brings a refusal or the seed, with which both armies stand ready.
    void Begin(const TqrNetMsg& request, const TeamInfoList& teams,
               std::function<void(bool ok)> answer) const;

  private:
    FieldPtr field_;
    TeamInfoList enemies_;
};

// What "combat.uimultiprepare" is opened with: there the player chooses his teams, and their order.
struct MultiFight {
    RecordList own;  // his teams
    TeamInfoList enemies;
    // start(teams, skip, answer) calls answer(ok) when the server has spoken: refused, the player may try again.
    script::Function start;
    script::Value costs = {};
    bool allowsBusy = false;  // then the server runs it, and no battle waits for it here
    script::Function onTeam = {};  // adds to each own team
    script::Function next = {};  // runs the next pair of a skipped battle

    operator ViewArgs() const;
};

script::Table ListOf(const TeamInfoList& teams);
TeamInfoList ReadTeams(const script::Table& list);
void WriteTeamIds(TqrNetMsg& message, const TeamInfoList& teams);  // how many, then each one's record
