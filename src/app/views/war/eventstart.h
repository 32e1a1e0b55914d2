// When the season's timed events begin.
#pragma once
#include <cstdint>
#include <functional>

#include "engine/text.h"

// The next start of an event of this kind (WAR_ACTIVITY_TYPE), every week at the same times; 0 when there is
// none.
int64_t NextStartOfEvent(int64_t type);
// The label counts down to it; `begins` runs then.
void CountDownToEvent(engine::Text& label, int64_t type, std::function<void()> begins);
