// What hints of all kinds of buildings share.
#pragma once
#include <optional>

#include "app/controls/hintbase.h"
#include "engine/button.h"

struct Guards {
    int64_t level = 0;
    int teams = 0;
};
// Who guards a building: nothing when nobody does, or no table tells of them.
std::optional<Guards> GuardsOf(const script::Table& building);
// Their level and number; false when nobody guards it.
bool ShowGuards(const script::Table& building, engine::Text& level, engine::Text& teams);
// Some layouts write it into a text of its own, btnVisitText.
void SetActionTitle(engine::Button& button, const std::string& title);
// A function given to a hint takes the place of all that the player could do there; anything else takes it away. True for both.
bool ShowGo(HintBase& hint, engine::Button& btnGo, const script::Value& go);
