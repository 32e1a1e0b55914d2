// The colours of qualities 1 to 6, of soldiers' grades 1 to 3, and of tired war teams.
#pragma once
#include <optional>
#include <string>

#include "engine/text.h"

engine::Color GetQualityColor(int64_t quality);  // white for anything but 2 to 6
engine::Color GetSoldierQualityColor(int64_t quality);
int GetQualityByColor(engine::Color color);  // 1 when no quality has it

void SetSpriteQuality(engine::Node& node, int64_t quality);
void SetTextQuality(engine::Text& text, int64_t quality);
// Tints plain images and colours plain texts, here and in the whole tree below, also icons that are shown
// later. Panels, buttons and rich texts keep their own colours.
void SetQuality(engine::Node& node, int64_t quality, bool recurse = true);
void SetSoliderQuality(engine::Node& node, int64_t quality, bool recurse = true);
void SetHeroImageQuality(engine::Node& image,
                         int64_t quality);  // the background of a hero in battle preparation

// Colours a progress bar or a text by a war team's tiredness, which is 0 at first and at most 100.
void SetTiredColor(engine::Node& barOrText, double tiredness);
std::string GetTiredEffect(double tiredness);  // effect on fights, in percent: "-30"
std::optional<int> GetTiredIcon(double tiredness);  // icon of the effect that a battle shows
