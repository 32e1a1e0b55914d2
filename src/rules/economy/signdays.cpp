#include "rules/economy/signdays.h"

#include "config/activities.h"
#include "record/activity.h"
#include "rules/clock/servertime.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

namespace {
constexpr int64_t roundLength = 30;
}

void SignDays::Load() {
    const auto days = Config<config::signinday>();
    for (int id = 1; days.Sub(id); ++id) days_.push_back(days.Sub(id));  // stops at the first gap
}

config::signinday SignDays::Day(int64_t id) const {
    return id >= 1 && id <= std::ssize(days_) ? days_[static_cast<size_t>(id - 1)] : nullptr;
}

int64_t SignDays::ClaimedDays() {
    auto sign = OneRecord<record::sign>();
    return sign ? sign->amount() : 0;
}

bool SignDays::IsTodayClaimed() {
    auto sign = OneRecord<record::sign>();
    return sign && sign->lastSignTime() != 0 && IsToday(sign->lastSignTime());
}

int64_t SignDays::DayToClaim() const { return AreAllClaimed() || IsTodayClaimed() ? 0 : ClaimedDays() + 1; }

SignDays::Round SignDays::GetCurSignTmplAry() const {
    int64_t day = std::max<int64_t>(1, DayToClaim() ? DayToClaim() : ClaimedDays());
    Round round{(day + roundLength - 1) / roundLength, 0, {}};
    int64_t before = (round.number - 1) * roundLength;
    round.taken = ClaimedDays() - before;
    for (int64_t id = before + 1; id <= before + roundLength && Day(id); ++id) round.days.push_back(Day(id));
    return round;
}
