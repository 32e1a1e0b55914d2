#include "base/crashes.h"

#include <dlfcn.h>
#include <unistd.h>

#include <csignal>
#include <utility>

#include "base/framelog.h"
#include "base/system.h"

namespace base {
namespace {

constexpr std::pair<int, const char*> crashes[] = {
    {SIGSEGV, "SIGSEGV"}, {SIGABRT, "SIGABRT"}, {SIGBUS, "SIGBUS"}, {SIGFPE, "SIGFPE"}, {SIGILL, "SIGILL"}};

void Write(std::string_view text) {
    [[maybe_unused]] const auto written = write(STDOUT_FILENO, text.data(), text.size());
}

void WriteNumber(uintptr_t number) {
    char digits[2 * sizeof number + 1] = {}, *first = digits + 2 * sizeof number;
    do *--first = "0123456789abcdef"[number % 16];
    while (number /= 16);
    Write("0x");
    Write(first);
}

// Prints the frame as "game(Function)+0x1234". addr2line takes the offset.
void WriteFrame(void* frame) {
    Dl_info place{};
    dladdr(frame, &place);
    Write(place.dli_fname ? place.dli_fname : "?");
    Write("(");
    Write(place.dli_sname ? place.dli_sname : "");
    Write(")+");
    WriteNumber(reinterpret_cast<uintptr_t>(frame) - reinterpret_cast<uintptr_t>(place.dli_fbase));
    Write("\n");
}

// The signal handler: writes the signal's name and the stack to the log. It must not allocate memory, since
// that can hang in a signal handler.
void ReportCrash(int signal) {
    const char* name = "a signal";
    for (const auto& [number, known] : crashes)
        if (number == signal) name = known;
    Write(UnflushedLog());
    Write("the game crashed: ");
    Write(name);
    Write("\n");
    void* frames[48];
    const int count = CaptureStack(frames, 48);
    for (int i = 0; i < count; ++i) WriteFrame(frames[i]);
    raise(signal);  // raised again, now with the default handler
}

}  // namespace

void InstallCrashHandler() {
    static char stack[64 << 10];  // the normal stack may have overflowed
    const stack_t place{stack, 0, sizeof stack};
    sigaltstack(&place, nullptr);
    void* frame = nullptr;
    CaptureStack(&frame, 1);  // the first call may load a library, which isn't safe in a signal handler
    for (const auto& [number, name] : crashes) {
        struct sigaction former{}, own{};
        sigaction(number, nullptr, &former);
        if (former.sa_handler != SIG_DFL) continue;
        own.sa_handler = ReportCrash;
        own.sa_flags = SA_ONSTACK | static_cast<int>(SA_RESETHAND);
        sigaction(number, &own, nullptr);
    }
}

}  // namespace base
