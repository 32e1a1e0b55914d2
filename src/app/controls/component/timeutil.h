// Countdowns to moments of server time, and durations as text.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "engine/node.h"
#include "script/value.h"

// "hh", "mm" and "ss" with printf's widths ("%.2hh:%.2mm:%.2ss"), or a function of the seconds that are left.
class TimeFormat {
  public:
    TimeFormat() = default;
    TimeFormat(const char* format) : format_(format) {}
    TimeFormat(std::string format) : format_(std::move(format)) {}
    template <class F, class = std::enable_if_t<std::is_invocable_v<F, int64_t>>>
    TimeFormat(F function) : function_(std::move(function)) {}
    std::string operator()(int64_t seconds) const;

  private:
    std::string format_ = "%.2hh:%.2mm:%.2ss";
    std::function<std::string(int64_t)> function_;
};

// One countdown for each node, on its per-frame update. A text shows the time, in the place of "{1}" when its layout text
// has one; other nodes only tick. It rests while the node is off the scene and ends with its cleanup. `ended` runs once, at
// once when the time has passed already; `tick` runs every second until then.
void SetTimeCountDown(engine::Node& node, TimeFormat format, int64_t endTime, std::function<void()> ended = nullptr,
                      std::function<void(int64_t left)> tick = nullptr);
void StopTimeCountDown(engine::Node& node);

std::string FormatTime(const std::string& format, int64_t seconds);

struct TimeWords {
    bool skipZero = false;  // units of 0 are left out
    int maxUnits = 0;       // 0: all
    std::map<std::string, std::string> words = {};  // by "dd", "hh", "mm", "ss"; the language's own where absent
};
// "ddhhmmss" gives "1天2时3分4秒", without leading zeros.
std::string DescTime(const std::string& format, int64_t seconds, const TimeWords& options = {});

// Days of the server's calendar.
struct DayTime {
    int year, month, day;
    int64_t seconds;  // since midnight
};
DayTime GetYMDT(int64_t time);
int64_t GetNextDayTime(int64_t time);  // the midnight that ends the day
// "2017/7/14 10:40:00" as a time; a number stays as it is.
std::optional<int64_t> FormatStrTime(const script::Value& value);
