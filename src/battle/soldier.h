// A stack of soldiers of one kind.
#pragma once
#include <vector>

#include "battle/buff/owner.h"
#include "battle/map.h"
#include "battle/skill.h"
#include "battle/teaminfo.h"
#include "battle/timer.h"
#include "battle/unitfields.h"

namespace battle {

class UnitSprite;

// Whom a stack walks to.
enum class MOVE_TARGET { NEAREST_ENEMY = 1, RANGED_FIRST = 2, FARTHEST_ENEMY = 3 };

class CombatSoldier : public BuffOwner {
  public:
    CombatSoldier(const SoldierInfo& info, CombatLog& log);
    ~CombatSoldier() override;

    const SoldierInfo info;
    const bool isfly;

    double count = 0;      // soldiers alive
    double initCount = 0;  // at the start of the round
    double hp = 0;         // of the top soldier
    int initPos = 0;       // start slot
    double revive = 0;     // hit points gathered while dying

    bool isSummon = false;
    int summoneffectId = 0, summonTag = 0;

    HexTile* tile = nullptr;  // while it walks, the one that is reserved for it
    HexTile* deadTile = nullptr;  // where it fell
    Point position;
    double moveEndTime = -1;  // combat time of its last move's end; -1 before the first

    std::vector<SkillPtr> skills;  // active ones by priority
    std::vector<SkillPtr> enterSkills;

    std::vector<CounterTarget> counterAtkTargets;  // hits to answer

    bool Alive() const { return count > 0; }
    bool IsDead() const { return m_status == UNIT_STATUS::DEAD; }
    bool Revivable() const;  // alive, or nobody stands where it fell
    bool IsConfused() const { return m_tSPCondition.CONFUSED > 0; }
    UNIT_STATUS Status() const { return m_status; }

    // Hit points to lose (negative) or to gain; applied half a millisecond later. Gains are raised by the
    // unit's own amplification unless told otherwise.
    void Damage(double amount, bool critical = false, bool noAmplify = false);
    bool CanBeKill(double amount) const;
    // Brings a dead stack back on that tile.
    void DoRevive(double amount, HexTile& where);

    void SwitchStatus(UNIT_STATUS status);
    CombatSoldier* FindMoveTarget(int rule = 0);  // MOVE_TARGET; 0: the template's own rule
    void ShapeChange() { m_shapeSeen = 0; }  // it looks for a new move target at its next move
    int GetSurroundSoldierAmount(int mask, int range) const;  // 1: own side, 2: the other one
    bool MarkedFor(const CombatSoldier& attacker) const;
    double Reach(const CombatSkill& skill) const;
    double BaseReach() const {
        return info.baseRange + GetSPParam(SP_PARAMS::SKILL_RANGE);
    }  // of its normal attack

    Point GetPosition() const;  // on its way while it moves; one that is pulled is where it belongs
    void SetPosition(Point point, bool animated);
    void Glide(Point from, Point to, double ms);  // it acts again when it has arrived

    // A new round: its effects and its place are gone. The hero's strength is added to its own.
    void Reset(const CombatHero* hero);
    void InitSkill();
    void TakePlace(HexTile& where);

    // The sprite, if there is one.
    UnitSprite* m_sprSoldier = nullptr;
    void AttachWithView(UnitSprite& sprite);
    void DetachView();
    void PlayEffect(int effect, int anchor);
    void PlayLoopEffect(int effect, int anchor, int key);
    void StopLoopEffect(int effect, int key);
    void ShowMiss();
    void UpdateSprite();  // every shown frame

    script::Value ScriptGet(std::string_view name) override;
    const script::Methods* ScriptMethods() const override;
    std::string ScriptName() const override { return "soldier"; }

    bool TryEnterSkill();
    void LookAround();  // now, and then again and again while it waits
    void SkillEnded();

  protected:
    void OnBuffChange() override;

  private:
    struct Change {
        double amount;
        bool critical;
        BuffOwner* enemy;
    };
    void Leave(UNIT_STATUS status);
    void Enter(UNIT_STATUS status);
    void Wait();
    void Dying();
    void Dead();
    void RiseAgain(double amount);
    void ApplyChanges();
    void Apply(const Change& change);
    void Lose(double amount);
    void Gain(double amount);
    double WholeHp() const;  // of one soldier
    Point OnItsWay() const;  // as it is shown

    void Arrive();
    void CheckWaitStatus();
    bool TryCounterAttack();
    bool TrySkill();
    void UseSkill(const SkillPtr& skill, UNIT_STATUS status);
    void RefreshSkill();
    void TryMove();
    void StartMove(HexTile& step);
    int MoveRule(int rule) const;
    CombatSoldier* PickMoveTarget(int rule) const;
    bool EnemyInReach() const;
    const std::vector<std::shared_ptr<CombatSoldier>>& Enemies() const;  // its own side while it is confused

    UNIT_STATUS m_status = UNIT_STATUS::DEAD;
    TinyTimer m_statusTimer, m_damageTimer, m_refreshTimer;
    std::vector<Change> m_changes;
    SkillPtr m_skillInUse;
    std::vector<CounterTarget> m_counterNow;
    CombatSoldier* m_moveTarget = nullptr;
    int m_shapeSeen = 0;
    struct {
        Point from, to;
        double start = 0, duration = 0;  // combat time, ms; duration 0: it stands
    } m_way;
    bool m_glides = false;  // it was moved along m_way without a step of its own
    UnitFields m_shown;
};
using SoldierPtr = std::shared_ptr<CombatSoldier>;

}  // namespace battle
