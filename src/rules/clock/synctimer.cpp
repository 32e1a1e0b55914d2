#include "rules/clock/synctimer.h"

#include <algorithm>

#include "base/clock.h"
#include "base/log.h"
#include "base/scheduler.h"
#include "rules/records/recordsource.h"
#include "script/script.h"

namespace {

// Days from 1970-01-01 to a date of the Gregorian calendar. The month may be out of range.
int64_t DaysSinceEpoch(int64_t year, int64_t month, int64_t day) {
    year += (month - 1) / 12;
    month = (month - 1) % 12 + 1;
    if (month < 1) {
        month += 12;
        --year;
    }
    year -= month <= 2;
    int64_t era = (year >= 0 ? year : year - 399) / 400;
    int64_t yearOfEra = year - era * 400;
    int64_t dayOfYear = (153 * (month + (month > 2 ? -3 : 9)) + 2) / 5 + day - 1;
    return era * 146097 + yearOfEra * 365 + yearOfEra / 4 - yearOfEra / 100 + dayOfYear - 719468;
}

// Clamps times from messages and records to the years 1 to 9999, where the date arithmetic is valid.
int64_t ClampTime(int64_t time) { return std::clamp<int64_t>(time, -62135596800, 253402300799); }

int64_t FloorDiv(int64_t a, int64_t b) { return a / b - (a % b != 0 && (a < 0) != (b < 0)); }

Calendar CalendarOf(int64_t seconds) {
    int64_t days = FloorDiv(seconds, secondsPerDay), rest = seconds - days * secondsPerDay;
    int64_t shifted = days + 719468, era = FloorDiv(shifted, 146097), dayOfEra = shifted - era * 146097;
    int64_t yearOfEra = (dayOfEra - dayOfEra / 1460 + dayOfEra / 36524 - dayOfEra / 146096) / 365;
    int64_t dayOfYear = dayOfEra - (365 * yearOfEra + yearOfEra / 4 - yearOfEra / 100);
    int64_t shiftedMonth = (5 * dayOfYear + 2) / 153;
    Calendar date;
    date.day = static_cast<int>(dayOfYear - (153 * shiftedMonth + 2) / 5 + 1);
    date.month = static_cast<int>(shiftedMonth < 10 ? shiftedMonth + 3 : shiftedMonth - 9);
    date.year = static_cast<int>(yearOfEra + era * 400 + (date.month <= 2));
    date.hour = static_cast<int>(rest / 3600);
    date.minute = static_cast<int>(rest / 60 % 60);
    date.second = static_cast<int>(rest % 60);
    date.weekday = static_cast<int>((days % 7 + 11) % 7 + 1);
    date.yearday = static_cast<int>(days - DaysSinceEpoch(date.year, 1, 1) + 1);
    return date;
}

// Defines "os" for data scripts. Times and "*t" dates use the server's clock and time zone; dates formatted
// as text use the device's.
void DefineScriptClock() {
    using script::Args;
    using script::Function;
    using script::Value;
    auto time = [](Args args) -> script::Results {
        script::Table date = args[0].AsTable();
        if (const double now = SyncTimer.Now(); !date) return {std::floor(now), now - std::floor(now)};
        auto field = [&](const char* name, int fallback) {
            return static_cast<int>(date.Int(name, fallback));
        };
        return SyncTimer.GetLocalTime({field("year", 1970), field("month", 1), field("day", 1),
                                       field("hour", 12), field("min", 0), field("sec", 0)});
    };
    auto date = [](Args args) -> Value {
        const std::string format = args[0].IsNil() ? "%c" : args[0].Text();
        if (format.find("*t") != std::string::npos) {
            const Calendar day = SyncTimer.GetLocalDate(args[1].Int(SyncTimer.GetServerTime()));
            return script::Table::New({{"year", day.year},
                                       {"month", day.month},
                                       {"day", day.day},
                                       {"hour", day.hour},
                                       {"min", day.minute},
                                       {"sec", day.second},
                                       {"wday", day.weekday},
                                       {"yday", day.yearday},
                                       {"isdst", false}});
        }
        const bool isUtc = format.starts_with('!');
        const std::time_t at = ClampTime(args[1].Int(static_cast<int64_t>(base::TheClock().DeviceTime())));
        std::tm parts{};
        isUtc ? gmtime_r(&at, &parts) : localtime_r(&at, &parts);
        char text[256];
        return Value(
            std::string_view(text, std::strftime(text, sizeof text, format.c_str() + isUtc, &parts)));
    };
    script::SetGlobal("os", script::Table::New({{"time", Function::Native(time)},
                                                {"date", Function::Native(date)},
                                                {"clock", Function::Native([](Args) -> Value {
                                                     return base::TheClock().ProcessorTime();
                                                 })}}));
}

}  // namespace

ServerClock& ServerClock::Instance() {
    static auto* clock = new ServerClock;
    return *clock;
}

ServerClock::~ServerClock() { base::TheScheduler().Cancel(timer_); }

void ServerClock::Reset() {
    base::TheScheduler().Cancel(timer_);
    timer_ = 0;
    zone_ = 0;
    ticks_ = 0.001;
    ratio_ = 1;
    checkInterval_ = nextCheck_ = 5;
    lagCount_ = 3;
}

void ServerClock::Init() { DefineScriptClock(); }

double ServerClock::Now() const { return TheRecordSource().SourceTime(); }

double ServerClock::SyncedTime() const {
    return timer_ ? static_cast<double>(base_) + ticks_ * ratio_ : base::TheClock().DeviceTime();
}

void ServerClock::Tick(double elapsed) {
    ticks_ += elapsed;
    if (ticks_ >= nextCheck_) {
        nextCheck_ += checkInterval_;
        return Ask();
    }
    double device = std::floor(base::TheClock().DeviceTime()), server = std::floor(SyncedTime());
    double deviceDelta = device - deviceReference_, serverDelta = server - serverReference_;
    if (deviceDelta < 5 || std::abs(deviceDelta - serverDelta) <= 1) return;
    printInfo("localTime %f - %f = %f cltTime %f - %f = %f", device, deviceReference_, deviceDelta, server,
              serverReference_, serverDelta);
    deviceReference_ = device;
    serverReference_ = server;
    Ask();
}

void ServerClock::ApplyServerTime(int64_t serverTime, int64_t zone) {
    serverTime = ClampTime(serverTime);
    zone_ = std::clamp<int64_t>(zone, -secondsPerDay, secondsPerDay);
    deviceReference_ = std::floor(base::TheClock().DeviceTime());
    serverReference_ = static_cast<double>(serverTime);
    if (!timer_) {
        base_ = serverTime;
        timer_ = base::TheScheduler().Every(0, [this](double elapsed) { Tick(elapsed); });
        return;
    }
    double now = std::floor(SyncedTime());
    // In the first seconds after a reply, a difference of up to one second is only a rounding error. It says
    // nothing about the speed of the server's clock.
    constexpr double soon = 5;
    if (ticks_ < soon && std::abs(static_cast<double>(serverTime) - now) <= 1) return;
    const auto elapsed = static_cast<double>(serverTime - base_);
    // If the server's time went backwards, the speed of its clock can't be estimated.
    const double candidate =
        elapsed < 0 ? ratio_ : std::min(std::max(ratio_, (elapsed - 0.5) / ticks_), (elapsed + 0.5) / ticks_);
    bool ahead = static_cast<double>(serverTime) < now;
    if (!ahead) {
        lagCount_ = 3;
    } else if (--lagCount_ == 0) {
        lagCount_ = 3;
        base::ReportBug(base::Format("syncTime find error ratio %s/%s checkDelta %s diff %s", ratio_,
                                     candidate, checkInterval_, now - static_cast<double>(serverTime)));
    }
    if (candidate == ratio_) {
        if (elapsed > checkInterval_ - 5)
            checkInterval_ = std::min(candidate > 1 ? 50.0 : 300.0, checkInterval_ + 5);
    } else {
        ratio_ = std::min(1.01, ratio_ + (candidate - ratio_) / (candidate > ratio_ ? 5 : 2));
        checkInterval_ = ahead ? 5 : std::max(5.0, checkInterval_ - 5);
    }
    nextCheck_ = checkInterval_;
    printInfo("syncTime unixtime %f ratio %f checkdelta %f diff %f", serverTime, ratio_, checkInterval_,
              now - static_cast<double>(serverTime));
    base_ = serverTime;
    ticks_ = 0.001;
}

void ServerClock::AdvanceBy(double seconds) {
    if (!timer_) return;
    base_ = ClampTime(static_cast<int64_t>(SyncedTime() + seconds));
    ticks_ = 0.001;  // the next reply can't be used to estimate the speed of the server's clock
    checkInterval_ = nextCheck_ = 5;
    deviceReference_ = std::floor(base::TheClock().DeviceTime());
    serverReference_ = static_cast<double>(base_);
    Ask();
}

Calendar ServerClock::GetLocalDate(int64_t time) const {
    return CalendarOf(ClampTime(time) + TheRecordSource().SourceTimeZone());
}

int64_t ServerClock::GetLocalTime(const Calendar& date) const {
    return DaysSinceEpoch(date.year, date.month, date.day) * secondsPerDay + date.hour * 3600 +
           date.minute * 60 + date.second - TheRecordSource().SourceTimeZone();
}

bool ServerClock::IsSameDay(int64_t a, int64_t b) const {
    return FloorDiv(ClampTime(a) + TheRecordSource().SourceTimeZone(), secondsPerDay) ==
           FloorDiv(ClampTime(b) + TheRecordSource().SourceTimeZone(), secondsPerDay);
}
