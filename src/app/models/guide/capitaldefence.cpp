#include "app/models/guide/capitaldefence.h"

#include "config/warmap.h"
#include "record/army.h"
#include "rules/army/combatteammgr.h"
#include "rules/records/records.h"

namespace {
constexpr int64_t stepSeconds = 2, fightSeconds = 3, always = 999999;
}

CapitalDefence::CapitalDefence(const config::capitaldefence& script, int64_t country) : country_(country) {
    AddLine(script.atkArmy(), false);
    AddLine(script.defArmy(), true);
}

void CapitalDefence::AddLine(const ConfigTable<config::garrisonteam>& rows, bool defends) {
    for (const config::garrisonteam& row : rows.Rows())
        for (int64_t n = row.amount(); n > 0; --n)
            Add(defends, defends ? 1 : 0, CombatTeams().GetTeamInfoByTmpl(row.teamId()));
}

void CapitalDefence::Add(bool defends, int64_t wins, script::Table info) {
    if (defends) info.Set("countryId", country_);
    const int64_t id = ++lastId_;
    teams_[id] = std::make_shared<Team>(Team{id, ++amounts_[defends], defends, wins, info});
}

CapitalDefence::TeamPtr CapitalDefence::TeamAt(bool defends, int64_t place) const {
    for (const auto& [id, team] : teams_)
        if (team->defends == defends && team->place == place) return team;
    return nullptr;
}

int CapitalDefence::Play(int64_t start, int64_t now) {
    const int64_t due = (now - start) / stepSeconds, before = steps_;
    if (steps_ > due) return 0;
    do Step(now);
    while (steps_ < due);
    return static_cast<int>(steps_ - before);
}

void CapitalDefence::Step(int64_t now) {
    if (steps_++ == 0) return CallPlayersTeams();
    if (const TeamPtr back = std::exchange(waiting_, nullptr)) {
        back->place = amounts_[back->defends];
        teams_[back->dataId] = back;
    } else if (const TeamPtr winner = std::exchange(winner_, nullptr)) {
        AdvanceLines(*winner);
    } else if (!fightEnd_) {
        fightEnd_ = now + fightSeconds;
    } else if (*fightEnd_ <= now) {
        EndFight();
    }
}

void CapitalDefence::CallPlayersTeams() {
    for (const auto& team : AllRecords<record::team>())
        if (const script::Table info = CombatTeams().GetTeamInfoByData(team->dataId()))
            Add(true, always, info);
}

void CapitalDefence::EndFight() {
    fightEnd_.reset();
    const TeamPtr attacker = TeamAt(false, 1), defender = TeamAt(true, 1);
    if (attacker && defender) {
        const bool holds = defender->winsLeft > 0;
        winner_ = holds ? defender : attacker;
        const TeamPtr& loser = holds ? attacker : defender;
        teams_.erase(loser->dataId);
        --amounts_[loser->defends];
        if (holds) --defender->winsLeft;
        if (holds && !std::exchange(hasWon_, true) && onFirstWin) onFirstWin();
    }
    if (amounts_[false] == 0 && onNoAttacker) onNoAttacker();
}

// Moves the next teams to the front. If other teams stand behind the winner, it makes room for them and goes
// to the end of its line.
void CapitalDefence::AdvanceLines(const Team& winner) {
    const bool makesRoom = amounts_[winner.defends] > 1;
    if (makesRoom) {
        const TeamPtr left = teams_[winner.dataId];
        waiting_ = std::make_shared<Team>(*left);
        left->hasWithdrawn = true;
        teams_.erase(winner.dataId);
    }
    for (const auto& [id, team] : teams_)
        if (team->defends != winner.defends || makesRoom) --team->place;
}
