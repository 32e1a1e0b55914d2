#include "packages/mvc/framemonitor.h"

#include "base/clock.h"
#include "base/log.h"
#include "engine/engine.h"
#include "rules/records/notifydispatch.h"

FrameMonitor& FrameMonitor::Instance() {
    static auto* monitor = new FrameMonitor;
    return *monitor;
}

void FrameMonitor::Init() {
    if (std::exchange(running_, true)) return;
    engine::TheEngine().scheduler.Every(0, [this](double elapsed) { Report(elapsed); });
    NotifyDispatch.measure = [](int type, size_t listeners) {
        return std::make_shared<TimedOperation>(base::Format("notify[%s(%d)]dispatch", type, listeners));
    };
    engine::TheEngine().touches.wrap = [](const char* name, const std::function<void()>& handler) {
        TimedOperation operation(name);
        handler();
    };
}

void FrameMonitor::StartFrameOpt(const std::string& name) {
    open_.push_back(
        {name, open_.empty() ? name : name + "@" + open_.back().key, base::TheClock().ProcessorTime()});
}

void FrameMonitor::EndFrameOpt(const std::string& name) {
    if (open_.empty() || open_.back().name != name)
        printError("GameMoniter find frame opt %s not ended with optEnd %s",
                   open_.empty() ? "nil" : open_.back().name, name);
    if (open_.empty()) return;
    Operation ended = std::move(open_.back());
    open_.pop_back();
    double seconds = base::TheClock().ProcessorTime() - ended.start;
    Statistics& entry = statistics_[ended.key];
    if (entry.times++ == 0) entry.useTime = seconds;
    if (open_.empty()) frameUseTime_ += seconds;
}

void FrameMonitor::Report(double frameTime) {
    if (statistics_.empty() || frameUseTime_ < 0.5) {
        if (show) show("");
        return;
    }
    std::vector<std::pair<std::string, Statistics>> entries(statistics_.begin(), statistics_.end());
    std::stable_sort(entries.begin(), entries.end(),
                     [](const auto& a, const auto& b) { return a.second.useTime > b.second.useTime; });
    std::string text = base::Format("#frame time %f/%f", frameUseTime_, frameTime);
    printInfo("%s", text);
    int number = 0;
    for (const auto& [key, entry] : entries) {
        std::string line = base::Format("#%d time %f(%d)|%s", ++number, entry.useTime, entry.times, key);
        printInfo("%s", line);
        if (number <= 6) text += "\n" + line;
    }
    statistics_.clear();
    open_.clear();
    frameUseTime_ = 0;
    if (show) show(text);
}
