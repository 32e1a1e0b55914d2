#include "battle/army.h"

namespace battle {

CombatArmy::CombatArmy(std::vector<TeamPtr> teams)
    : m_tTeamList(std::move(teams)), m_tCombatQueue(m_tTeamList.begin(), m_tTeamList.end()) {
    int place = 0;
    for (const TeamPtr& team : m_tTeamList) team->cbtArmyPos = ++place;
}

void CombatArmy::ReStart() {
    m_tCombatQueue.assign(m_tTeamList.begin(), m_tTeamList.end());
    m_tDeadQueue.clear();
    for (const TeamPtr& team : m_tTeamList) team->ReStart();
}

CombatTeam* CombatArmy::GetCombatTeam() const {
    return m_tCombatQueue.empty() ? nullptr : m_tCombatQueue.front().get();
}

CombatTeam* CombatArmy::NextTeam(bool allOnce) {
    if (m_tCombatQueue.empty()) return nullptr;
    m_lastTeam = m_tCombatQueue.front();
    m_tCombatQueue.pop_front();
    if (allOnce || m_lastTeam->isOut)
        m_tDeadQueue.push_back(m_lastTeam);
    else
        m_tCombatQueue.push_back(m_lastTeam);
    return GetCombatTeam();
}

int CombatArmy::GetWinTimes() const {
    int times = 0;
    for (const TeamPtr& team : m_tTeamList) times += team->winTimes;
    return times;
}

}  // namespace battle
