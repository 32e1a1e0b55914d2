#include "app/controls/app.h"
#include "app/controls/popup.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/steplists.h"
#include "app/views/combat/waystogrow.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "engine/text.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

constexpr double closeForce = 0.8;

// After a lost fight: how far the player was from winning, and a way to do better.
class UIContrastStrong final : public ViewBase {
    Members<Text> ndAlloc{*this, "ndAlloc"};
    Member<Button> btnContrast{*this, "btnContrast"}, btnGoto{*this, "btnGoto"};
    struct Way : Scope {
        Member<Node> tuijian{*this, "tuijian"};
    };
    Members<Way> btWay{*this, "btWay"};

    static double Power(const script::Table& teams) {
        double sum = 0;
        for (int i = 1; i <= teams.Length(); ++i) sum += teams.Sub(i).Number("fightPower");
        return sum;
    }

    void onCreate(CallArgs) override {
        const auto& [ownTeams, enemyTeams] = Combats().GetCachedBattleTeam();
        const script::Table own = ownTeams.AsTable(), enemies = enemyTeams.AsTable();
        const script::Table building = Combats().GetCachedBattleBuilding();
        const std::string words = building.Text("losemsg");
        const double ours = Power(own), theirs = Power(enemies);
        const int hint = !words.empty() ? 3 : ours > 0 && ours >= theirs * closeForce ? 1 : 2;
        for (int i = 1; i <= ndAlloc.Count(); ++i) ndAlloc[i].SetVisible(i == hint);
        if (hint == 3) ndAlloc[3].SetText(GetDesc(words));

        const script::Table steps = building.Sub("goto");
        btnGoto->SetVisible(static_cast<bool>(steps));
        btnGoto->OnClick([steps] { Steps().DoTaskTmplGoTo(steps); });
        btnContrast->SetVisible(!steps);
        OfferWays(steps ? std::vector<WayToGrow>() : FindWaysToBeat(own.Sub(1), enemies.Sub(1)));
        btnContrast->OnClick([this, own, enemies] {
            if (!own || !enemies) return;
            CloseSecondaryView(*this);
            AppStatic->createView("combat.uicombatcontrast", own, enemies);
        });
    }

    void OfferWays(const std::vector<WayToGrow>& ways) {
        constexpr size_t offered = 2;
        for (Way& way : btWay) way.Root().SetVisible(false);
        for (size_t i = 0; i < std::min(ways.size(), offered); ++i) {
            Way& way = btWay[ways[i].number];
            way.Root().SetVisible(true);
            way.tuijian->SetVisible(ways[i].recommended);
            BindWay(way.RootAs<Button>(), ways[i]);
        }
    }
};

const ViewClass contrastStrongView{"combat.uicontraststrong",
                                   {.layout = "ui/combat/combat_contrast_strong.csb", .popup = true},
                                   Make<UIContrastStrong>};

}  // namespace
