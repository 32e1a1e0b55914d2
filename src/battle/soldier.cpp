#include "battle/soldier.h"

#include <algorithm>

#include "battle/field.h"
#include "config/soldiers.h"

namespace battle {
namespace {

// Makes a template usable as the normal attack when its table declares it as passive or as an enter skill.
SkillTmplPtr AsNormalAttack(const SkillTmplPtr& tmpl) {
    if (!tmpl->passive && tmpl->type != SKILL_TYPE::ENTER) return tmpl;
    auto attack = std::make_shared<SkillTmpl>(*tmpl);
    attack->type = SKILL_TYPE::BASE;
    attack->passive = false;
    return attack;
}

}  // namespace

CombatSoldier::CombatSoldier(const SoldierInfo& soldierInfo, CombatLog& log)
    : BuffOwner(BUFF_OWNER::SOLDIER, log), info(soldierInfo), isfly(soldierInfo.isfly) {
    level = info.level;
    star = info.star;
    tmplid = info.tmplid;
    type = info.type;
    race = info.race;
    grade = info.grade;
    tmplTable = info.tmpl;
}
CombatSoldier::~CombatSoldier() { DetachView(); }

void CombatSoldier::Reset(const CombatHero* hero) {
    for (TinyTimer* timer : {&m_statusTimer, &m_damageTimer, &m_refreshTimer}) timer->Stop();
    ResetBuff();
    if (m_skillInUse) m_skillInUse->StopUse();
    m_skillInUse = nullptr;
    skills.clear();
    enterSkills.clear();
    role = ROLE::NONE;
    enemy = nullptr;
    m_curSkill = nullptr;
    damageTaken.reset();
    damageDealt.reset();
    m_changes.clear();
    counterAtkTargets.clear();
    m_counterNow.clear();
    tile = deadTile = nullptr;
    m_moveTarget = nullptr;
    m_shapeSeen = 0;
    m_way = {};
    m_glides = false;
    moveEndTime = -1;
    revive = 0;

    finalAttributes = info.attributes;
    if (hero)
        for (ATTR_TYPE shared : {ATTR_TYPE::ATK, ATTR_TYPE::DEF})
            finalAttributes.Set(shared, finalAttributes[shared] + hero->finalAttributes[shared]);
    for (ATTR_TYPE full : {ATTR_TYPE::ACCURACY, ATTR_TYPE::DMGTIMES})
        finalAttributes.Set(full, COMBAT_CALC_UNIT);
    for (ATTR_TYPE none : {ATTR_TYPE::DODGE, ATTR_TYPE::DRAIN, ATTR_TYPE::COUNTER_RISIST, ATTR_TYPE::REGEN,
                           ATTR_TYPE::CRITICAL_RISIST, ATTR_TYPE::HEAL_AMP})
        finalAttributes.Set(none, 0);
    attributes = finalAttributes;
    initCount = count;
    hp = attributes[ATTR_TYPE::HP];
    m_status = Alive() ? UNIT_STATUS::WAIT : UNIT_STATUS::DEAD;
    if (m_sprSoldier) m_sprSoldier->Reset();
}

void CombatSoldier::InitSkill() {
    const config::soldierskill normalAttack = config::soldiertype(tmplTable).skills().Sub(-1);
    for (const SkillEntry& entry : info.skills)
        if (SkillPtr skill = CombatSkill::Create(
                entry.tmpl->id == normalAttack.skId() ? AsNormalAttack(entry.tmpl) : entry.tmpl, *this,
                entry.level))
            (skill->m_tTmpl->type == SKILL_TYPE::ENTER ? enterSkills : skills).push_back(std::move(skill));
    for (std::vector<SkillPtr>* list : {&skills, &enterSkills})
        std::stable_sort(list->begin(), list->end(), [](const SkillPtr& a, const SkillPtr& b) {
            const SkillTmpl &x = *a->m_tTmpl, &y = *b->m_tTmpl;
            return x.priority != y.priority ? x.priority > y.priority : x.id < y.id;
        });
}

void CombatSoldier::OccupyTile(HexTile& where) {
    if (!where.SetSoldier(this)) return;
    SetPosition(hex_to_pixel(field->m_tMap->m_Layout, where.m_tCoord), false);
    m_status = UNIT_STATUS::WAIT;
    StartWaiting();
}

bool CombatSoldier::Revivable() const { return Alive() || (deadTile && !deadTile->m_tSoldier); }

int CombatSoldier::GetSurroundSoldierAmount(int mask, int range) const {
    enum { OWN_SIDE = 1, OTHER_SIDE = 2 };
    if (!tile) return 0;
    const bool own = isDefend != IsConfused();
    int amount = 0;
    for (const auto& [bit, side] : {std::pair(OWN_SIDE, own), std::pair(OTHER_SIDE, !own)}) {
        if (!(mask & bit)) continue;
        for (const SoldierPtr& other : field->GetTeam(side)->m_tSoldiers)
            amount += other.get() != this && other->Alive() && other->tile &&
                      hex_distance(tile->m_tCoord, other->tile->m_tCoord) <= range;
    }
    return amount;
}

bool CombatSoldier::IsMarkedFor(const CombatSoldier& attacker) const {
    if (!tile || !attacker.tile) return false;
    return m_tSPCondition.MARKED.Attracts(attacker.type,
                                          hex_distance(tile->m_tCoord, attacker.tile->m_tCoord),
                                          attacker.m_tSPCondition.BUFF_IMMUNE);
}

double CombatSoldier::SkillReach(const CombatSkill& skill) const {
    constexpr double wholeField = 15;
    const bool spreads =
        m_tSPCondition.PLAGUE_DIFFUSE != 0 && m_tSPCondition.PLAGUE_DIFFUSE == skill.m_tTmpl->id;
    return skill.m_tTmpl->range + (spreads ? wholeField : GetSPParam(SP_PARAMS::SKILL_RANGE));
}

Point CombatSoldier::GetPosition() const { return m_glides ? position : DisplayedPosition(); }

Point CombatSoldier::DisplayedPosition() const {
    if (m_way.duration <= 0) return position;
    const double done = (field->m_nCombatTime - m_way.start) / m_way.duration;
    return done >= 1 ? position
                     : m_way.from + (m_way.to - m_way.from) * static_cast<float>(std::max(0.0, done));
}

void CombatSoldier::SetPosition(Point point, bool animated) {
    position = point;
    if (m_sprSoldier) m_sprSoldier->SetPosition(point, animated);
}

void CombatSoldier::Glide(Point from, Point to, double ms) {
    m_way = {from, to, field->m_nCombatTime, ms};
    m_glides = true;
}

UnitSprite::~UnitSprite() {
    if (soldier_) soldier_->DetachView();
}

void CombatSoldier::DetachView() {
    if (UnitSprite* sprite = std::exchange(m_sprSoldier, nullptr)) sprite->soldier_ = nullptr;
}

void CombatSoldier::AttachWithView(UnitSprite& sprite) {
    DetachView();
    if (sprite.soldier_) sprite.soldier_->DetachView();
    m_sprSoldier = &sprite;
    sprite.soldier_ = this;
    sprite.Reset();
}

void CombatSoldier::PlayEffect(int effect, int anchor) {
    if (m_sprSoldier && effect > 0) m_sprSoldier->PlayEffect(effect, anchor);
}
void CombatSoldier::PlayLoopEffect(int effect, int anchor, int key) {
    if (m_sprSoldier) m_sprSoldier->PlayLoopEffect(effect, anchor, key);
}
void CombatSoldier::StopLoopEffect(int effect, int key) {
    if (m_sprSoldier) m_sprSoldier->StopLoopEffect(effect, key);
}
void CombatSoldier::ShowMiss() {
    if (m_sprSoldier && field->m_bAnimate) m_sprSoldier->PlayString("未命中", UnitSprite::TextStyle::MISS);
}

void CombatSoldier::UpdateSprite() {
    if (m_sprSoldier && m_way.duration > 0) m_sprSoldier->SetPosition(DisplayedPosition(), false);
}

}  // namespace battle
