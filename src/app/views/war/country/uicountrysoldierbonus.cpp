#include "engine/text.h"
#include "rules/tables/localization.h"
#include "rules/war/fiefyields.h"

using namespace engine;

namespace {

struct Race : Scope {
    Member<Text> lbRace{*this, "lbRace"};
    Members<Text> lbBonus{*this, "lbBonus"};  // damage, health, magic
};

// The bonuses for soldiers from the player's fiefs.
class UICountrySoldierBonus final : public ViewBase {
    Members<Race> lyRace{*this, "lyRace"};

    void onCreate(CallArgs) override {
        FiefYields yields = SumFiefYields();
        int64_t race = 0;
        for (Race& row : lyRace) {
            row.lbRace->SetText(GetDesc("soldierRace", ++race));
            for (size_t i = 1; i <= 3; ++i)
                row.lbBonus[static_cast<int>(i)].SetText("+" + script::Value(yields.bonus[race][i]).Text());
        }
    }
};

const ViewClass countrySoldierBonusView{"war.country.uicountrysoldierbonus",
                                        {.layout = "ui/country/soldier_bonus.csb", .popup = true},
                                        Make<UICountrySoldierBonus>};

}  // namespace
