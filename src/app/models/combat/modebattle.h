// Battles that a game mode sets up itself: the player's teams against a list of others. The server sends the
// random seed. Every slot of the player's teams is filled up to what its hero can command.
#pragma once
#include "app/controls/askserver.h"
#include "app/models/combat/combatmanager.h"
#include "packages/mvc/viewargs.h"
#include "record/names/army.h"
#include "rules/records/records.h"

class ModeBattle {
  public:
    struct Rules {
        battle::RULES rules;
        const char* source;  // name of a constant in the data, such as "CombatSource_Abyss"
        int map;
        double seconds;  // per round
    };
    // Prepares a battle and makes it the combat manager's current one.
    void Prepare(const Rules& rules, TeamInfoList enemies);
    bool isUnseen = false;  // whether the fight is computed without being shown

    // Lets the player choose teams and calls `start` with them. `onTeam` is called with each team and can
    // change it, e.g. add buffs. `next` runs the next pair of teams in a skipped battle.
    void OpenTeamChoice(const script::Function& start, const script::Function& onTeam = {},
                        const script::Function& next = {}) const;

    // Asks the server to start the battle. The reply contains either a refusal or the random seed, with which
    // both armies are created.
    template <TypedRequest Request>
    void RequestStart(const Request& request, const TeamInfoList& teams, Kept<void(bool ok)> answer) const {
        if (!IsPrepared()) return answer(false);
        AskServer(
            request,
            [battle = *this, teams, answer](const typename Request::Reply& reply) {
                battle.Start(static_cast<uint32_t>(reply.seed), teams, answer);
            },
            [answer] { answer(false); });
    }

  private:
    bool IsPrepared() const;
    void Start(uint32_t seed, const TeamInfoList& teams, const Kept<void(bool ok)>& answer) const;

    std::optional<battle::FightSetup> setup_;  // the armies and the seed follow when the fight starts
    TeamInfoList enemies_;
};

// The arguments of "combat.uimultiprepare", where the player chooses teams and their order.
struct MultiFight {
    PtrsTo<record::team> own;  // the player's teams
    TeamInfoList enemies;
    // start(teams, skip, answer) calls answer(ok) after the server's reply. If it
    // refuses, the player may try again.
    script::Function start;
    script::Value costs = {};
    // Teams that are marching or fighting may be chosen, too: the battle runs on the server.
    bool allowsBusy = false;
    script::Function onTeam = {};  // called with each of the player's teams, which it can change
    script::Function next = {};  // runs the next pair of teams in a skipped battle

    operator ViewArgs() const;
};

script::Table ListOf(const TeamInfoList& teams);
TeamInfoList ReadTeams(const script::Table& list);
std::vector<int64_t> TeamIds(const TeamInfoList& teams);
