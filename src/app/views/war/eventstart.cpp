#include "app/views/war/eventstart.h"

#include "app/controls/timeutil.h"
#include "rules/war/eventcalendar.h"

void CountDownToEvent(engine::Text& label, int64_t type, std::function<void()> begins) {
    const int64_t start = NextStartOfEvent(type);
    if (start == 0) begins = nullptr;  // 0 counts as passed, so the callback would run at once
    SetTimeCountDown(label, {}, start, std::move(begins));
}
