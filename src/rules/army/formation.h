// A local copy of the player's teams that can be rearranged. It changes immediately; the records change only
// after the server has replied.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "record/names/army.h"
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
    using Troops = std::map<int, Troop>;  // by place (slot) in the team, starting at 1

    // Fight power of the soldiers that fit into a place of this size.
    static double PowerOfFittingSoldiers(const Troop& stack, int64_t size);

    void LoadFromRecords();

    const Troops& Of(const PtrTo<record::team>& team) const;
    int64_t AmountInReserve(const Kind& kind) const;  // -1 if there is no such stack
    // Soldier types that are in a team come first, then by level and grade.
    std::vector<Troop> TroopsInReserve() const;

    // Changes to the copy. WhyNotAdd returns the reason as a text for the player, or "" if the soldiers can
    // be added.
    std::string WhyNotAdd(const PtrTo<record::team>& team, const Kind& kind, int place) const;
    void Add(const PtrTo<record::team>& team, const Kind& kind, int place);
    void Move(const PtrTo<record::team>& team, int from, int to);  // swaps two places
    void Remove(const PtrTo<record::team>& team, int place);

    // One value per place: 0 if the place is open, else the level of the drill ground that opens it, or -1 if
    // none does.
    std::vector<int64_t> PlaceUnlockLevels(const PtrTo<record::team>& team) const;

    enum class Outcome { Full, Lacking, Added };
    struct Plan {
        std::vector<std::pair<Kind, int>> additions;  // soldiers, and the place to add them to
        Outcome outcome = Outcome::Full;
    };
    Plan PlanFillingStacks(const PtrTo<record::team>& team) const;  // fills up the stacks of the team
    // Like PlanFillingStacks(), but also adds the strongest soldiers of the reserve to free places.
    Plan PlanFillingTeam(const PtrTo<record::team>& team) const;

  private:
    void ReturnToReserve(const Troop& troop);
    std::vector<Kind> ChooseStrongestTypes(const Troops& troops, int64_t size, int64_t rareLimit,
                                           size_t most) const;

    std::map<int64_t, Troops> teams_;  // by dataId of the team
    std::map<Kind, int64_t> reserve_;
};
