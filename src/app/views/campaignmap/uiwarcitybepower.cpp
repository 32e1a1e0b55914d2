// Compares the player's teams with the defenders of a fief: "campaignmap.uiwarcitybepower" (city).
#include "app/controls/popup.h"
#include "app/views/base/features.h"
#include "app/views/combat/uipreparemanypeoplenode.h"
#include "app/views/war/battle/battleteam.h"
#include "config/lands.h"
#include "engine/button.h"
#include "record/army.h"
#include "record/guide.h"
#include "rules/army/combatteammgr.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// The monster that the server has chosen for the player, or the city's garrison.
std::vector<script::Table> FindDefendingTeams(int64_t city, size_t most) {
    constexpr int64_t fiefMonster = 6;
    const auto chosen = OneRecord<record::dsTempData>({.param = fiefMonster});
    return chosen && CombatTeams().GetMonsterTemplate(chosen->value())
               ? CombatTeams().GetTeamInfoListByMonster(chosen->value())
               : GarrisonOf(city, most);
}

class UIWarCityBePower final : public ViewBase {
    Members<Node> leftNode{*this, "leftNode"}, rightNode{*this, "rightNode"};
    // These texts are set here because a challenge to the castellan uses the same layout with other texts.
    Maybe<Text> lbTitle{*this, "lbTitle"}, lbOwn{*this, "lbOwn"};
    Member<Button> btClose{*this, "btClose"}, btnCancel{*this, "btnCancel"}, btnCombat{*this, "btnCombat"};

    void onCreate(CallArgs args) override {
        const int64_t city = args[0].Int();
        if (lbTitle) lbTitle->SetText(GetDesc("开辟封地"));
        if (lbOwn) lbOwn->SetText(GetDesc("我方部队"));
        for (int i = 1; i <= leftNode.Count(); ++i) {
            const auto team = OneRecord<record::team>({.pos = i});
            if (team) Show(leftNode[i], CombatTeams().GetTeamInfoByData(team->dataId()), false);
        }
        const std::vector<script::Table> defenders =
            FindDefendingTeams(city, static_cast<size_t>(rightNode.Count()));
        for (int i = 1; i <= rightNode.Count(); ++i) {
            const size_t place = static_cast<size_t>(i - 1);
            Show(rightNode[i], place < defenders.size() ? defenders[place] : script::Table(), true);
        }
        for (Button* button : {&*btClose, &*btnCancel})
            button->OnClick([this] { CloseSecondaryView(*this); });
        btnCombat->OnClick([this, city, defenders] {
            OpenFeature("campaignmap.uiwarcitybepowerwait", city,
                        defenders.empty() ? script::Table() : defenders.front());
            CloseSecondaryView(*this);
        });
    }

    static void Show(Node& slot, const script::Table& team, bool isDefender) {
        slot.SetVisible(static_cast<bool>(team));
        if (team) AddTeamCard(slot)->ShowTeamInfo(team, isDefender);
    }
};

const ViewClass warCityBePowerView{"campaignmap.uiwarcitybepower",
                                   {.layout = "ui/combat/prepare_many_people.csb", .popup = true},
                                   Make<UIWarCityBePower>};

}  // namespace
