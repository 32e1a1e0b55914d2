// What the hints of different kinds of buildings share.
#pragma once
#include <optional>

#include "app/controls/hintbase.h"
#include "config/names/lands.h"
#include "engine/button.h"

struct Guards {
    int64_t level = 0;
    int teams = 0;
};
// The guards of a building. Empty if there are none, or if the tables don't contain them.
std::optional<Guards> GuardsOf(const config::landplace& building);
// Shows the guards' level and number of teams. Returns false if the building has no guards.
bool ShowGuards(const config::landplace& building, engine::Text& level, engine::Text& teams);
// Sets the title of a hint's button. Some layouts show the title in a separate text, e.g. "btnVisitText".
void SetActionTitle(engine::Button& button, const std::string& title);
// `go` replaces all other actions of a hint. A function runs when the player taps on `btnGo`; any other value
// leaves the hint without a button. Returns false if `go` is nil: the hint then keeps its own actions.
bool ReplaceActions(HintBase& hint, engine::Button& btnGo, const script::Value& go);
