// What a battle tells those who show it. Nothing comes back, so that a shown battle runs like any other.
#pragma once
#include <string>

#include "battle/hex.h"
#include "battle/skilltmpl.h"

namespace battle {

class BuffOwner;
class CombatField;
class CombatSoldier;

// The figure of a stack with its count bar. It belongs to one stack; whichever of the two goes first lets go
// of the other.
class UnitSprite {
  public:
    UnitSprite() {}
    virtual ~UnitSprite();
    UnitSprite(const UnitSprite&) = delete;
    UnitSprite& operator=(const UnitSprite&) = delete;
    CombatSoldier* Soldier() const { return soldier_; }

    virtual void PlayAnimation(const std::string& name, bool loop, double speed = 1) = 0;
    virtual void SetDirection(double dx) = 0;  // looks left when negative
    virtual void SetPosition(Point point, bool animated) = 0;
    virtual void PlayEffect(int effect, int anchor) = 0;
    virtual void PlayEffect(const std::string& effect,
                            int anchor) = 0;  // one of the program's own: "combatappear"
    virtual void PlayLoopEffect(int effect, int anchor, int key) = 0;
    virtual void StopLoopEffect(int effect, int key) = 0;
    virtual void ShowAsSummon() = 0;  // half transparent, without its card
    virtual void SetTimeScale(double scale) = 0;
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    virtual void Reset() = 0;

    virtual void AddCost(bool critical, double change) = 0;  // soldiers lost or gained
    enum class TextStyle { NAME = 0, MISS = 2 };
    virtual void PlayString(const std::string& text, TextStyle style) = 0;  // a source text, shown translated
    virtual void ShowCount(bool shown) = 0;
    virtual void ShowFall(BuffOwner* by) = 0;  // nobody's blow: an effect's

  private:
    friend class CombatSoldier;
    CombatSoldier* soldier_ = nullptr;
};

// The display around the board.
class BattleHud {
  public:
    virtual ~BattleHud() = default;
    virtual void PushCombatEffect(const SkillTmpl& tmpl, double level, int speType, bool isDefend) = 0;
    virtual void FloatHeroMsg(const std::string& text, bool isDefend) = 0;
    virtual void FloatWeaponMsg(const std::string& text, bool isDefend, int pos) = 0;
    virtual void PlayHeroSkillUseEffect(int effect, bool isDefend, int index) = 0;
    virtual void PlayWeaponSkillUseEffect(int effect, const std::string& animation, bool isDefend,
                                          int pos) = 0;
    virtual Point GetHeroSkillInitPos(bool isDefend, int index) = 0;  // where a projectile is drawn from
    virtual Point GetWeaponSkillInitPos(bool isDefend, int pos) = 0;
};

struct ProjectileShow {
    int resid;
    double reswidth;  // above 0: a beam of that width
    double time;  // seconds
    Point start, end, control1, control2;
    double startAngle, endAngle;
    bool isDefend;
};

class BattleView {
  public:
    BattleView() {}
    virtual ~BattleView();
    BattleView(const BattleView&) = delete;
    BattleView& operator=(const BattleView&) = delete;

    virtual void FieldLost() = 0;  // another view shows the field now
    virtual void RoundOver() = 0;  // the battle goes on
    virtual void BattleOver() = 0;
    virtual void CreateSoldierSprite(CombatSoldier& soldier, bool isDefend) = 0;  // attaches a sprite to it
    virtual void CreateProjectile(const ProjectileShow& projectile) = 0;
    virtual void CreateBackProjectile(const ProjectileShow& projectile) = 0;
    virtual void CreateFieldAnima(const std::string& folder, const std::string& animation, bool isDefend) = 0;
    virtual void PlayFieldEffect(int effect, Point position, int zorder) = 0;
    virtual void PlayEnterEffect(bool isDefend) = 0;
    virtual void PlayBuffEffect() = 0;
    virtual void PlayHeroAttr(bool isDefend) = 0;
    virtual void ResortZOrder() = 0;
    virtual void SetTimeScale(double scale) = 0;  // of every sprite
    virtual void Pause() = 0;  // sprites and projectiles
    virtual void Resume() = 0;
    virtual BattleHud* Hud() = 0;  // may be none

  private:
    friend class CombatField;
    CombatField* shown_ = nullptr;
};

}  // namespace battle
