// Turns each new state of a city's battle into animations that play strictly one after another.
#pragma once
#include <array>
#include <deque>
#include <functional>
#include <optional>

#include "rules/records/record.h"

enum class BattleAnima { ThrowStone, WarnCombat, Move, DoCombat };

struct BattleStep {
    using Queue = std::array<int64_t, 6>;  // battle teams, the first fights; 0: nobody
    Queue atkQueue{}, defQueue{};
    int64_t durable = 0;
    std::deque<BattleAnima> optList;  // that are still to play for this state

    explicit BattleStep(const Record& battle);  // "warcitybattle"
    bool WaitsAtTheWall() const { return atkQueue[0] > 0 && defQueue[0] == 0; }
};

class BattleSteps {
  public:
    // Starts an animation and gives the seconds after which the next one may begin; nothing when it can't
    // start yet. `before`: the state played last.
    using Play = std::function<std::optional<double>(BattleAnima anima, const BattleStep& step,
                                                     const BattleStep* before)>;
    explicit BattleSteps(Play play) : play_(std::move(play)) {}

    void Record(const ::Record& battle);  // remembers a state when the front or the wall has changed
    void Check();
    bool Complete(BattleAnima anima);  // it has ended before its time; false when it isn't playing
    bool IsBusy() const { return anima_.has_value() || !waiting_.empty(); }

  private:
    Play play_;
    std::deque<BattleStep> waiting_;
    std::optional<BattleStep> last_, playing_, played_;
    std::optional<BattleAnima> anima_;
    double animaEnd_ = 0;
    std::optional<double> stuckSince_;
};
