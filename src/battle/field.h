// A battle between two armies, whose front teams fight round by round. The same seed gives the same battle.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "battle/army.h"
#include "battle/buff/templates.h"
#include "battle/display.h"
#include "battle/log.h"
#include "battle/map.h"
#include "battle/random.h"
#include "battle/status.h"
#include "battle/tables.h"
#include "battle/timer.h"

namespace battle {

namespace FIELD_CONFIG {
constexpr double UPDATE_DT = 1.0 / 30;  // seconds of a logic frame
}
// The part of the game that a fight belongs to (`m_source`).
namespace FIELD_SOURCE {
enum : int { Normal = 1, Raid, War, MapMonster, WarPathBreak, WarCastellan, WarServant, WarArena, Abyss };
}
enum class FIELD_STATUS { IDLE = 1, COMBAT = 2, COMBATEND = 3, BATTLEEND = 4 };
// Phases of a round.
enum class FRAME_STATUS { FIGHT = -1, START = 0, ENTER_SKILLS = 1, WAIT_ENTER_SKILLS = 2 };

// Reports battles to the server and closes them.
class BattleReports {
  public:
    virtual ~BattleReports() = default;
    virtual void RoundStart(CombatField& field) = 0;
    virtual void CombatEnd(CombatField& field) = 0;  // called after each round
    virtual void BattleEnd(CombatField& field) = 0;
    virtual void CombatResult(CombatField& field) = 0;  // called when the display has finished
};

// The editor's test of a single skill: every chance succeeds, and the fight ends after the skill was used.
struct EditorTest {
    std::map<std::string, std::string> log;  // log lines about the damage, with the keys "1", "2", ...
    bool skillUsed = false, isEnd = false;
};

struct FightSetup {
    MapTmplPtr map;
    uint32_t seed = 1;
    RULES rules = RULES::NORMAL;
    int source = 0;       // FIELD_SOURCE
    double maxTime = 180;  // seconds of logic time per round
    int protect = 0;
    std::vector<TeamInfoPtr> attack, defence;  // the attackers may follow later: SetAtkArmy()
    std::vector<std::vector<int>> startSlots;  // of the attacking stacks, by round

    bool gathersLog = false;
    bool isAnimated = false;  // Step() advances the fight
    bool isAuto = false;      // the caller advances the fight with Update()
    bool isCamera = false;    // whether this is a replay
    bool isReported = false;  // whether the server is told about the fight
    script::Table reward;     // of a replay
    std::shared_ptr<EditorTest> editorTest;

    std::shared_ptr<BuffGetter> buffs;
    std::shared_ptr<CombatTables> tables;
    BattleReports* reports = nullptr;

    // Sets `rules` and `source` from the single number that tables and messages use for both.
    void SetPackedSource(int packed) { rules = static_cast<RULES>(packed / 256), source = packed % 256; }
};

class CombatField : public script::Object {
    const std::shared_ptr<CombatLog> m_log = std::make_shared<CombatLog>();

  public:
    explicit CombatField(const FightSetup& setup);
    ~CombatField() override;
    CombatField(const CombatField&) = delete;
    CombatField& operator=(const CombatField&) = delete;

    void SetAtkArmy(const std::vector<TeamInfoPtr>& teams);  // refused while a round is running
    bool CheckValid() const { return m_tMap && m_tAtkArmy && m_tDefArmy; }
    bool CanBegin() const;  // valid, and each side has a team left

    void Reset();  // returns to round 1 and the first seed; aborts a running round
    // Starts a round by placing the front teams. The slots replace those of the setup for the attacking stacks.
    void PrepareCombat(const std::vector<int>& startSlots = {});
    void StartCombat(bool sync = true);  // without a display, runs to the end of the round
    void FightToTheEnd();  // runs all rounds that are left, also those of an animated fight
    void Update(double seconds);  // advances the combat time
    // Called every program frame. Applies the time scale. Does nothing while paused or if the caller advances
    // the fight.
    void Step(double seconds);
    void ReStart(bool keepSeed = false);
    void BattleEnd(bool giveUp = false, bool notStart = false);
    bool CheckBattleEnd() const;

    CombatTeam* GetTeam(bool isDefend) const { return isDefend ? m_tDefTeam : m_tAtkTeam; }
    CombatHero* GetTeamHero(bool isDefend) const;

    double RandomNum(double n) { return m_random.RandomNum(n); }
    template <class T>
    T TakeRandomElement(
        std::vector<T>& left) {  // removes and returns a random element; `left` must not be empty
        const auto place =
            left.begin() + static_cast<std::ptrdiff_t>(RandomNum(static_cast<double>(left.size())));
        const T drawn = *place;
        left.erase(place);
        return drawn;
    }
    Random m_random;

    // Clocks in ms. Lifetimes and cooldowns use the logic clock, which only runs in the fighting phase.
    double m_nCombatTime = 0, m_nCombatLogicTime = 0;
    TinyTimerQueue m_combatTimers, m_logicTimers;

    void CheckTriggerAll(TRIG_TIMING timing);
    void ShapeChange() { m_nShapeCount = (m_nShapeCount & 16777215) + 1; }
    int m_nShapeCount = 1;
    bool IsFighting() const { return m_nFrameStatus == FRAME_STATUS::FIGHT; }

    CombatSoldier* CreateSummonCreature(const SoldierInfo& info, bool isDefend, double count, HexTile& tile);
    CombatSoldier* CreateSummonCreature(int tmplid, double star, double level, bool isDefend, double count,
                                        HexTile& tile);
    void KeepSkillAlive(const SkillPtr& skill);  // keeps a skill alive that runs without being held by a unit

    // Templates.
    const std::shared_ptr<BuffGetter> m_BuffGetter;
    const std::shared_ptr<CombatTables> m_tables;
    SkillTmplPtr GetSoldierSkillTmpl(int id) const { return m_tables->GetSoldierSkillTmpl(id); }
    ProjectileTmplPtr GetProjectileTmpl(int id) const { return m_tables->GetProjectileTmpl(id); }
    std::optional<SoldierInfo> GetSoldierInfo(int tmplid, double star, double level) const {
        return m_tables->GetSoldierInfo(tmplid, star, level);
    }

    // Settings, see FightSetup.
    const RULES m_rules;
    const int m_source, m_protect;
    const double m_fMaxTime;
    const bool m_bAnimate, isCamera;
    BattleReports* const m_reports;  // null: nothing is reported
    const std::shared_ptr<EditorTest> editerTestCombat;  // null: a real fight

    // State.
    bool m_bSyncRecord;  // the battle is reported to the server
    void StopReports() { m_bSyncRecord = false; }
    FIELD_STATUS m_nFieldStatus = FIELD_STATUS::IDLE;
    FRAME_STATUS m_nFrameStatus = FRAME_STATUS::START;
    bool m_bCombatEnd = false, m_bBattleEnd = false, notStart = false;
    int m_nCurRound = 1;
    RESULT m_nResult = RESULT::NONE;
    // How each round ended. 3: the time ran out, 2: only the defending team is left, 1: anything else.
    std::vector<int> m_nResults;
    bool m_bAllTimeOut = false;  // at least one round ran out of time

    // Filled by the code that reports the battle.
    const script::Table m_tReward;  // rewards of the battle: {exp, drops, ...}
    const script::Table svrRoundRes = script::Table::New();  // the server's results of the rounds

    double m_nCombatUseTime = 0;  // ms; sum of all finished rounds
    double m_fCombatUseTime = 0;  // seconds of the current round, including its introduction
    double m_fCombatLogicTime = 0;  // seconds of logic time in the current round
    double m_nTimeScale = 1;

    std::shared_ptr<CombatMap> m_tMap;
    ArmyPtr m_tAtkArmy, m_tDefArmy;
    CombatTeam *m_tAtkTeam = nullptr, *m_tDefTeam = nullptr;

    // Display.
    BattleView* m_sceneCombat = nullptr;
    void AttachWithView(BattleView* view);
    BattleView* View() const { return m_bAnimate ? m_sceneCombat : nullptr; }
    BattleHud* Hud() const { return View() ? View()->Hud() : nullptr; }
    void PlayFieldEffect(int effect, Point position, FIELD_EFF_ZORDER zorder);
    void SetTimeScale(double scale);
    void Pause();
    void Resume();

    CombatStatus GetCombatStatus() const;
    void SetCombatStatus(const CombatStatus& status);  // `status` must come from a battle of the same armies

    bool IsHaveTimeOut() const;  // whether long rounds escalate

    const std::shared_ptr<CombatLog>& GetLog() const { return m_log; }
    void ResetLog(bool gather);

    const script::Methods* ScriptMethods() const override;
    std::string ScriptName() const override { return "battle"; }

  private:
    void RunFrame();
    bool IsRunning() const { return m_nFieldStatus == FIELD_STATUS::COMBAT; }
    bool RefusesChange() const;
    ArmyPtr NewArmy(const std::vector<TeamInfoPtr>& teams) const;
    void StartRound();
    bool IsRoundOver();
    void CombatEnd();
    void UseEnterSkills();
    void StartFight();
    void ShowIntroduction();
    void CheckEffectAnima();
    void AddTimeOutBuff();
    void ClearTimers();
    void LogStart();
    RESULT DecideResult() const;
    template <class Visit>
    void ForEachUnit(const Visit& visit);

    const std::vector<std::vector<int>> m_startSlots;
    const bool m_isAuto;
    uint32_t m_nInitSeed;
    int m_frame = 0, m_logicFrame = 0;  // frames in the current round, and in its fighting phase
    bool m_bPaused = false;
    bool m_bStepping = false;  // stays true when an error aborted a frame, which stops the round
    bool m_bTimeOut = false;  // the current round has run out of time
    std::vector<SkillPtr> m_casts;
};

}  // namespace battle
