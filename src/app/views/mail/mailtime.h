#pragma once
#include "app/controls/timeutil.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"

inline std::string MailAge(int64_t time) {
    const int64_t age = ServerTime() - time;
    return age > 60 ? GetDesc("{1}前", DescTime("ddhhmm", age)) : GetDesc("刚刚");
}
