// The board of a battle with its units, projectiles and effects. It displays the battle's events. The screen
// that contains it decides when units are added and removed.
//
// Its coordinates are those of the battle, so that a battle runs identically on every screen size.
#pragma once
#include <functional>
#include <vector>

#include "app/views/combat/soldiersprite.h"
#include "battle/field.h"
#include "engine/image.h"
#include "engine/window.h"
#include "rules/army/battlefields.h"

class CombatBoard final : public engine::Node, public battle::BattleView {
  public:
    // Centre of every board, which is placed in the centre of the screen.
    static constexpr engine::Vec2 middle{960, 540};
    CombatBoard();
    ~CombatBoard() override;

    // Callbacks to the screen that contains the board.
    struct Events {
        std::function<void()> fieldLost, roundOver, battleOver;
        std::function<void(bool isDefend)> heroEnters;
        std::function<battle::BattleHud*()> hud;
    } events;

    // Shows a battle. The ground is built only once; without `scenery` it consists of tiles only.
    void Show(const std::shared_ptr<battle::CombatField>& field, bool scenery = true);
    battle::CombatField* Field() const { return field_.get(); }
    std::shared_ptr<battle::CombatField> FieldPtr() const { return field_; }

    // Adds the board to the centre of a screen, with full-screen effects on top. The battle ends when the
    // screen is cleaned up. Returns the node between board and effects, for the display (HUD).
    engine::NodePtr AddToScreen(engine::Node& screen);

    void AddUnits();  // adds the units of the two current teams
    void AddUnit(battle::CombatSoldier& soldier,
                 const SoldierSpritePtr& sprite);  // uses an existing figure
    void RemoveUnits();
    const std::vector<SoldierSpritePtr>& Units() const { return m_tSoldiers; }
    SoldierSpritePtr UnitAt(const battle::HexTile& tile) const;
    void StartCombat();  // starts the round when all figures are ready
    void Clear();  // removes projectiles and effects; living units stand still
    void HideCounts() { counts_->SetVisible(false); }

    // Markers of the attacking side's start positions, in the order of their slots.
    const std::vector<engine::NodePtr>& Markers() const { return markers_; }
    void ShowMarkers(bool shown);
    engine::Vec2 Centre(const battle::Hex& hex) const;

    void OnFieldLost() override;
    void OnRoundOver() override { events.roundOver(); }
    void OnBattleOver() override { events.battleOver(); }
    void CreateSoldierSprite(battle::CombatSoldier& soldier, bool isDefend) override;
    void CreateProjectile(const battle::ProjectileShow& projectile) override;
    void CreateBackProjectile(const battle::ProjectileShow& projectile) override;
    void CreateFieldAnima(const std::string& folder, const std::string& animation, bool isDefend) override;
    void PlayFieldEffect(int effect, battle::Point position, int zorder) override;
    void PlayEnterEffect(bool isDefend) override;
    void PlayBuffEffect() override;
    void PlayHeroAttr(bool isDefend) override;
    void ResortZOrder() override;
    void SetTimeScale(double scale) override;
    void Pause() override;
    void Resume() override;
    battle::BattleHud* Hud() override { return events.hud ? events.hud() : nullptr; }

    // Full-screen effects, shown above the display.
    engine::NodePtr fieldAnima;

  private:
    void ShakePicture();  // shakes only the picture; the fight continues
    void BuildGround(bool scenery);
    void AddBackground();
    void FitScreen();
    void AddObstacles();
    engine::NodePtr AddPicture(const std::string& picture, const battle::Hex& hex);

    std::shared_ptr<battle::CombatField> field_;
    engine::NodePtr m_nodeProjectile, counts_;
    std::shared_ptr<void> screenChange_;
    const std::shared_ptr<void> awake_ = engine::KeepAwake();
    std::vector<SoldierSpritePtr> m_tSoldiers;
    std::vector<engine::NodePtr> markers_;
    bool built_ = false;
};
