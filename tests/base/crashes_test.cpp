#include "base/crashes.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <csignal>

TEST(Crashes, TellTheirNameAndTheStack) {
    const auto crash = [] {
        dup2(STDERR_FILENO, STDOUT_FILENO);
        std::signal(SIGSEGV, SIG_DFL);  // the sanitizer's would stay
        base::TellCrashes();
        std::raise(SIGSEGV);
    };
    EXPECT_EXIT(crash(), testing::KilledBySignal(SIGSEGV), "the game crashed: SIGSEGV\n.*TestBody");
}
