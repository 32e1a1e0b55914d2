// What hints of all kinds of buildings share.
#pragma once
#include "app/controls/hintbase.h"
#include "engine/button.h"

// Level and number of the teams that guard a building; false when nobody does.
bool ShowGuards(const script::Table& building, engine::Text& level, engine::Text& teams);
// Some layouts write it into a text of its own, btnVisitText.
void SetActionTitle(engine::Button& button, const std::string& title);
// A function given to a hint takes the place of all that the player could do there. True when there is one.
bool ShowGo(HintBase& hint, engine::Button& btnGo, const script::Value& go);
