// Who fights for a city: flags, names and the teams that are left, and the player's way to join in.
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
    void ShowDefender(int64_t country, int64_t teams);  // country 0: nobody's
    void ShowAttackers(const std::vector<int64_t>& countries, int64_t teams,
                       const char* nobodys = "怪物攻城");
    void HideAttackers();
    void OfferDispatch(int64_t cityId);  // to attack, or to defend a city of the player's country
    void OfferDefence(bool isPossible, std::function<void()> tapped);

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
    void Compare();
    Side defence_, attack_;
    Member<engine::Button> btAtk_, btDef_;
};

// Countries whose bits are set in a battle's `attackCountry`; the lowest bit is country 1.
std::vector<int64_t> AttackersOf(int64_t bits);
