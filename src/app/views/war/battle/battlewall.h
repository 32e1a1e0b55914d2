// The wall of a besieged city: whole or broken, with its flag, its remaining strength and the damage of a
// hit.
#pragma once
#include <functional>
#include <optional>

#include "app/views/war/uiwarbattledurable.h"
#include "engine/loadingbar.h"

class BattleWall {
  public:
    struct Stones {
        const char *skeleton, *idle, *struck;
    };
    struct Look {
        Stones whole, broken;
    };
    static constexpr Look onField{{"skeleton/ui/warwall", "wall_idle", "wall_damage01"},
                                  {"skeleton/ui/warwall", "wallpo_idle", "wallpo_damage01"}},
        onLine{{"skeleton/ui/warwall", "effect3", "effect1"},
               {"skeleton/ui/warbadblast", "effect3", "effect1"}};

    // `wall`, `bar` and `label` are names in the layout: the node that holds the wall, its bar and the bar's
    // text.
    BattleWall(Scope& view, const Look& look, const char* wall = "ndWallAnima", const char* bar = "pgDurable",
               const char* label = "lbDurable");

    struct Strength {
        double now = 0, most = 0;
        double whole = 0;  // full strength without bonuses; at half of it the wall looks broken
    };
    void Show(const Strength& strength);
    // Shakes the wall, then shows its new strength.
    void ShowDamage(double amount, std::optional<double> devotion, const Strength& left);
    void Shake();
    // Shows an explosion, with its sound.
    void PlayBlast(const char* effect, std::function<void()> ended = nullptr);
    // Plays a shot at the wall. `arrived` runs when it hits, before the explosion.
    void PlayStrike(std::function<void()> arrived);

  private:
    engine::Node& EnsurePart(engine::NodePtr& part, engine::Vec2 place, int z);
    bool IsBroken() const { return strength_.now <= strength_.whole / 2; }

    const Look& look_;
    Member<engine::Node> wall_;
    Maybe<engine::Node> flagPlace_, numberPlace_;  // by default they are on the wall itself
    Member<engine::LoadingBar> bar_;
    Member<engine::Text> label_;
    Strength strength_;
    engine::NodePtr stones_, flag_, blast_, strike_;
    std::shared_ptr<UIWarbattleDurable> number_;
};
