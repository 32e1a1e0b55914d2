// When the season's timed events begin.
#pragma once
#include <functional>

#include "engine/text.h"

// Counts down in the label to the next start of an event of this kind (WAR_ACTIVITY_TYPE). `begins` runs at
// the end.
void CountDownToEvent(engine::Text& label, int64_t type, std::function<void()> begins = nullptr);
