// The promotion to the next war level, which takes place between two seasons.
#pragma once
#include "engine/button.h"
#include "packages/mvc/viewbase.h"
#include "rules/war/seasonscore.h"

bool HasChosenPromotion();
// A tap on the button asks for confirmation and sends the request, or tells why there can't be a promotion.
// The next war level opens when enough players are promoted. Until then the confirmation shows `closedText`.
void SetUpPromotion(ViewBase& view, engine::Button& button, const SeasonScore& season,
                    const std::string& closedText);
