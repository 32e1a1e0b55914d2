#include "rules/clock/durationtext.h"

#include "rules/tables/localization.h"

std::string DurationText(int64_t seconds) {
    std::string text;
    const auto add = [&text](const std::string& part) {
        // Most languages translate "{1}{2}" with a space in between.
        text = text.empty() ? part : GetDesc("{1}{2}", text, part);
    };
    if (seconds >= 3600) add(GetDesc("{1}小时", seconds / 3600));
    if (seconds >= 60) add(GetDesc("{1}分钟", seconds % 3600 / 60));
    add(GetDesc("{1}秒", seconds % 60));
    return text;
}
