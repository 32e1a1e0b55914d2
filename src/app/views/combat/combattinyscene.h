// "combat.combattinyscene": a single fight inside another screen. Figures and portraits that the screen
// already shows walk to their positions and fight. The fight speeds up if it falls behind the server's fight.
#pragma once
#include "app/views/combat/watchedbattle.h"

class CombatTinyScene final : public WatchedBattle {
  public:
    struct Fight {
        FieldPtr field;
        std::function<void(battle::RESULT)> ended;
        std::function<void()> complete;  // runs after the closing animation and removes the view
        std::vector<engine::NodePtr> attackers, defenders;  // SoldierSprites and nodes with a hero's skeleton
        double startTime = 0;  // start of the server's fight, in server time
    };
    // Starts the fight, with the board centred on the parent's origin.
    void Play(engine::Node& parent, Fight fight);

  private:
    struct Portrait {
        std::weak_ptr<engine::Node> node;
        std::string path;
        bool isDefend;
    };
    void onCreate(CallArgs) override { CreateBoard(); }
    void OnFightOver() override;
    void CollectFigures(const std::vector<engine::NodePtr>& nodes, bool isDefend);
    SoldierSpritePtr FigureFor(const battle::CombatSoldier& soldier) const;
    void WalkOntoBoard(const SoldierSpritePtr& sprite, const battle::CombatSoldier& soldier);
    void ShowLoading();
    void StartWhenReady();
    void CatchUpWithServer();
    void WalkOff(const SoldierSpritePtr& sprite);
    void WalkOff(engine::Node& portrait, const std::string& path, bool won);

    Fight fight_;
    std::vector<SoldierSpritePtr> figures_[2];  // by side, empty after the start of the fight
    std::vector<Portrait> portraits_;
    size_t waiting_ = 0;  // number of walking figures, plus 1 while art is loading
};
