// The step up to the next war level, which happens between two seasons.
#pragma once
#include "engine/button.h"
#include "packages/mvc/viewbase.h"
#include "rules/war/seasonscore.h"

bool HasRisen();  // the player has decided for it
// The button asks the player and then the server, or says what speaks against it; `closedText` asks while too few have risen.
void SetUpPromotion(ViewBase& view, engine::Button& button, const SeasonScore& season,
                    const std::string& closedText);
