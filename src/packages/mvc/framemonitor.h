// Measures named spans of work and reports the most expensive ones. For developers on test servers. When it
// is off, it costs only a check.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

class FrameMonitor {
  public:
    static FrameMonitor& Instance();

    void Init();  // call it once; it runs until the program ends
    bool IsRunning() const { return running_; }
    void StartFrameOpt(const std::string& name);
    void EndFrameOpt(const std::string& name);
    // Gets a report in every frame: the total and the six most expensive spans, or an
    // empty text for a fast frame.
    std::function<void(const std::string& report)> show;

    void Report(double frameTime);

  private:
    struct Operation {
        std::string name, key;
        double start;
    };
    struct Statistics {
        int times = 0;
        double useTime = 0;  // processor seconds of the first run
    };
    bool running_ = false;
    std::vector<Operation> open_;  // running operations, the innermost last
    std::map<std::string, Statistics> statistics_;
    double frameUseTime_ = 0;
};

inline FrameMonitor& GameMoniter = FrameMonitor::Instance();

// Measures the time from its declaration to the end of the code block.
class TimedOperation {
  public:
    explicit TimedOperation(std::string name) {
        if (!GameMoniter.IsRunning()) return;
        name_ = std::move(name);
        GameMoniter.StartFrameOpt(name_);
    }
    ~TimedOperation() {
        if (!name_.empty()) GameMoniter.EndFrameOpt(name_);
    }
    TimedOperation(const TimedOperation&) = delete;

  private:
    std::string name_;
};
