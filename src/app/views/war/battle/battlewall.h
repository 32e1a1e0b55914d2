// The wall of a besieged city: whole or broken, with its flag, how much of it stands, and what a hit took.
#pragma once
#include <functional>
#include <optional>

#include "app/views/war/uiwarbattledurable.h"
#include "engine/loadingbar.h"

class BattleWall {
  public:
    // Names of the layout: what holds the wall, its bar, the bar's text.
    BattleWall(Scope& view, const char* wall = "ndWallAnima", const char* bar = "pgDurable",
               const char* label = "lbDurable");

    struct Strength {
        double now = 0, most = 0;
        double whole = 0;  // of the plain wall: at half of it the wall looks broken
    };
    void Show(const Strength& strength);
    // It shakes, then shows its new strength.
    void Hit(double amount, std::optional<double> devotion, const Strength& left);
    void Shake();
    void Blast(const char* effect, std::function<void()> ended = nullptr);  // with its noise
    void Strike(std::function<void()> arrived);  // something flies at it, then it bursts
    engine::Node& Root() { return *wall_; }

  private:
    engine::Node& Part(engine::NodePtr& part, engine::Vec2 place, int z);

    Member<engine::Node> wall_;
    Maybe<engine::Node> flagPlace_, numberPlace_;  // else they stand on the wall
    Member<engine::LoadingBar> bar_;
    Member<engine::Text> label_;
    Strength strength_;
    engine::NodePtr stones_, flag_, blast_, strike_;
    std::shared_ptr<UIWarbattleDurable> number_;
};
