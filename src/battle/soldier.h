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

// The rule by which a stack chooses the enemy that it walks to.
enum class MOVE_TARGET { NEAREST_ENEMY = 1, RANGED_FIRST = 2, FARTHEST_ENEMY = 3 };

class CombatSoldier : public BuffOwner {
  public:
    CombatSoldier(const SoldierInfo& info, CombatLog& log);
    ~CombatSoldier() override;

    const SoldierInfo info;
    const bool isfly;

    double count = 0;      // soldiers alive
    double initCount = 0;  // count at the start of the round
    double hp = 0;         // hit points of the top soldier
    int initPos = 0;       // start slot
    double revive = 0;     // hit points that effects granted for a revival while the stack was dying

    bool isSummon = false;
    int summoneffectId = 0, summonTag = 0;

    HexTile* tile = nullptr;  // during a step already the next tile
    HexTile* deadTile = nullptr;  // the tile on which the stack died
    Point position;
    double moveEndTime = -1;  // combat time at which its latest step ended; -1 before the first

    std::vector<SkillPtr> skills;  // active skills by priority
    std::vector<SkillPtr> enterSkills;

    std::vector<CounterTarget> counterAtkTargets;  // attacks to counter

    bool Alive() const { return count > 0; }
    bool IsDead() const { return m_status == UNIT_STATUS::DEAD; }
    bool Revivable() const;  // alive, or the tile on which it died is free
    bool IsConfused() const { return m_tSPCondition.CONFUSED > 0; }
    UNIT_STATUS Status() const { return m_status; }

    // Takes (negative) or gives hit points, half a millisecond later. Gains are increased by the unit's
    // healing amplification unless `noAmplify` is set.
    void Damage(double amount, bool critical = false, bool noAmplify = false);
    bool CanBeKill(double amount) const;
    // Revives a dead stack on that tile.
    void DoRevive(double amount, HexTile& where);

    void SwitchStatus(UNIT_STATUS status);
    CombatSoldier* FindMoveTarget(int rule = 0);  // `rule`: a MOVE_TARGET; 0: the template's own rule
    void ShapeChange() { m_shapeSeen = 0; }  // makes the stack choose a new target at its next step
    int GetSurroundSoldierAmount(int mask, int range) const;  // `mask`: 1 own side, 2 other side, 3 both
    bool IsMarkedFor(const CombatSoldier& attacker) const;
    double SkillReach(const CombatSkill& skill) const;
    // Range of the stack's normal attack.
    double BaseReach() const { return info.baseRange + GetSPParam(SP_PARAMS::SKILL_RANGE); }

    // Where the stack is now, also between two hexes. While an effect pulls the stack, this is already its
    // destination.
    Point GetPosition() const;
    void SetPosition(Point point, bool animated);
    // Moves the displayed stack, which can't act until it has arrived.
    void Glide(Point from, Point to, double ms);

    // Starts a new round: clears effects and position, and adds the hero's attack and defence.
    void Reset(const CombatHero* hero);
    void InitSkill();
    void OccupyTile(HexTile& where);

    // The sprite that displays the stack, if any.
    UnitSprite* m_sprSoldier = nullptr;
    void AttachWithView(UnitSprite& sprite);
    void DetachView();
    void PlayEffect(int effect, int anchor);
    void PlayLoopEffect(int effect, int anchor, int key);
    void StopLoopEffect(int effect, int key);
    void ShowMiss();
    void UpdateSprite();  // called every displayed frame

    script::Value ScriptGet(std::string_view name) override;
    const script::Methods* ScriptMethods() const override;
    std::string ScriptName() const override { return "soldier"; }

    bool TryEnterSkill();
    void CheckActions();  // checks for possible actions now and repeatedly while the stack waits
    void OnSkillEnded();

  protected:
    void OnBuffChange() override;

  private:
    struct Change {
        double amount;
        bool critical;
        BuffOwner* enemy;
    };
    void LeaveStatus(UNIT_STATUS status);
    void EnterStatus(UNIT_STATUS status);
    void StartWaiting();
    void StartDying();
    void FinishDying();
    void ReviveWith(double amount);
    void ApplyChanges();
    void Apply(const Change& change);
    void LoseHitPoints(double amount);
    void GainHitPoints(double amount);
    double HpPerSoldier() const;
    Point DisplayedPosition() const;  // a point on the way while the stack moves

    void Arrive();
    void CheckWaitStatus();
    bool TryCounterAttack();
    bool TrySkill();
    void UseSkill(const SkillPtr& skill, UNIT_STATUS status);
    void RefreshSkill();
    void TryMove();
    void StartMove(HexTile& step);
    int ResolveMoveRule(int rule) const;
    CombatSoldier* PickMoveTarget(int rule) const;
    bool HasEnemyInReach() const;
    // Stacks that this one attacks: the other side's, or those of its own side while it is confused.
    const std::vector<std::shared_ptr<CombatSoldier>>& Enemies() const;

    UNIT_STATUS m_status = UNIT_STATUS::DEAD;
    TinyTimer m_statusTimer, m_damageTimer, m_refreshTimer;
    std::vector<Change> m_changes;
    SkillPtr m_skillInUse;
    std::vector<CounterTarget> m_counterNow;
    CombatSoldier* m_moveTarget = nullptr;
    int m_shapeSeen = 0;
    struct {
        Point from, to;
        double start = 0, duration = 0;  // combat time in ms; duration 0: the stack stands still
    } m_way;
    bool m_glides = false;  // an effect moves the stack along m_way, not a step of its own
    UnitFields m_shown;
};
using SoldierPtr = std::shared_ptr<CombatSoldier>;

}  // namespace battle
