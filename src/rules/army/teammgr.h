// The player's teams: which of them can take soldiers or are idle, and how to fill several of them from the
// reserve.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "rules/army/formation.h"
#include "rules/army/teamstate.h"
#include "rules/records/cached.h"
#include "rules/records/records.h"

class TeamManager final : public ManagerBase {
  public:
    RecordList GetAllTeams();  // sorted by place
    RecordList GetIdleTeams();
    bool CanTeamAddSoldier(const RecordPtr& team);
    bool HaveTeamAddSoldier();  // checks the first three teams
    bool HaveTeamIdle();

    // Soldiers whose level is lower than the level of their type.
    struct Veteran {
        int64_t teamId, tmplId, level, soldierLv, amount;  // `teamId` is 0 for the reserve
        operator script::Value() const {
            return script::Table::New({{"teamId", teamId},
                                       {"tmplId", tmplId},
                                       {"level", level},
                                       {"soldierLv", soldierLv},
                                       {"amount", amount}});
        }
    };
    std::vector<Veteran> GetAllVeteranSoldiers();
    bool HavaSoldierCanUpgrade();  // true if there are any veteran soldiers
    // True if the player can pay to raise these soldiers to their type's level, and it helps: it lets
    // soldiers of the reserve join a stack that isn't full, or stronger guards are ahead.
    bool ShouldRaiseLevel(const Veteran& group);
    // The place of a stack for which ShouldRaiseLevel() is true; 0 if there is none.
    int PlaceToRaise(const RecordPtr& team);
    // Soldiers of the reserve that could fill up one of the team's stacks if they were raised to its level.
    std::optional<Formation::Kind> ReserveToRaise(const RecordPtr& team);

    int64_t GetReliveCost(int64_t seconds);

    struct Fill {
        int64_t teamId, tmplId, level, pos;
        bool operator==(const Fill&) const = default;
    };
    struct FillPlan {
        std::vector<Fill> fills;
        Formation::Outcome outcome = Formation::Outcome::Full;  // best outcome of all teams
    };
    FillPlan PlanAutoAdd(RecordList teams);
    static RecordPtr StrongestOf(const RecordList& teams);  // null if the list is empty
    using Reserve = std::map<Formation::Kind, double>;
    static Reserve AtHome();
    // Fight power of the team after it has been filled from the reserve. The added soldiers are removed from
    // `reserve`.
    static double FilledPower(const RecordPtr& team, Reserve& reserve);
    static double FilledPower(const RecordPtr& team);
    static RecordPtr BestOnceFilled();  // idle team with the highest FilledPower(); null if none
    static bool AreAllTeamsEmpty();
    bool IsHalfFull(const RecordPtr& team);  // teams with fewer soldiers win nothing
    bool IsAnyHalfFull();  // ignores teams that guard the castle's wall
    // The team with the highest fight power at full strength. Teams that guard the castle's wall count only
    // if all of them do. Null if the player has no team.
    RecordPtr Foremost();
    // The soldier type that the Foremost() team lacks most, after soldiers of the reserve have joined it.
    // Types for its free places count too. 0 if it lacks none.
    int64_t MissingType();
    // True if the player has fewer than two soldier types that can fill half a slot of the Foremost() team.
    // Such a team loses even against guards of equal strength.
    bool HasTooFewTypes();
    // A soldier type in one of the teams whose next level the player can pay without spending the currency
    // `saved`; 0 if none.
    int64_t TypeToRaise(int64_t saved = 0);
    double lastGuardsPower = 0;  // fight power of the guards that the player went to last
    bool AreLastGuardsTooStrong();  // true if those guards are too strong, so any upgrade helps

    const script::Methods* ScriptMethods() const override;

    int64_t SlotSize(const RecordPtr& team);  // number of soldiers that the team's hero can lead per slot
    int64_t RareLimit(const RecordPtr& team);

  private:
    bool LacksSoldiers(const RecordPtr& troop);

    Cached<bool> addDot_, veteranDot_;
};

double SoldiersPerSlot(const RecordPtr& hero);  // 0 if `hero` is null

inline TeamManager& Teams() { return GetManager<TeamManager>(); }
