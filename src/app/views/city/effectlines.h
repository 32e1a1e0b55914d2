// Fills a layout's lines with the effects of a building.
#pragma once
#include "app/controls/rowplaces.h"
#include "engine/richtext.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "rules/city/buildingtexts.h"

inline void ShowEffects(engine::Text& title, const Members<engine::RichText>& lines,
                        const BuildingState& building) {
    const TextStack stack(NodesOf(lines));
    title.SetText(BuildingInfoTitle(InfoKindOf(building)));
    int number = 0;
    for (engine::RichText& line : lines) {
        std::string effect = BuildingInfoLine(building, ++number);
        line.SetText(effect);
        line.SetVisible(!effect.empty());
    }
    stack.Place();
}
