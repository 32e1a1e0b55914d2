#include "battle/team.h"

#include <algorithm>

#include "base/mismatch.h"
#include "battle/field.h"
#include "battle/startslot.h"

namespace battle {
namespace {

void CreateBuffs(BuffOwner& holder, const std::vector<BuffEntry>& buffs) {
    for (const BuffEntry& buff : buffs) holder.CreateBuff(holder, buff.tmplId, buff.level);
}

}  // namespace

CombatTeam::CombatTeam(TeamInfoPtr teamInfo, std::shared_ptr<CombatLog> log)
    : info(std::move(teamInfo)), m_log(log ? std::move(log) : std::make_shared<CombatLog>()) {
    std::stable_sort(info->soldiers.begin(), info->soldiers.end(),
                     [](const StackInfo& a, const StackInfo& b) { return a.sort < b.sort; });
    if (info->heroInfo) m_tHero = std::make_shared<CombatHero>(*info->heroInfo, *m_log);
    for (const StackInfo& entry : info->soldiers) {
        m_tSoldiers.push_back(std::make_shared<CombatSoldier>(entry.info, *m_log));
        m_tSoldiers.back()->count = entry.count;
    }
    for (const WeaponInfo& weapon : info->weapons)
        m_tWeapons.push_back(std::make_shared<CombatWeapon>(weapon, *m_log));
    std::stable_sort(m_tWeapons.begin(), m_tWeapons.end(),
                     [](const WeaponPtr& a, const WeaponPtr& b) { return a->info.pos < b->info.pos; });
}
CombatTeam::~CombatTeam() = default;

double CombatTeam::InitialSoldierCount() const {
    double count = 0;
    for (const StackInfo& entry : info->soldiers) count += entry.count;
    return count;
}

bool CombatTeam::AllDead() const {
    return std::all_of(m_tSoldiers.begin(), m_tSoldiers.end(),
                       [](const SoldierPtr& soldier) { return soldier->IsDead(); });
}

void CombatTeam::ReStart() {
    m_tSoldiers.resize(info->soldiers.size());
    for (size_t i = 0; i < m_tSoldiers.size(); ++i) m_tSoldiers[i]->count = info->soldiers[i].count;
    isOut = false;
    winTimes = 0;
}

void CombatTeam::AssignToSide(BuffOwner& unit, int place) {
    unit.field = m_field;
    unit.isDefend = m_isDefend;
    unit.id = m_isDefend ? -place : place;
}

void CombatTeam::Reset(CombatField& field, bool isDefend) {
    m_field = &field;
    m_isDefend = isDefend;
    summonTag = 0;
    m_tSoldiers.resize(info->soldiers.size());
    int place = 0;
    if (m_tHero) {
        AssignToSide(*m_tHero, 0);
        m_tHero->Reset();
    }
    for (const SoldierPtr& soldier : m_tSoldiers) {
        AssignToSide(*soldier, ++place);
        soldier->Reset(m_tHero.get());
    }
    for (const WeaponPtr& weapon : m_tWeapons) {
        AssignToSide(*weapon, ++place);
        weapon->Reset();
    }
}

void CombatTeam::SetUp(const std::vector<int>& startSlots) {
    if (m_tHero) {
        m_tHero->InitSkill();
        CreateBuffs(*m_tHero, info->heroBuffs);
    }
    for (size_t i = 0; i < info->soldiers.size(); ++i) {
        CombatSoldier& soldier = *m_tSoldiers[i];
        if (!soldier.Alive()) continue;
        soldier.InitSkill();
        CreateBuffs(soldier, info->soldierBuffs);
        int slot = i < startSlots.size() ? startSlots[i] : 0;
        if (slot == 0) slot = soldier.initPos;
        PlaceStack(soldier, slot ? slot : info->soldiers[i].initpos);
    }
    for (const WeaponPtr& weapon : m_tWeapons) weapon->InitSkill();
}

void CombatTeam::PlaceStack(CombatSoldier& soldier, int wantedSlot) {
    const CombatMap& map = *m_field->m_tMap;
    auto at = [&](int slot) { return map.Tile(map.GetStartPosCoord(m_isDefend, slot)); };
    const int slot = FindFreeStartSlot(wantedSlot, [&](int wanted) {
        const HexTile* tile = at(wanted);
        return tile && !tile->m_tSoldier && map.cost(*tile, soldier.isfly) > 0;
    });
    if (slot == 0) throw base::Mismatch("no start slot is free for the soldier type %d", soldier.tmplid);
    soldier.initPos = slot;
    soldier.OccupyTile(*at(slot));
}

void CombatTeam::StartFight() {
    if (m_tHero) m_tHero->StartTryingSkills();
    for (const WeaponPtr& weapon : m_tWeapons) weapon->StartTryingSkills();
}

CombatSoldier& CombatTeam::AddSummoned(const SoldierInfo& soldierInfo, double count) {
    const SoldierPtr soldier = m_tSoldiers.emplace_back(std::make_shared<CombatSoldier>(soldierInfo, *m_log));
    AssignToSide(*soldier, static_cast<int>(m_tSoldiers.size()));
    soldier->count = count;
    soldier->Reset(m_tHero.get());
    soldier->isSummon = true;
    soldier->InitSkill();
    return *soldier;
}

void CombatTeam::ChangeSoldierInitPos(int fromSlot, int toSlot, bool animated) {
    if (!m_field || m_isDefend || fromSlot == toSlot) return;
    const CombatMap& map = *m_field->m_tMap;
    const int last = static_cast<int>(MAP_INIT_POS.size());
    if (std::min(fromSlot, toSlot) < 1 || std::max(fromSlot, toSlot) > last) return;
    HexTile *from = map.Tile(map.GetStartPosCoord(false, fromSlot)),
            *to = map.Tile(map.GetStartPosCoord(false, toSlot));
    if (!from || !to) return;
    CombatSoldier *moved = from->m_tSoldier, *other = to->m_tSoldier;
    from->SetSoldier(nullptr);
    to->SetSoldier(nullptr);
    for (const auto& [soldier, tile, slot] :
         {std::tuple(other, from, fromSlot), std::tuple(moved, to, toSlot)}) {
        if (!soldier) continue;
        soldier->tile = nullptr;
        tile->SetSoldier(soldier);
        soldier->initPos = slot;
        soldier->SetPosition(hex_to_pixel(map.m_Layout, tile->m_tCoord), animated);
    }
}

}  // namespace battle
