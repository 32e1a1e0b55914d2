// Tells the player why attacks aren't possible now, and the hours of the truce. `hours` is the name of the
// constant with these hours.
#pragma once

void TellTruceHours(const char* refusal, const char* hours);
