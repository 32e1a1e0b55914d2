// One side of a battle: its teams and the order in which they fight.
#pragma once
#include <deque>
#include <vector>

#include "battle/team.h"

namespace battle {

class CombatArmy : public script::Object {
  public:
    explicit CombatArmy(std::vector<TeamPtr> teams);

    const std::vector<TeamPtr> m_tTeamList;
    std::deque<TeamPtr> m_tCombatQueue;  // the front team fights now
    std::vector<TeamPtr> m_tDeadQueue;   // teams that no longer fight, in the order in which they left
    TeamPtr m_lastTeam;                  // the team that fought the latest round

    void ReStart();
    CombatTeam* GetCombatTeam() const;  // null when no team is left
    // Takes the first team out of the queue and returns the next one, or null when no team is left. A team
    // that isn't out goes to the end of the queue, unless `allOnce` is set: then each team fights only once.
    CombatTeam* NextTeam(bool allOnce);
    bool IsAllDead() const { return m_tCombatQueue.empty(); }
    int livingCount() const { return static_cast<int>(m_tCombatQueue.size()); }
    int totalCount() const { return static_cast<int>(m_tTeamList.size()); }
    int GetWinTimes() const;

    const script::Methods* ScriptMethods() const override;
    bool IsHeldWeaklyByScripts() const override { return true; }  // destroyed with its battle
    std::string ScriptName() const override { return "army"; }
};
using ArmyPtr = std::shared_ptr<CombatArmy>;

}  // namespace battle
