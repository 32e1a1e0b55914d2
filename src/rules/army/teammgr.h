// The player's teams: who can take soldiers, who is idle, and filling several at once from the reserve.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "rules/army/formation.h"
#include "rules/army/teamstate.h"
#include "rules/records/kept.h"
#include "rules/records/records.h"

class TeamManager final : public ManagerBase {
  public:
    RecordList GetAllTeams();  // by place
    RecordList GetIdleTeams();
    bool CanTeamAddSoldier(const RecordPtr& team);
    bool HaveTeamAddSoldier();  // one of the first three
    bool HaveTeamIdle();

    // Soldiers below their type's level.
    struct Veteran {
        int64_t teamId, tmplId, level, soldierLv, amount;  // teamId 0: in reserve
        operator script::Value() const {
            return script::Table::New({{"teamId", teamId},
                                       {"tmplId", tmplId},
                                       {"level", level},
                                       {"soldierLv", soldierLv},
                                       {"amount", amount}});
        }
    };
    std::vector<Veteran> GetAllVeteranSoldiers();
    bool HavaSoldierCanUpgrade();  // any veteran at all
    // Their rise lets soldiers who wait at another level join a troop that lacks some, and the lord can pay it.
    bool IsRiseDue(const Veteran& group);
    int OutgrownPlace(const RecordPtr& team);  // of the troop whose rise is due; 0: there is none
    // Who wait at home below the level of a troop that lacks soldiers, and may join it once they have risen.
    std::optional<Formation::Kind> OutgrownReserve(const RecordPtr& team);

    int64_t GetReliveCost(int64_t seconds);

    struct Fill {
        int64_t teamId, tmplId, level, pos;
        bool operator==(const Fill&) const = default;
    };
    struct FillPlan {
        std::vector<Fill> fills;
        Formation::Outcome outcome = Formation::Outcome::Full;  // the best of all teams
    };
    FillPlan PlanAutoAdd(RecordList teams);
    static RecordPtr StrongestOf(const RecordList& teams);  // none of none
    using Reserve = std::map<Formation::Kind, double>;
    static Reserve AtHome();
    static double FilledPower(const RecordPtr& team, Reserve& reserve);  // who joins it leaves the reserve
    static double FilledPower(const RecordPtr& team);
    static RecordPtr BestOnceFilled();  // of those who wait; null: nobody does
    static bool IsNobodyLeft();  // in any team
    bool IsHalfFull(const RecordPtr& team);  // fewer win nothing
    bool IsAnyHalfFull();  // of those who don't guard his wall
    RecordPtr Foremost();  // the strongest with full ranks, unless it guards his wall; null: he has no team
    // Whom that one lacks most of those whom he can train, beyond those at home who could join it, also at its free places; 0: nobody.
    int64_t MissingType();
    // And can't be led by two kinds of soldiers in any number: so it loses to guards who are no weaker.
    bool IsOneSided();
    // Whose next level he can pay without the currency that he saves, of those in his teams; 0: there is none.
    int64_t TypeToRaise(int64_t saved = 0);
    double faced = 0;  // the power of the guards to whom he has gone last
    bool IsHardPressed();  // they are stronger: every rise helps

    const script::Methods* ScriptMethods() const override;

    int64_t SlotSize(const RecordPtr& team);  // soldiers that its hero leads in one slot
    int64_t RareLimit(const RecordPtr& team);

  private:
    bool LacksSoldiers(const RecordPtr& troop);

    Kept<bool> addDot_, veteranDot_;
};

double SoldiersPerSlot(const RecordPtr& hero);  // 0 for nobody

inline TeamManager& Teams() { return GetManager<TeamManager>(); }
