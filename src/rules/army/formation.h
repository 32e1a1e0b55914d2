// The player's teams while he rearranges them: a copy that changes at once, before the server's records do.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "rules/records/records.h"

class Formation {
  public:
    static constexpr int places = 5;
    struct Kind {
        int64_t tmplId = 0, level = 0;
        auto operator<=>(const Kind&) const = default;
    };
    struct Troop {
        Kind kind;
        int64_t amount = 0;
    };
    using Troops = std::map<int, Troop>;  // by place, from 1

    static double PowerInPlace(const Troop& stack,
                               int64_t size);  // of those who fit into a place of this size

    void Reset();  // to what the records say

    // `team` is a "team" record throughout.
    const Troops& Of(const RecordPtr& team) const;
    int64_t InReserve(const Kind& kind) const;  // -1 without such a stack
    std::vector<Troop> Reserve() const;  // types that stand in a team first, then by level and grade

    // Changes of the copy. What forbids an addition is a text for the player, "" when nothing does.
    std::string WhyNotAdd(const RecordPtr& team, const Kind& kind, int place) const;
    void Add(const RecordPtr& team, const Kind& kind, int place);
    void Move(const RecordPtr& team, int from, int to);  // swaps
    void Remove(const RecordPtr& team, int place);

    // The drill ground opens so many places for types; 0: the place is open, else the level that opens it, or
    // -1.
    std::vector<int64_t> Locks(const RecordPtr& team) const;

    enum class Outcome { Full, Lacking, Added };
    struct Plan {
        std::vector<std::pair<Kind, int>> additions;  // what goes to which place
        Outcome outcome = Outcome::Full;
    };
    Plan PlanTopUp(const RecordPtr& team) const;  // more of what stands there
    Plan PlanFill(const RecordPtr& team) const;  // and the strongest of the reserve to free places

  private:
    void GiveBack(const Troop& troop);
    std::vector<Kind> Strongest(const Troops& troops, int64_t size, int64_t rareLimit, size_t most) const;

    std::map<int64_t, Troops> teams_;  // by the team's dataId
    std::map<Kind, int64_t> reserve_;
};
