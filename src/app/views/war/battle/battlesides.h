// The two sides of a battle for a city: flags, names and remaining teams, and the player's buttons for
// joining.
#pragma once
#include <functional>
#include <vector>

#include "engine/button.h"
#include "engine/loadingbar.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "rules/records/records.h"

class BattleSides {
  public:
    explicit BattleSides(Scope& view);
    void ShowDefender(int64_t country, int64_t teams);  // country 0: unowned
    void ShowAttackers(const std::vector<int64_t>& countries, int64_t teams,
                       const char* nobodys = "怪物攻城");
    void HideAttackers();
    // Offers to send teams: to attack, or to defend a city of the player's country.
    void ShowDispatchButton(int64_t cityId);
    void ShowDefendButton(bool isPossible, std::function<void()> tapped);

  private:
    struct Side {
        Side(Scope& view, const char* icon, const char* flag, const char* name, const char* amount,
             const char* bar)
            : icon(view, icon), flag(view, flag), name(view, name), amount(view, amount), bar(view, bar) {}
        void Show(const std::string& picture, int64_t country, const std::string& text, int64_t teams);
        Member<engine::Node> icon, flag;
        Member<engine::Text> name;
        Maybe<engine::Text> amount;
        Maybe<engine::LoadingBar> bar;
        int64_t teams = 0;
    };
    void UpdateBars();
    Side defence_, attack_;
    Member<engine::Button> btAtk_, btDef_;
};

// The countries whose bits are set in "attackCountry" of a battle. The lowest bit is country 1.
std::vector<int64_t> AttackersOf(int64_t bits);
