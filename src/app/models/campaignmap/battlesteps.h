// Turns each new state of a city's battle into animations that play one after another.
#pragma once
#include <array>
#include <deque>
#include <functional>
#include <optional>

#include "record/names/battles.h"
#include "rules/records/record.h"

enum class BattleAnima { ThrowStone, WarnCombat, Move, DoCombat };

struct BattleStep {
    using Queue = std::array<int64_t, 6>;  // ids of the teams, the fighting one first; 0: none
    Queue atkQueue{}, defQueue{};
    int64_t durable = 0;
    std::deque<BattleAnima> optList;  // animations of this state that haven't played yet

    explicit BattleStep(const record::warcitybattle& battle);
    bool WaitsAtTheWall() const { return atkQueue[0] > 0 && defQueue[0] == 0; }
};

class BattleSteps {
  public:
    // Starts an animation and returns the seconds until the next one may begin, or nothing if it can't start
    // yet. `before`: the state that was played last.
    using Play = std::function<std::optional<double>(BattleAnima anima, const BattleStep& step,
                                                     const BattleStep* before)>;
    explicit BattleSteps(Play play) : play_(std::move(play)) {}

    // Adds a state if the fighting teams or the wall have changed.
    void Record(const ::record::warcitybattle& battle);
    void PlayNextIfDue();
    bool EndAnimation(BattleAnima anima);  // ends the animation early; false if it isn't playing
    bool IsBusy() const { return anima_.has_value() || !waiting_.empty(); }

  private:
    Play play_;
    std::deque<BattleStep> waiting_;
    std::optional<BattleStep> last_, playing_, played_;
    std::optional<BattleAnima> anima_;
    double animaEnd_ = 0;
    std::optional<double> stuckSince_;
};
