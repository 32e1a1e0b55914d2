#include "base/crashes.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <csignal>

#include "base/framelog.h"
#include "base/log.h"

TEST(Crashes, PrintTheirNameAndTheStack) {
    const auto crash = [] {
        dup2(STDERR_FILENO, STDOUT_FILENO);
        std::signal(SIGSEGV,
                    SIG_DFL);  // InstallCrashHandler keeps existing handlers, such as the sanitizer's
        base::InstallCrashHandler();
        base::WriteLogPerFrame();
        base::Print("RGB:ff0000an error");
        base::Print("what led to it");
        std::raise(SIGSEGV);
    };
    EXPECT_EXIT(crash(), testing::KilledBySignal(SIGSEGV),
                "[0-9]+-.* an error\n.*:.. what led to it\nthe game crashed: SIGSEGV\n.*TestBody");
}
