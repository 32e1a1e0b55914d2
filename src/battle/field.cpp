#include "battle/field.h"

#include <algorithm>

#include "base/log.h"

namespace battle {

CombatField::CombatField(const FightSetup& setup)
    : m_random(*m_log),
      m_BuffGetter(setup.buffs),
      m_tables(setup.tables),
      m_rules(setup.rules),
      m_source(setup.source),
      m_protect(setup.protect),
      m_fMaxTime(setup.maxTime),
      m_bAnimate(setup.isAnimated),
      isCamera(setup.isCamera),
      m_reports(setup.reports),
      editerTestCombat(setup.editorTest),
      m_bSyncRecord(setup.isReported),
      m_tReward(setup.reward ? setup.reward
                             : script::Table::New({{"exp", 0}, {"drops", script::Table::New()}})),
      m_tMap(setup.map ? std::make_shared<CombatMap>(setup.map) : nullptr),
      m_tAtkArmy(setup.attack.empty() ? nullptr : NewArmy(setup.attack)),
      m_tDefArmy(NewArmy(setup.defence)),
      m_startSlots(setup.startSlots),
      m_isAuto(setup.isAuto),
      m_nInitSeed(setup.seed) {
    m_random.m_nSeed = setup.seed;
    m_log->gathers = setup.gathersLog;
    if (!editerTestCombat) return;
    m_random.alwaysZero = true;
    m_log->watch = [this](const std::string& text) {
        if (!text.starts_with("edtCbt:")) return;
        auto& lines = editerTestCombat->log;
        lines[std::to_string(lines.size() + 1)] = base::Format("%d:%s", m_logicFrame, text.substr(6));
    };
}
CombatField::~CombatField() {
    ClearTimers();
    AttachWithView(nullptr);
}

bool CombatField::RefusesChange() const {
    if (IsRunning()) printErrorWithoutThrow("Still in combat!");
    return IsRunning();
}

// Copies the descriptions, since each team sorts its own.
ArmyPtr CombatField::NewArmy(const std::vector<TeamInfoPtr>& teams) const {
    std::vector<TeamPtr> made;
    for (const TeamInfoPtr& info : teams)
        made.push_back(std::make_shared<CombatTeam>(std::make_shared<TeamInfo>(*info), m_log));
    return std::make_shared<CombatArmy>(std::move(made));
}

void CombatField::SetAtkArmy(const std::vector<TeamInfoPtr>& teams) {
    if (RefusesChange()) return;
    m_tAtkTeam = nullptr;  // the team belongs to the old army
    m_tAtkArmy = teams.empty() ? nullptr : NewArmy(teams);
}

bool CombatField::CanBegin() const {
    return CheckValid() && m_tAtkArmy->GetCombatTeam() && m_tDefArmy->GetCombatTeam();
}

CombatHero* CombatField::GetTeamHero(bool isDefend) const {
    const CombatTeam* team = GetTeam(isDefend);
    return team ? team->m_tHero.get() : nullptr;
}

void CombatField::ClearTimers() {
    m_combatTimers.Clear();
    m_logicTimers.Clear();
    m_casts.clear();
}

void CombatField::Reset() {
    ClearTimers();
    m_nFieldStatus = FIELD_STATUS::IDLE;
    m_nCurRound = 1;
    m_random.m_nSeed = m_nInitSeed;
    m_bCombatEnd = m_bBattleEnd = notStart = m_bStepping = m_bPaused = false;
    m_nResult = RESULT::NONE;
    m_nResults.clear();
}

void CombatField::ReStart(bool keepSeed) {
    if (!keepSeed) m_nInitSeed = Random::NextSeed(m_nInitSeed);
    Reset();
    for (const ArmyPtr& army : {m_tAtkArmy, m_tDefArmy})
        if (army) army->ReStart();
    m_bAllTimeOut = false;
    m_nCombatUseTime = 0;
}

void CombatField::PrepareCombat(const std::vector<int>& startSlots) {
    if (!CheckValid()) return;
    ClearTimers();
    m_nFieldStatus = FIELD_STATUS::IDLE;
    m_nFrameStatus = FRAME_STATUS::START;
    m_bCombatEnd = m_bTimeOut = m_bStepping = false;
    m_frame = m_logicFrame = 0;
    m_nCombatTime = m_nCombatLogicTime = m_fCombatUseTime = m_fCombatLogicTime = 0;
    m_tMap->Reset();
    m_tAtkTeam = m_tAtkArmy->GetCombatTeam();
    m_tDefTeam = m_tDefArmy->GetCombatTeam();
    if (!m_tAtkTeam || !m_tDefTeam) return;
    m_tAtkTeam->Reset(*this, false);
    m_tDefTeam->Reset(*this, true);
    const size_t round = static_cast<size_t>(m_nCurRound - 1);
    m_tAtkTeam->SetUp(startSlots.empty() && round < m_startSlots.size() ? m_startSlots[round] : startSlots);
    m_tDefTeam->SetUp({});
    AddTimeOutBuff();
}

bool CombatField::IsHaveTimeOut() const {
    const int source = m_source & 255;
    return source == FIELD_SOURCE::War ||
           (source >= FIELD_SOURCE::WarCastellan && source <= FIELD_SOURCE::Abyss);
}

void CombatField::AddTimeOutBuff() {
    if (!IsHaveTimeOut()) return;
    for (bool isDefend : {false, true})
        if (CombatHero* hero = GetTeamHero(isDefend)) hero->CreateBuff(*hero, TIMEOUT_BUFF::TRIGGER_BUFF, 1);
}

void CombatField::CombatEnd() {
    CheckTriggerAll(TRIG_TIMING::COMBAT_END);
    const bool attackOut = m_bTimeOut || m_tAtkTeam->AllDead(), defenceOut = m_tDefTeam->AllDead();
    m_tAtkTeam->isOut = attackOut;
    m_tDefTeam->isOut = defenceOut;
    m_tAtkTeam->winTimes += !attackOut;
    m_tDefTeam->winTimes += !defenceOut;
    m_nResults.push_back(m_bTimeOut ? 3 : attackOut && !defenceOut ? 2 : 1);
    m_bAllTimeOut = m_bAllTimeOut || m_bTimeOut;
    m_nCombatUseTime += m_nCombatTime;
    m_bCombatEnd = true;
    m_nFieldStatus = FIELD_STATUS::COMBATEND;
    ++m_nCurRound;
    for (const ArmyPtr& army : {m_tAtkArmy, m_tDefArmy}) army->NextTeam(m_rules != RULES::NORMAL);
    if (m_bSyncRecord && m_reports) m_reports->CombatEnd(*this);
    if (CheckBattleEnd() || (editerTestCombat && editerTestCombat->isEnd))
        BattleEnd();
    else if (BattleView* view = View())
        view->OnRoundOver();
}

bool CombatField::CheckBattleEnd() const {
    if (!m_tAtkArmy || !m_tDefArmy) return true;  // an army is missing
    const CombatArmy &attack = *m_tAtkArmy, &defence = *m_tDefArmy;
    if (attack.IsAllDead() || defence.IsAllDead()) return true;
    const int attackWins = attack.GetWinTimes(), defenceWins = defence.GetWinTimes();
    if (m_rules == RULES::ALLWIN) return defenceWins > 0 || attackWins >= defence.totalCount();
    if (m_rules != RULES::BO3) return false;
    const int attackNeeds = defence.totalCount() / 2 + 1, defenceNeeds = attack.totalCount() / 2 + 1;
    const int roundsLeft = std::min(attack.livingCount(), defence.livingCount());
    return attackWins >= attackNeeds || defenceWins >= defenceNeeds || attackWins + roundsLeft < attackNeeds;
}

RESULT CombatField::DecideResult() const {
    if (!m_tAtkArmy || !m_tDefArmy) return RESULT::NONE;
    const CombatArmy &attack = *m_tAtkArmy, &defence = *m_tDefArmy;
    bool won = false;
    if (m_rules == RULES::BO3)
        won = attack.GetWinTimes() >= defence.totalCount() / 2 + 1;
    else if (m_rules == RULES::ALLWIN)
        won = attack.GetWinTimes() >= defence.totalCount();
    else
        won = !std::all_of(attack.m_tTeamList.begin(), attack.m_tTeamList.end(),
                           [](const TeamPtr& team) { return team->isOut; });
    return won ? RESULT::WIN : RESULT::LOSE;
}

void CombatField::BattleEnd(bool giveUp, bool isNotStarted) {
    notStart = isNotStarted;
    m_bBattleEnd = true;
    m_nResult = giveUp ? RESULT::GIVEUP : DecideResult();
    m_nFieldStatus = FIELD_STATUS::BATTLEEND;
    if (!m_bAnimate) return;
    if (m_nCurRound > 1) {
        if (BattleView* view = View()) view->OnBattleOver();
        return;
    }
    if (!m_reports) return;
    if (m_bSyncRecord) m_reports->BattleEnd(*this);
    m_reports->CombatResult(*this);
}

CombatSoldier* CombatField::CreateSummonCreature(const SoldierInfo& info, bool isDefend, double count,
                                                 HexTile& tile) {
    CombatSoldier& soldier = GetTeam(isDefend)->AddSummoned(info, count);
    if (tile.m_tSoldier)
        printMismatch("create summon creature on occupied tile");
    else
        soldier.OccupyTile(tile);
    ShapeChange();
    if (m_sceneCombat) {
        m_sceneCombat->CreateSoldierSprite(soldier, isDefend);
        if (soldier.m_sprSoldier) soldier.m_sprSoldier->ShowAsSummon();
    }
    return &soldier;
}

CombatSoldier* CombatField::CreateSummonCreature(int tmplid, double star, double level, bool isDefend,
                                                 double count, HexTile& tile) {
    const std::optional<SoldierInfo> info = GetSoldierInfo(tmplid, star, level);
    return info ? CreateSummonCreature(*info, isDefend, count, tile) : nullptr;
}

void CombatField::KeepSkillAlive(const SkillPtr& skill) {
    std::erase_if(m_casts, [](const SkillPtr& cast) { return !cast->IsInUse(); });
    m_casts.push_back(skill);
}

void CombatField::ResetLog(bool gather) {
    m_log->m_gatherInfo.clear();
    m_log->gathers = gather;
}

}  // namespace battle
