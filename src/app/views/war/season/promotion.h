// The promotion to the next war level, which takes place between two seasons.
#pragma once
#include "engine/button.h"
#include "packages/mvc/viewbase.h"
#include "rules/war/seasonscore.h"

bool HasChosenPromotion();  // the player has chosen the promotion
// A tap on the button asks for confirmation and sends the request, or tells why there can't be a promotion.
// `closedText` is the text of the question until enough players are promoted for the next war level to open.
void SetUpPromotion(ViewBase& view, engine::Button& button, const SeasonScore& season,
                    const std::string& closedText);
