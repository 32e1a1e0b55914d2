// Runs a round, one logic frame at a time.
#include <algorithm>
#include <cmath>

#include "base/log.h"
#include "battle/buff/effect.h"
#include "battle/field.h"

namespace battle {
namespace {

constexpr double longestRound = 3600;  // seconds; upper limit for m_fMaxTime
constexpr double introduction = 2000;  // ms
constexpr double buffsShown = 500, heroesShown = 1300;

double FrameTime(int frame) { return std::floor(frame * FIELD_CONFIG::UPDATE_DT * 1000); }

}  // namespace

template <class Visit>
void CombatField::ForEachUnit(const Visit& visit) {
    for (CombatTeam* team : {m_tAtkTeam, m_tDefTeam}) {
        if (!team) continue;
        if (team->m_tHero) visit(*team->m_tHero);
        for (size_t i = 0; i < team->m_tSoldiers.size(); ++i)
            visit(*team->m_tSoldiers[i]);  // by index, since `visit` may add soldiers
    }
}

void CombatField::CheckTriggerAll(TRIG_TIMING timing) {
    ForEachUnit([timing](BuffOwner& unit) { unit.CheckTrigger(timing); });
}

void CombatField::StartCombat(bool sync) {
    if (!CheckValid() || !m_tAtkTeam || !m_tDefTeam) return;
    if (m_nFieldStatus != FIELD_STATUS::IDLE) {
        printErrorWithoutThrow("Please Reset Field Before Start Combat!");
        return;
    }
    m_nFieldStatus = FIELD_STATUS::COMBAT;
    m_bSyncRecord = sync;
    const std::vector<std::string> old = std::exchange(m_log->m_gatherInfo, {});
    if (m_log->debug || m_log->editor)
        for (const std::string& line : old) printInfo(" reset log %s", line);
    LogStart();
    if (sync && m_reports) m_reports->RoundStart(*this);
    if (m_bAnimate || m_isAuto) return;
    while (IsRunning()) RunFrame();
}

void CombatField::FightToTheEnd() {
    while (!m_bBattleEnd && CanBegin()) {
        PrepareCombat();
        StartCombat(m_bSyncRecord);
        while (IsRunning()) RunFrame();
    }
}

void CombatField::LogStart() {
    if (!m_log->gathers) return;
    m_log->Write("field", "seed:%u current:%u", m_nInitSeed, m_random.m_nSeed);
    ForEachUnit([this](BuffOwner& unit) {
        std::string text;
        for (int i = 0; i < ATTR_TYPE_COUNT; ++i)
            if (const auto type = static_cast<ATTR_TYPE>(i); unit.attributes.Has(type))
                text += base::Format(" %s=%f", AttrKey(type), unit.attributes[type]);
        m_log->Write("field", "unit:%d attributes:%s", unit.id, text);
        text.clear();
        for (const EffectPtr& effect : unit.Buffs()) text += base::Format(" %d", effect->m_tTmpl->tmplid);
        m_log->Write("field", "unit:%d buffs:%s", unit.id, text);
        if (const CombatSoldier* soldier = unit.AsSoldier(); soldier && soldier->tile)
            m_log->Write("field", "unit:%d tile:%d,%d", unit.id, soldier->tile->m_tCoord.q,
                         soldier->tile->m_tCoord.r);
    });
}

void CombatField::Step(double seconds) {
    if (!m_bPaused && !m_isAuto) Update(seconds * m_nTimeScale);
}

void CombatField::Update(double seconds) {
    constexpr double rounding = 0.000001;
    if (!IsRunning() || m_bStepping) return;
    m_fCombatUseTime += seconds;
    while (IsRunning() && !m_bStepping &&
           (m_frame + 1) * FIELD_CONFIG::UPDATE_DT <= m_fCombatUseTime + rounding)
        RunFrame();
    BattleView* view = View();
    if (!view) return;
    for (CombatTeam* team : {m_tAtkTeam, m_tDefTeam})
        for (const SoldierPtr& soldier : team->m_tSoldiers) soldier->UpdateSprite();
    view->ResortZOrder();
}

void CombatField::RunFrame() {
    m_bStepping = true;
    m_nCombatTime = FrameTime(++m_frame);
    if (IsFighting()) {
        m_nCombatLogicTime = FrameTime(++m_logicFrame);
        m_fCombatLogicTime = m_logicFrame * FIELD_CONFIG::UPDATE_DT;
    }
    if (IsRoundOver()) {
        m_bStepping = false;
        return CombatEnd();
    }
    if (m_nFrameStatus == FRAME_STATUS::START) {
        if (m_frame == 1) StartRound();
        ShowIntroduction();
        if (m_nCombatTime >= FrameTime(1) + introduction) m_nFrameStatus = FRAME_STATUS::ENTER_SKILLS;
    } else if (m_nFrameStatus == FRAME_STATUS::ENTER_SKILLS) {
        UseEnterSkills();
    } else if (m_nFrameStatus == FRAME_STATUS::WAIT_ENTER_SKILLS) {
        bool busy = false;
        ForEachUnit([&busy](BuffOwner& unit) {
            const CombatSoldier* soldier = unit.AsSoldier();
            // Dazed stacks don't delay the fight: a daze ends by the logic clock, which only runs during the
            // fight.
            busy = busy || (soldier && soldier->Status() != UNIT_STATUS::WAIT && !soldier->IsDead() &&
                            soldier->m_tSPCondition.DAZE == 0);
        });
        if (!busy) StartFight();
    }
    for (double time : {m_nCombatTime, m_nCombatTime + 1}) m_combatTimers.RunDueTimers(time);
    if (m_nFrameStatus != FRAME_STATUS::START)
        for (double time : {m_nCombatLogicTime, m_nCombatLogicTime + 1}) m_logicTimers.RunDueTimers(time);
    m_bStepping = false;
}

bool CombatField::IsRoundOver() {
    m_bTimeOut = !(m_nCombatLogicTime < std::min(m_fMaxTime, longestRound) * 1000);
    return m_bTimeOut || m_tAtkTeam->AllDead() || m_tDefTeam->AllDead() ||
           (editerTestCombat && editerTestCombat->isEnd);
}

void CombatField::StartRound() {
    CheckTriggerAll(TRIG_TIMING::COMBAT_START);
    CheckEffectAnima();
    if (BattleView* view = View())
        for (bool isDefend : {false, true}) view->PlayEnterEffect(isDefend);
}

void CombatField::ShowIntroduction() {
    BattleView* view = View();
    if (!view) return;
    const double before = FrameTime(m_frame - 1);
    if (before < buffsShown && m_nCombatTime >= buffsShown) view->PlayBuffEffect();
    if (before < heroesShown && m_nCombatTime >= heroesShown)
        for (bool isDefend : {false, true}) view->PlayHeroAttr(isDefend);
}

void CombatField::UseEnterSkills() {
    bool used = false;
    for (CombatTeam* team : {m_tAtkTeam, m_tDefTeam})
        for (size_t i = 0; i < team->m_tSoldiers.size(); ++i) used |= team->m_tSoldiers[i]->TryEnterSkill();
    if (used)
        m_nFrameStatus = FRAME_STATUS::WAIT_ENTER_SKILLS;
    else
        StartFight();
}

void CombatField::StartFight() {
    CheckTriggerAll(TRIG_TIMING::COMBAT_ACTION);
    m_nFrameStatus = FRAME_STATUS::FIGHT;
    for (CombatTeam* team : {m_tAtkTeam, m_tDefTeam}) team->StartFight();
}

}  // namespace battle
