// Base class for battles that the server has already decided and the player
// only watches. They load, run and end without input.
#pragma once
#include "app/models/combat/combatmanager.h"
#include "app/views/combat/battlescreen.h"
#include "app/views/combat/combatboard.h"
#include "app/views/combat/uicombattiny.h"

class WatchedBattle : public ViewBase, public BattleScreen {
  public:
    enum class SceneStatus { NONE = 0, LOAD = 1, COMBAT = 2, RESULT = 3 };
    SceneStatus m_nSceneStatus = SceneStatus::NONE;
    int resLoaded = 0, resTotal = 0;  // loaded and total art files of the two teams
    std::shared_ptr<UICombatTiny> m_uiCombat;

    battle::CombatField* Field() const override { return board->Field(); }
    engine::Vec2 ToBoard(engine::Vec2 world) const override { return board->ToLocal(world); }
    bool IsDeploying() const override { return false; }
    void StartRound() override {}
    script::Value ScriptGet(std::string_view name) override;

  protected:
    void CreateBoard();
    void Load(const FieldPtr& field, bool scenery, std::function<void()> loaded);
    void ShowHud(const char* viewName);
    void StartFight();  // call this when all figures are ready
    virtual void OnFightOver() = 0;

    std::shared_ptr<CombatBoard> board;

  private:
    engine::NodePtr m_uiCombatNode;
};

// Seconds of the fight that have been played, including the introduction.
int64_t PlayedSeconds(const battle::CombatField& field);
