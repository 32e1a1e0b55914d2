#include "base/log.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <stdio_ext.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstdio>
#include <ctime>
#include <unordered_set>

#include "base/clock.h"
#include "base/framelog.h"
#include "base/mismatch.h"
#include "base/system.h"

namespace base {
namespace {

bool isByFrames = false;
char unflushed[64 << 10];

void Write(FILE* file, std::string text, bool isError) {
    std::fputs((text += '\n').c_str(), file);
    if (isError || !isByFrames) std::fflush(file);
}

std::string TimeText() {
    // Cached, since formatting the time takes longer than the rest of a line.
    static thread_local time_t last = -1;
    static thread_local char text[32];
    const auto now = static_cast<time_t>(TheClock().DeviceTime());
    if (std::exchange(last, now) != now) std::strftime(text, sizeof text, "%F %T ", std::localtime(&now));
    return text;
}

// Errors are also written to stderr if that isn't the same place as stdout, so that they stay visible when
// the output is redirected.
bool IsStderrSeparate() {
    struct stat output{}, errors{};
    return fstat(STDOUT_FILENO, &output) == 0 && fstat(STDERR_FILENO, &errors) == 0 &&
           (output.st_dev != errors.st_dev || output.st_ino != errors.st_ino);
}

void WriteLine(const std::string& line) {
    const bool isColoured = line.starts_with("RGB:") && line.size() >= 10;
    const std::string text = (isByFrames ? TimeText() : "") + (isColoured ? line.substr(10) : line);
    Write(stdout, text, isColoured);
    static const bool apart = IsStderrSeparate();
    if (apart && isColoured) Write(stderr, text, true);
}

PrintFunc& Printer() {
    static PrintFunc print = WriteLine;
    return print;
}
ErrorHook& Hook() {
    static ErrorHook hook;
    return hook;
}
int errorCount = 0;
bool errorsThrow = false;

}  // namespace

void Print(const std::string& line) { Printer()(line); }

PrintFunc SetPrintFunc(PrintFunc print) {
    return std::exchange(Printer(), print ? std::move(print) : PrintFunc(WriteLine));
}

void WriteLogPerFrame() {
    isByFrames = true;
    std::setvbuf(stdout, unflushed, _IOFBF, sizeof unflushed);
}
void FlushLog() {
    if (isByFrames) std::fflush(stdout);
}
std::string_view UnflushedLog() { return {unflushed, isByFrames ? __fpending(stdout) : 0}; }

void SetErrorHook(ErrorHook hook) { Hook() = std::move(hook); }

std::function<void(const std::string&)>& BugReports() {
    static auto* reports = new std::function<void(const std::string&)>;
    return *reports;
}

void ReportBug(const std::string& text) {
    if (BugReports())
        BugReports()(text);
    else
        Print("bug report: " + text);
}

void ReportError(const std::string& text, Harm harm) {
    ++errorCount;
    // The harmless errors that were reported so far. Each is reported only once, since a screen may repeat
    // it every second.
    static auto* told = new std::unordered_set<std::string>;
    constexpr size_t most = 1000;  // limits the memory, since servers run for weeks
    if (told->size() > most) told->clear();
    if (harm == Harm::None && !errorsThrow && !told->insert(text).second) return;
    Print("RGB:ff0000" + text);
    static bool reporting = false;  // an error inside the hook is only printed
    if (reporting || !Hook()) return;
    reporting = true;
    try {
        ErrorHook hook = Hook();
        hook(text + "\n" + StackText(), harm);
    } catch (const std::exception& error) {
        Print(std::string("RGB:ff0000error in the error hook: ") + error.what());
    }
    reporting = false;
}

namespace {
std::vector<std::string>& MutableFlaws() {
    static auto* told = new std::vector<std::string>;
    return *told;
}
}  // namespace

const std::vector<std::string>& ReportedFlaws() { return MutableFlaws(); }

void ReportFlaw(const std::string& text) {
    if (std::ranges::find(ReportedFlaws(), text) != ReportedFlaws().end()) return;
    MutableFlaws().push_back(text);
    Print("RGB:ff8800" + text);
    ReportBug(text);
}

int ErrorCount() { return errorCount; }

void SetErrorsThrow(bool on) { errorsThrow = on; }
void ThrowIfEnabled(const std::string& text) {
    if (errorsThrow) throw ReportedError(text);
}

bool RunGuarded(const char* what, const std::function<void()>& callback) {
    try {
        callback();
        return true;
    } catch (const ReportedError&) {
        return false;
    } catch (const Mismatch& mismatch) {
        ReportError(std::string(what) + ": " + mismatch.what(), Harm::None);
        return false;
    } catch (const std::exception& error) {
        ReportError(std::string(what) + ": " + error.what());
        return false;
    }
}

std::string DemangledName(const char* mangled) {
    int status = 0;
    char* plain = abi::__cxa_demangle(mangled, nullptr, nullptr, &status);
    const std::string name = status == 0 ? plain : mangled;
    std::free(plain);
    return name;
}

std::string StackText() {
    Stack stack = StackOfLastThrow();
    if (!std::current_exception() || stack.count == 0) stack.Capture();
    std::string text;
    for (int i = 1; i < stack.count; ++i) {
        Dl_info place{};
        const bool isKnown = dladdr(stack.frames[i], &place) != 0;
        const auto offset =
            reinterpret_cast<uintptr_t>(stack.frames[i]) - reinterpret_cast<uintptr_t>(place.dli_fbase);
        text += (place.dli_sname ? DemangledName(place.dli_sname)
                                 : Format("%s(+0x%x)", isKnown ? place.dli_fname : "", offset)) +
                "\n";
    }
    return text;
}

}  // namespace base
