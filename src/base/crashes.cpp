#include "base/crashes.h"

#include <execinfo.h>
#include <unistd.h>

#include <csignal>
#include <cstring>
#include <utility>

namespace base {
namespace {

constexpr std::pair<int, const char*> crashes[] = {
    {SIGSEGV, "SIGSEGV"}, {SIGABRT, "SIGABRT"}, {SIGBUS, "SIGBUS"}, {SIGFPE, "SIGFPE"}, {SIGILL, "SIGILL"}};

void Write(const char* text) {
    [[maybe_unused]] const auto written = write(STDOUT_FILENO, text, std::strlen(text));
}

// Whatever needs memory may hang here.
void Tell(int signal) {
    const char* name = "a signal";
    for (const auto& [number, known] : crashes)
        if (number == signal) name = known;
    Write("the game crashed: ");
    Write(name);
    Write("\n");
    void* frames[48];
    backtrace_symbols_fd(frames, backtrace(frames, 48), STDOUT_FILENO);
    raise(signal);  // once more, and as without this
}

}  // namespace

void TellCrashes() {
    static char stack[64 << 10];  // the usual one may be full
    const stack_t place{stack, 0, sizeof stack};
    sigaltstack(&place, nullptr);
    void* frame = nullptr;
    backtrace(&frame, 1);  // the first call loads a library
    for (const auto& [number, name] : crashes) {
        struct sigaction former{}, own{};
        sigaction(number, nullptr, &former);
        if (former.sa_handler != SIG_DFL) continue;
        own.sa_handler = Tell;
        own.sa_flags = SA_ONSTACK | static_cast<int>(SA_RESETHAND);
        sigaction(number, &own, nullptr);
    }
}

}  // namespace base
