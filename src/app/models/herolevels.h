// Notices new levels of the lord and of heroes, and opens their celebrations one after the other.
#pragma once

void TriggerPlayerUpgrade();
void TriggerHeroUpgrade();
