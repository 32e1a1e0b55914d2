// A lord's fight as the server fights it.
#pragma once
#include <optional>
#include <utility>

#include "devserver/features/combat.h"
#include "rules/army/battlefields.h"

namespace dev {

// One of his teams as the client says it fought.
struct ToldTeam {
    struct Stack {
        int64_t kind, lost;
        int startSlot;
    };
    int64_t id = 0;
    std::vector<Stack> stacks;
};
std::vector<ToldTeam> ReadLosses(const TqrNetMsg& message);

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
    void FightRound(const std::vector<int>& startSlots);  // of the front team's stacks
    void Again();                                         // with the next seed, as if nothing had happened
    size_t FrontStacks() const;                           // 0: nobody is left to fight

    const std::vector<std::string>& Lines() const { return field_->GetLog()->m_gatherInfo; }  // of the latest round

    // What the client says of its own run. A difference is an error, and the client hears the server's lines.
    void CompareRound(int64_t checkValue);
    void CompareEnd(battle::RESULT result, const std::vector<ToldTeam>& teams);
    // The line may have been cut when a round began: he says at the end where his stacks stood.
    void FightMissedRounds(const std::vector<ToldTeam>& teams);

    // Losses, experience, rewards and what follows for the place: once.
    void Settle(bool isGivenUp, int64_t checkValue);
    void SettleAlone();  // when all its rounds are fought and nobody can tell its end
    // Says how it ended, again if need be; a client that means another fight hears of nothing.
    void TellEnd(int64_t checkValue) const;

  private:
    size_t Fought() const;  // so many of his teams, from the first on
    Row* LeaderOf(size_t team) const;
    void TakeLosses();
    DropList Reward(std::vector<int64_t>& heroExp);
    void LookForLord();

    Lord& lord_;
    FieldPtr field_;  // none before the player has chosen
    bool lent_ = false, hasWon_ = false;
    uint32_t checkValue_ = 0;  // after the latest round
    std::optional<TqrNetMsg> end_;
    int64_t endedWith_ = 0;  // the check value that the client said
    uint64_t timer_;
    int64_t awaySince_ = 0;
};

void TellNoFight(Lord& lord);  // so that nobody waits in the result screen

}  // namespace dev
