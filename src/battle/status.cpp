#include "battle/status.h"

#include "base/format.h"
#include "battle/field.h"

namespace battle {
namespace {

std::vector<int> TeamPlaces(const auto& teams) {
    std::vector<int> places;
    for (const TeamPtr& team : teams) places.push_back(team->cbtArmyPos);
    return places;
}

CombatStatus::Army SaveArmy(const CombatArmy& army) {
    CombatStatus::Army saved{TeamPlaces(army.m_tCombatQueue), TeamPlaces(army.m_tDeadQueue), {}};
    for (const TeamPtr& team : army.m_tTeamList) {
        CombatStatus::Team& entry = saved.teams.emplace_back();
        entry.isOut = team->isOut;
        entry.winTimes = team->winTimes;
        for (size_t i = 0; i < team->info->soldiers.size(); ++i)
            entry.soldiers.push_back({team->m_tSoldiers[i]->count, team->m_tSoldiers[i]->initPos});
    }
    return saved;
}

void RestoreArmy(CombatArmy& army, const CombatStatus::Army& saved) {
    auto teams = [&army](const std::vector<int>& places) {
        std::vector<TeamPtr> list;
        for (int place : places) list.push_back(army.m_tTeamList.at(static_cast<size_t>(place - 1)));
        return list;
    };
    const std::vector<TeamPtr> queue = teams(saved.combatQueue);
    army.m_tCombatQueue.assign(queue.begin(), queue.end());
    army.m_tDeadQueue = teams(saved.deadQueue);
    for (size_t i = 0; i < saved.teams.size(); ++i) {
        CombatTeam& team = *army.m_tTeamList.at(i);
        team.isOut = saved.teams[i].isOut;
        team.winTimes = saved.teams[i].winTimes;
        for (size_t k = 0; k < saved.teams[i].soldiers.size(); ++k) {
            team.m_tSoldiers.at(k)->count = saved.teams[i].soldiers[k].count;
            team.m_tSoldiers[k]->initPos = saved.teams[i].soldiers[k].initPos;
        }
    }
}

class Digest {
  public:
    void Add(double number) {
        for (char byte : (first_ ? "" : ",") + base::NumberText(number))
            hash_ = (hash_ ^ static_cast<unsigned char>(byte)) * 16777619u;
        first_ = false;
    }
    uint32_t Hash() const { return hash_; }

  private:
    uint32_t hash_ = 2166136261u;
    bool first_ = true;
};

}  // namespace

uint32_t CombatStatus::CheckTagHash() const {
    Digest digest;
    for (const Army* army : {&attack, &defence}) {
        for (const std::vector<int>* queue : {&army->combatQueue, &army->deadQueue})
            for (int place : *queue) digest.Add(place);
        for (const Team& team : army->teams)
            for (const Stack& stack : team.soldiers) {
                digest.Add(stack.count);
                digest.Add(stack.initPos);
            }
    }
    for (double number : {static_cast<double>(fieldId), static_cast<double>(source), maxTime,
                          static_cast<double>(initSeed), static_cast<double>(seed)})
        digest.Add(number);
    return digest.Hash();
}

CombatStatus CombatField::GetCombatStatus() const {
    CombatStatus status{.attack = m_tAtkArmy ? SaveArmy(*m_tAtkArmy) : CombatStatus::Army(),
                        .defence = m_tDefArmy ? SaveArmy(*m_tDefArmy) : CombatStatus::Army(),
                        .fieldId = m_tMap ? m_tMap->m_tConfig->id : 0,
                        .source = static_cast<int>(m_rules) * 256 + m_source,
                        .maxTime = m_fMaxTime,
                        .initSeed = m_nInitSeed,
                        .seed = m_random.m_nSeed};
    status.checkTag = status.CheckTagHash();
    return status;
}

void CombatField::SetCombatStatus(const CombatStatus& status) {
    if (RefusesChange()) return;
    if (m_tAtkArmy) RestoreArmy(*m_tAtkArmy, status.attack);
    if (m_tDefArmy) RestoreArmy(*m_tDefArmy, status.defence);
    m_nInitSeed = status.initSeed;
    m_random.m_nSeed = status.seed;
}

}  // namespace battle
