// Interfaces between a battle and its display. The display never changes the course of a battle.
#pragma once
#include <string>

#include "battle/hex.h"
#include "battle/skilltmpl.h"

namespace battle {

class BuffOwner;
class CombatField;
class CombatSoldier;

// The sprite of a stack with its count bar. Sprite and stack point to each other; whichever is destroyed
// first clears the other's pointer.
class UnitSprite {
  public:
    UnitSprite() {}
    virtual ~UnitSprite();
    UnitSprite(const UnitSprite&) = delete;
    UnitSprite& operator=(const UnitSprite&) = delete;

    virtual void PlayAnimation(const std::string& name, bool loop, double speed = 1) = 0;
    virtual void SetDirection(double dx) = 0;  // negative: faces left
    virtual void SetPosition(Point point, bool animated) = 0;
    virtual void PlayEffect(int effect, int anchor) = 0;
    // For effects of the program itself, like "combatappear".
    virtual void PlayEffect(const std::string& effect, int anchor) = 0;
    virtual void PlayLoopEffect(int effect, int anchor, int key) = 0;
    virtual void StopLoopEffect(int effect, int key) = 0;
    virtual void ShowAsSummon() = 0;  // semi-transparent, and as a figure instead of a card
    virtual void SetTimeScale(double scale) = 0;
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    virtual void Reset() = 0;

    // `change`: number of soldiers, negative for losses.
    virtual void AddCost(bool critical, double change) = 0;
    enum class TextStyle { NAME = 0, MISS = 2 };
    // `text` is translated for display.
    virtual void PlayString(const std::string& text, TextStyle style) = 0;
    virtual void ShowCount(bool shown) = 0;
    virtual void ShowDeath(BuffOwner* by) = 0;  // `by`: the attacker; null when an effect killed the stack

  private:
    friend class CombatSoldier;
    CombatSoldier* soldier_ = nullptr;
};

// The display around the board: heroes, weapons and their skills.
class BattleHud {
  public:
    virtual ~BattleHud() = default;
    virtual void PushCombatEffect(const SkillTmpl& tmpl, double level, int speType, bool isDefend) = 0;
    virtual void FloatHeroMsg(const std::string& text, bool isDefend) = 0;
    virtual void FloatWeaponMsg(const std::string& text, bool isDefend, int pos) = 0;
    virtual void PlayHeroSkillUseEffect(int effect, bool isDefend, int index) = 0;
    virtual void PlayWeaponSkillUseEffect(int effect, const std::string& animation, bool isDefend,
                                          int pos) = 0;
    virtual Point GetHeroSkillInitPos(bool isDefend, int index) = 0;  // start point of projectiles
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

    virtual void OnFieldLost() = 0;  // another view has taken over the battle
    virtual void OnRoundOver() = 0;  // called when a round has ended and the battle goes on
    virtual void OnBattleOver() = 0;
    // Creates a sprite and attaches it to `soldier`.
    virtual void CreateSoldierSprite(CombatSoldier& soldier, bool isDefend) = 0;
    virtual void CreateProjectile(const ProjectileShow& projectile) = 0;
    virtual void CreateBackProjectile(const ProjectileShow& projectile) = 0;
    virtual void CreateFieldAnima(const std::string& folder, const std::string& animation, bool isDefend) = 0;
    virtual void PlayFieldEffect(int effect, Point position, int zorder) = 0;
    virtual void PlayEnterEffect(bool isDefend) = 0;
    virtual void PlayBuffEffect() = 0;
    virtual void PlayHeroAttr(bool isDefend) = 0;
    virtual void ResortZOrder() = 0;
    virtual void SetTimeScale(double scale) = 0;  // applies to all sprites
    virtual void Pause() = 0;  // pauses sprites and projectiles
    virtual void Resume() = 0;
    virtual BattleHud* Hud() = 0;  // may be null

  private:
    friend class CombatField;
    CombatField* shown_ = nullptr;
};

}  // namespace battle
