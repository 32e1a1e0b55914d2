// The player's teams: which of them can take soldiers or are idle, and how to fill several of them from the
// reserve.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "record/names/army.h"
#include "rules/army/formation.h"
#include "rules/army/teamstate.h"
#include "rules/records/cached.h"
#include "rules/records/perplayer.h"
#include "rules/records/records.h"

class TeamManager final : public ManagerBase {
  public:
    // Sorted by place.
    PtrsTo<record::team> GetAllTeams();
    PtrsTo<record::team> GetIdleTeams();
    bool CanTeamAddSoldier(const PtrTo<record::team>& team);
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
    // True if raising these soldiers to their type's level is useful and the player can pay for it. It is
    // useful if soldiers of the reserve can then join a stack that isn't full. For soldiers in a team, it is
    // also useful if the last guards were too strong.
    bool ShouldRaiseLevel(const Veteran& group);
    // The place of a stack for which ShouldRaiseLevel() is true; 0 if there is none.
    int PlaceWithVeteransToRaise(const PtrTo<record::team>& team);
    // Soldiers of the reserve that could fill up one of the team's stacks if they were raised to its level.
    std::optional<Formation::Kind> ReserveVeteransToRaise(const PtrTo<record::team>& team);

    int64_t GetReliveCost(int64_t seconds);

    struct Addition {
        int64_t teamId, tmplId, level, pos;
        bool operator==(const Addition&) const = default;
    };
    struct FillPlan {
        std::vector<Addition> fills;
        Formation::Outcome outcome = Formation::Outcome::Full;  // best outcome of all teams
    };
    FillPlan PlanAutoAdd(PtrsTo<record::team> teams);
    static PtrTo<record::team> StrongestOf(const PtrsTo<record::team>& teams);  // null if the list is empty
    using Reserve = std::map<Formation::Kind, double>;
    static Reserve CurrentReserve();
    // Fight power of the team after it has been filled from the reserve. The added soldiers are removed from
    // `reserve`.
    static double PowerWhenFilled(const PtrTo<record::team>& team, Reserve& reserve);
    static double PowerWhenFilled(const PtrTo<record::team>& team);
    // Idle team with the highest PowerWhenFilled(); null if none.
    static PtrTo<record::team> StrongestIdleTeam();
    static bool AreAllTeamsEmpty();
    bool IsHalfFull(const PtrTo<record::team>& team);  // teams with fewer soldiers win nothing
    bool IsAnyTeamHalfFull();  // ignores teams that guard the castle's wall
    // The team with the highest fight power at full strength. Ignores teams that guard the castle's wall,
    // unless all teams do. Null if the player has no team.
    PtrTo<record::team> MainTeam();
    // The soldier type that the MainTeam() lacks most, after soldiers of the reserve have joined it. Types
    // for its free places count too. 0 if it lacks none.
    int64_t MissingSoldierType();
    // True if the player has fewer than two soldier types that can fill half a slot of the MainTeam(). Such a
    // team loses even against guards of equal strength.
    bool HasTooFewSoldierTypes();
    // A soldier type in one of the teams whose next level the player can pay without spending
    // `reservedCurrency`; 0 if none.
    int64_t SoldierTypeToRaise(int64_t reservedCurrency = 0);
    PerPlayer<double> lastGuardsPower;  // fight power of the guards that the player went to last
    bool AreLastGuardsTooStrong();  // true if those guards are too strong, so any upgrade helps

    const script::Methods* ScriptMethods() const override;

    // Number of soldiers that the team's hero can lead per slot.
    int64_t SlotCapacity(const PtrTo<record::team>& team);
    int64_t RareTypeLimit(const PtrTo<record::team>& team);

  private:
    bool LacksSoldiers(const PtrTo<record::teamsoldier>& troop);

    Cached<bool> addDot_, veteranDot_;
};

double SoldiersPerSlot(const PtrTo<record::hero>& hero);  // 0 if `hero` is null

inline TeamManager& Teams() { return GetManager<TeamManager>(); }
