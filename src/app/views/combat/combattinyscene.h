// "combat.combattinyscene": one fight inside another screen. Figures and portraits that the screen shows
// already walk to their places and fight; the fight keeps up with the server's.
#pragma once
#include "app/views/combat/watchedbattle.h"

class CombatTinyScene final : public WatchedBattle {
  public:
    struct Fight {
        FieldPtr field;
        std::function<void(battle::RESULT)> ended;
        std::function<void()> complete;                     // after the closing animation: remove the view
        std::vector<engine::NodePtr> attackers, defenders;  // SoldierSprites, and nodes that show skeletons
        double startTime = 0;  // of the server's fight, on its clock
    };
    // The middle of the board is the parent's origin.
    void Play(engine::Node& parent, Fight fight);

  private:
    struct Portrait {
        std::weak_ptr<engine::Node> node;
        std::string path;
        bool isDefend;
    };
    void onCreate(CallArgs) override { MakeStage(); }
    void Over() override;
    void TakeIn(const std::vector<engine::NodePtr>& nodes, bool isDefend);
    SoldierSpritePtr Figure(const battle::CombatSoldier& soldier) const;
    void WalkOn(const SoldierSpritePtr& sprite, const battle::CombatSoldier& soldier);
    void ShowLoading();
    void Ready();
    void KeepUp();
    void WalkOff(const SoldierSpritePtr& sprite);
    void WalkOff(engine::Node& portrait, const std::string& path, bool won);

    Fight fight_;
    std::vector<SoldierSpritePtr> figures_[2];  // by side, until the fight starts
    std::vector<Portrait> portraits_;
    size_t waiting_ = 0;  // for figures on their way, and for the art
};
