// Countdowns to moments of server time.
#pragma once
#include <functional>
#include <string>

#include "engine/node.h"
#include "rules/clock/timetexts.h"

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
void SetTimeCountDown(engine::Node& node, TimeFormat format, int64_t endTime,
                      std::function<void()> ended = nullptr,
                      std::function<void(int64_t left)> tick = nullptr);
void StopTimeCountDown(engine::Node& node);
