#include "app/views/worldmap/ui/buildinghints.h"

#include "app/controls/binding.h"
#include "base/log.h"
#include "config/lands.h"
#include "rules/army/combatteammgr.h"

std::optional<Guards> GuardsOf(const config::landplace& building) {
    const int64_t monster = building.monsterId();
    const config::guards row = monster > 0 ? CombatTeams().GetMonsterTemplate(monster) : nullptr;
    if (monster > 0 && !row) printMismatch("can't find monster template %d", monster);
    if (!row) return {};
    Guards guards{row.level()};
    for (const char* team : {"team1", "team2", "team3"}) guards.teams += row.Int(team) > 0;
    return guards;
}

bool ShowGuards(const config::landplace& building, engine::Text& level, engine::Text& teams) {
    if (const auto guards = GuardsOf(building)) {
        SetLocalString(level, guards->level);
        SetLocalString(teams, guards->teams);
    }
    return building.monsterId() > 0;
}

bool ReplaceActions(HintBase& hint, engine::Button& btnGo, const script::Value& go) {
    const script::Function call = go.AsFunction();
    btnGo.SetVisible(static_cast<bool>(call));
    if (call)
        btnGo.OnClick([&hint, call] {
            hint.HideHint();
            call();
        });
    return !go.IsNil();
}

void SetActionTitle(engine::Button& button, const std::string& title) {
    const std::string name = button.StoredName() + "Text";
    if (const auto text = button.Parent() ? button.Parent()->Find<engine::Text>(name) : nullptr)
        return text->SetText(title);
    button.SetTitle(title);
}
