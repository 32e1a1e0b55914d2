// Countdowns to moments of server time.
#pragma once
#include <functional>
#include <string>

#include "engine/node.h"
#include "rules/clock/timetexts.h"

// A format with "hh", "mm" and "ss" and printf's widths ("%.2hh:%.2mm:%.2ss"), or a function of the remaining
// seconds.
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

// Starts a countdown on a node, in place of the node's previous one. If the node is a text, it shows the time
// left; a "{1}" in its layout text is replaced by the time. The countdown pauses while the node isn't on the
// scene, and stops when the node is cleaned up. `tick` is called every second. `ended` is called once at the
// end, or immediately if the time has already passed.
void SetTimeCountDown(engine::Node& node, TimeFormat format, int64_t endTime,
                      std::function<void()> ended = nullptr,
                      std::function<void(int64_t left)> tick = nullptr);
void StopTimeCountDown(engine::Node& node);
