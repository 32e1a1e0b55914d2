// The player's teams beside those who defend a fief: "campaignmap.uiwarcitybepower" (parent, city).
#include "app/controls/app.h"
#include "app/controls/component/popup.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/base/features.h"
#include "app/views/combat/teamorder.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatteammgr.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

// A monster that the server has set, or the city's garrison, each team as strong as the season's world.
std::vector<script::Table> Defenders(int64_t city, size_t most) {
    constexpr int64_t fiefMonster = 6;
    std::vector<script::Table> teams;
    const RecordPtr chosen = OneRecord("dsTempData", {{"param", fiefMonster}});
    if (const script::Table monster =
            chosen ? CombatTeams().GetMonsterTemplate(chosen->Int("value")) : script::Table()) {
        for (const char* team : {"team1", "team2", "team3"})
            if (monster.Int(team) > 0) teams.push_back(CombatTeams().GetTeamInfoByTmpl(monster.Int(team)));
        return teams;
    }
    for (const script::Entry& entry : War().GetWarCityArmyTmpl(city).Entries()) {
        const script::Table row = entry.value.AsTable();
        for (int64_t i = 0; i < row.Int("amount") && teams.size() < most; ++i) {
            script::Table team = CombatTeams().GetTeamInfoByTmpl(row.Int("teamId"));
            Battles().ApplyPlayerLvMonster(team, row.Int("teamId"), War().OreLevel());
            teams.push_back(team);
        }
    }
    return teams;
}

class UIWarCityBePower final : public ViewBase {
    struct Slot : Scope {
        Members<TeamLine> teamNode{*this, "teamNode"};
    };
    Members<Slot> leftNode{*this, "leftNode"}, rightNode{*this, "rightNode"};
    Member<Button> btClose{*this, "btClose"}, btnCancel{*this, "btnCancel"}, btnCombat{*this, "btnCombat"};

    void onCreate(CallArgs args) override {
        for (int i = 1; i <= leftNode.Count(); ++i) {
            const RecordPtr team = OneRecord("team", {{"pos", i}});
            Show(leftNode[i], team ? CombatTeams().GetTeamInfoByData(team->dataId()) : script::Table());
        }
        const std::vector<script::Table> defenders =
            Defenders(args[0].Int(), static_cast<size_t>(rightNode.Count()));
        for (int i = 1; i <= rightNode.Count(); ++i)
            Show(rightNode[i], static_cast<size_t>(i) <= defenders.size()
                                   ? defenders[static_cast<size_t>(i - 1)]
                                   : script::Table());
        for (Button* button : {&*btClose, &*btnCancel})
            button->OnClick([this] { CloseSecondaryView(*this); });
        btnCombat->OnClick([this, city = args[0].Int(), defenders] {
            OpenFeature("campaignmap.uiwarcitybepowerwait", city,
                        defenders.empty() ? script::Table() : defenders.front());
            CloseSecondaryView(*this);
        });
    }

    static void Show(Slot& slot, const script::Table& team) {
        slot.Root().SetVisible(static_cast<bool>(team));
        if (!team) return;
        const script::Table hero = team.Sub("heroInfo");
        slot.teamNode[1].ShowHero(script::Table::New(
            {{"tmplId", hero.Sub("template")["tmplid"]}, {"star", hero["star"]}, {"level", hero["level"]}}));
        slot.teamNode[1].soldiers.ShowTeamInfo(team);
    }
};

const ViewClass view{"campaignmap.uiwarcitybepower",
                     {.layout = "ui/city/city_bepower.csb", .popup = true, .modal = true},
                     Make<UIWarCityBePower>};

}  // namespace
