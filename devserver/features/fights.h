// A lord's fight as the server runs it.
#pragma once
#include <optional>
#include <utility>

#include "devserver/features/combat.h"
#include "message/fights.h"
#include "record/names/army.h"
#include "rules/army/battlefields.h"

namespace dev {

// The lord's teams, as the client reports them after the fight.
using FoughtTeams = std::vector<request::Combat_End::Team>;

class OpenFight {
  public:
    OpenFight(Lord& lord, const Fight& terms);
    ~OpenFight();
    OpenFight(const OpenFight&) = delete;

    const Fight terms;
    const uint32_t seed;

    bool HasTeams() const { return field_ != nullptr; }
    bool HasBegun() const { return field_ && field_->m_nCurRound > 1; }
    bool IsSettled() const { return end_.has_value(); }
    bool HasWon() const { return hasWon_; }

    void SetArmies(const TeamInfoList& own, const TeamInfoList& enemies, bool lent);
    void FightRound(const std::vector<int>& startSlots);  // start slots of the front team's stacks
    void Restart();  // restarts the fight with the next seed
    size_t CountFrontStacks() const;  // stacks of the front team; 0 if no team is left

    // The log of the latest round.
    const std::vector<std::string>& Lines() const { return field_->GetLog()->m_gatherInfo; }

    // CompareRound() and CompareEnd() report an error if the client's results differ from the server's.
    // CompareRound() then also sends the client the server's log of the round.
    void CompareRound(int64_t checkValue);
    void CompareEnd(battle::RESULT result, const FoughtTeams& teams);
    // Fights the rounds whose start slots didn't arrive because the connection was cut. The client
    // sends them again at the end.
    void FightMissedRounds(const FoughtTeams& teams);

    // Applies losses, experience, rewards and the consequences for the place. Call it once.
    void Settle(bool isGivenUp, int64_t checkValue);
    // Settles a fight whose rounds are all fought, if the client can't report its end.
    void SettleWithoutClient();
    // Sends the result, as often as the client asks for it. If the client means another fight,
    // it gets an empty result.
    void SendEnd(int64_t checkValue) const;

  private:
    // Number of the lord's teams that have fought, from the first on.
    size_t CountFoughtTeams() const;
    record::hero* LeaderOf(size_t team) const;
    void TakeLosses();
    void Reward(push::Combat_End& end);
    void SettleIfLordIsAway();

    Lord& lord_;
    FieldPtr field_;  // null until the player has chosen teams
    bool lent_ = false, hasWon_ = false;
    uint32_t checkValue_ = 0;  // check value of the latest round
    std::optional<push::Combat_End> end_;
    int64_t endedWith_ = 0;  // the check value that the client sent at the end
    uint64_t timer_;
    int64_t awaySince_ = 0;
};

void SendNoFight(Lord& lord);  // sends an empty result, so that the client doesn't wait for one

}  // namespace dev
