#include "app/views/worldmap/ui/buildinghints.h"

#include "app/controls/binding.h"
#include "base/log.h"
#include "rules/army/combatteammgr.h"

bool ShowGuards(const script::Table& building, engine::Text& level, engine::Text& teams) {
    const int64_t monster = building.Int("monsterId");
    if (monster <= 0) return false;
    const script::Table guards = GetManager<CombatTeamMgr>().GetMonsterTemplate(monster);
    if (!guards) return printMismatch("can't find monster template %d", monster), true;
    int count = 0;
    for (const char* team : {"team1", "team2", "team3"}) count += guards.Int(team) > 0;
    SetLocalString(level, guards.Int("level"));
    SetLocalString(teams, count);
    return true;
}

bool ShowGo(HintBase& hint, engine::Button& btnGo, const script::Value& go) {
    const bool isGiven = go.type() == script::Type::Function;
    btnGo.SetVisible(isGiven);
    if (isGiven)
        btnGo.OnClick([&hint, call = go.AsFunction()] {
            hint.HideHint();
            call();
        });
    return isGiven;
}

void SetActionTitle(engine::Button& button, const std::string& title) {
    const std::string name = button.StoredName() + "Text";
    if (const auto text = button.Parent() ? button.Parent()->Find<engine::Text>(name) : nullptr)
        return text->SetText(title);
    button.SetTitle(title);
}
