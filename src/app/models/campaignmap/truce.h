// Tells the player why attacks aren't possible now, and at which hours. `hours` is the name of a constant.
#pragma once

void TellTruce(const char* refusal, const char* hours);
