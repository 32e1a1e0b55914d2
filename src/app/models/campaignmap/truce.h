// Why nobody can attack now, and at which hours: `hours` names a constant.
#pragma once

void TellTruce(const char* refusal, const char* hours);
