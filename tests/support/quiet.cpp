// Shows what the program prints during a test only if the test fails. With LOG=1 everything is shown at once,
// with LOG=0 nothing.
#include <gtest/gtest.h>

#include "base/log.h"

extern "C" void __sanitizer_set_death_callback(void (*callback)()) __attribute__((weak));

namespace {

const std::string wished = std::getenv("LOG") ? std::getenv("LOG") : "";

class FailureLog : public testing::EmptyTestEventListener {
  public:
    FailureLog() {
        base::SetPrintFunc([this, print = base::SetPrintFunc(nullptr)](const std::string& line) {
            if (!isIn_) return print(line);
            constexpr size_t most = 4 << 20;  // bytes; a simulated season prints many more
            if (log_.size() > most) log_.erase(0, log_.find('\n', most / 2) + 1);
            log_ += (line.starts_with("RGB:") && line.size() >= 10 ? line.substr(10) : line) + "\n";
        });
    }
    // Removes the sanitizer's callback, which uses this object. Leaks are reported after the object has been
    // deleted.
    ~FailureLog() override {
        if (__sanitizer_set_death_callback) __sanitizer_set_death_callback(nullptr);
    }
    void Show() {
        std::fputs(log_.c_str(), stdout);
        std::fflush(stdout);
    }

  private:
    void OnTestStart(const testing::TestInfo&) override {
        log_.clear();
        isIn_ = true;
    }
    void OnTestPartResult(const testing::TestPartResult& result) override {
        if (!result.failed()) return;
        if (wished != "0") Show();
        log_.clear();
    }
    void OnTestEnd(const testing::TestInfo&) override { isIn_ = false; }

    std::string log_;
    bool isIn_ = false;
};

// Puts the printer of the results behind the other listeners, so that a failure's message stands below the
// log. This happens when the tests start, because until then the program's arguments may replace the printer.
struct PrinterOrder : testing::Environment {
    void SetUp() override {
        testing::TestEventListeners& listeners = testing::UnitTest::GetInstance()->listeners();
        if (auto* printer = listeners.Release(listeners.default_result_printer())) listeners.Append(printer);
    }
};

const bool isQuiet = [] {
    if (wished == "1") return false;
    testing::UnitTest::GetInstance()->listeners().Append(new FailureLog);
    testing::AddGlobalTestEnvironment(new PrinterOrder);
    if (__sanitizer_set_death_callback)
        __sanitizer_set_death_callback([] { ADD_FAILURE() << "the sanitizer has ended the program here"; });
    return true;
}();

}  // namespace
