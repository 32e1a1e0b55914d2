// The board of a battle with all that stands and flies on it. It shows what the battle tells; the screen
// around it says when units come and go.
//
// Its own points are those of the battle, so that a battle runs the same on every screen.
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
    static constexpr engine::Vec2 middle{960, 540};  // of every board; the screen puts it on its own middle
    CombatBoard();
    ~CombatBoard() override;

    // Around the board.
    struct Events {
        std::function<void()> fieldLost, roundOver, battleOver;
        std::function<void(bool isDefend)> heroEnters;
        std::function<battle::BattleHud*()> hud;
    } events;

    // The ground is built once; without scenery it is tiles alone.
    void Show(const std::shared_ptr<battle::CombatField>& field, bool scenery = true);
    battle::CombatField* Field() const { return field_.get(); }
    std::shared_ptr<battle::CombatField> FieldPtr() const { return field_; }

    // Puts the board on the middle of a screen, its effects over all, and ends the battle with it. Gives the node between
    // them, for the display.
    engine::NodePtr StandOn(engine::Node& screen);

    void AddUnits();  // of the two teams that fight now
    void AddUnit(battle::CombatSoldier& soldier,
                 const SoldierSpritePtr& sprite);  // a figure that stood elsewhere
    void RemoveUnits();
    const std::vector<SoldierSpritePtr>& Units() const { return m_tSoldiers; }
    SoldierSpritePtr UnitAt(const battle::HexTile& tile) const;
    void StartCombat();  // once every figure is ready
    void Clear();  // nothing flies any more, the living stand still
    void HideCounts() { counts_->SetVisible(false); }

    // The tiles where the attacking side may start, by slot from 1.
    const std::vector<engine::NodePtr>& Markers() const { return markers_; }
    void ShowMarkers(bool shown);
    engine::Vec2 Centre(const battle::Hex& hex) const;

    void FieldLost() override;
    void RoundOver() override { events.roundOver(); }
    void BattleOver() override { events.battleOver(); }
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

    // Effects over the whole screen: shown above the display.
    engine::NodePtr fieldAnima;

  private:
    void Tremble();  // the picture alone: the fight goes on
    void BuildGround(bool scenery);
    void AddBackground();
    void FitScreen();
    void AddObstacles();
    engine::NodePtr Place(const std::string& picture, const battle::Hex& hex);

    std::shared_ptr<battle::CombatField> field_;
    engine::NodePtr m_nodeProjectile, counts_;
    std::shared_ptr<void> screenChange_;
    const std::shared_ptr<void> awake_ = engine::KeepAwake();
    std::vector<SoldierSpritePtr> m_tSoldiers;
    std::vector<engine::NodePtr> markers_;
    bool built_ = false;
};
