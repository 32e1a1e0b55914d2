#include "app/controls/app.h"
#include "app/controls/popup.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/steplists.h"
#include "config/lands.h"
#include "engine/button.h"
#include "engine/text.h"
#include "rules/army/forecast.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

constexpr double closeForce = 0.8;

// Shown after a lost fight: how close it was, and what made the difference.
class UIContrastStrong final : public ViewBase {
    Members<Text> ndAlloc{*this, "ndAlloc"};
    Member<Button> btnContrast{*this, "btnContrast"}, btnGoto{*this, "btnGoto"};

    void onCreate(CallArgs) override {
        const auto& [ownTeams, enemyTeams] = Combats().GetCachedBattleTeam();
        const script::Table own = ownTeams.AsTable(), enemies = enemyTeams.AsTable();
        const config::landplace building = Combats().GetCachedBattleBuilding();
        const std::string words = building.losemsg();
        const double ours = FightPowerOf(own), theirs = FightPowerOf(enemies);
        const int hint = !words.empty() ? 3 : ours > 0 && ours >= theirs * closeForce ? 1 : 2;
        ndAlloc.ShowOnly(hint);
        if (hint == 3) ndAlloc[3].SetText(GetDesc(words));

        const script::Table steps = building.goto_();
        btnGoto->SetVisible(static_cast<bool>(steps));
        btnGoto->OnClick([steps] { Steps().DoTaskTmplGoTo(steps); });
        btnContrast->SetVisible(!steps);
        btnContrast->OnClick([this, own, enemies] {
            if (!own || !enemies) return;
            CloseSecondaryView(*this);
            AppStatic->createView("combat.uicombatcontrast", own, enemies);
        });
    }
};

const ViewClass contrastStrongView{"combat.uicontraststrong",
                                   {.layout = "ui/combat/combat_contrast_strong.csb", .popup = true},
                                   Make<UIContrastStrong>};

}  // namespace
