// Detects new levels of the lord and the heroes, and opens their celebrations one after another.
#pragma once

void TriggerPlayerUpgrade();
void TriggerHeroUpgrade();
