#include "app/controls/common/reports.h"

#include "base/log.h"

FrameHooks& Hooks() {
    static auto* hooks = new FrameHooks;
    return *hooks;
}

void ReportBug(const std::string& text) {
    if (Hooks().reportBug)
        Hooks().reportBug(text);
    else
        base::Print("bug report: " + text);
}
