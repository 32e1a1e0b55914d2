// Printing and error reporting. Every layer reports here; the application decides what happens next.
#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

#include "base/format.h"

namespace base {

// Prints one line. A line beginning with "RGB:" and six hexadecimal digits is shown in that colour.
void Print(const std::string& line);

using PrintFunc = std::function<void(const std::string& line)>;
// Replaces what Print does (a console that keeps lines, a test that collects them) and returns the previous
// function, so that a replacement can pass lines on. The default writes to the standard output.
PrintFunc SetPrintFunc(PrintFunc print);

// How much harm an error does. `Fatal` ends what the player was doing. `None` is reported only once, and the
// game goes on.
enum class Harm { None, Some, Fatal };
// Called for each reported error. The text ends with the stack if it is known. Without a hook, errors are
// only printed.
using ErrorHook = std::function<void(const std::string& text, Harm harm)>;
void SetErrorHook(ErrorHook hook);
void ReportError(const std::string& text, Harm harm = Harm::Fatal);

// Thrown by printError() after SetErrorsThrow(true), so that an error also ends the current operation.
// RunGuarded() catches it without reporting it again. Used by the editor.
struct ReportedError : std::runtime_error {
    using std::runtime_error::runtime_error;
};
void SetErrorsThrow(bool on);
void ThrowIfEnabled(const std::string& text);  // throws a ReportedError after SetErrorsThrow(true)

// ReportBug() reports an unexpected but harmless event. The game sets BugReports() to a function that sends
// the text to the game server; without it, the text is printed.
std::function<void(const std::string& text)>& BugReports();
void ReportBug(const std::string& text);

// Reports a missing or broken sound, picture or animation once. The game goes on without it.
void ReportFlaw(const std::string& text);
const std::vector<std::string>& ReportedFlaws();  // all flaws reported since the program started

// The number of errors reported since the program started; tests and automated runs look at it.
int ErrorCount();

// Runs a callback, and catches and reports its exceptions. A Mismatch is reported with Harm::None.
// Returns true if nothing was thrown.
bool RunGuarded(const char* what, const std::function<void()>& callback);

// The names of the calling functions, one per line. Inside a catch block, the stack of the throw. Empty where
// the platform can't provide it.
std::string StackText();
std::string DemangledName(const char* mangled);  // the name of a function or type as in the source

}  // namespace base

template <class... Args>
void printInfo(std::string_view format, const Args&... args) {
    base::Print(base::Format(format, args...));
}
template <class... Args>
void printError(std::string_view format, const Args&... args) {
    std::string text = base::Format(format, args...);
    base::ReportError(text);
    base::ThrowIfEnabled(text);
}
template <class... Args>
void printErrorWithoutThrow(std::string_view format, const Args&... args) {
    base::ReportError(base::Format(format, args...), base::Harm::Some);
}
// Reports data that doesn't fit together, once and without ending the current operation. The data may be an
// incomplete table, or records from the server, which may fit a moment later since they arrive in any order.
template <class... Args>
void printMismatch(std::string_view format, const Args&... args) {
    base::ReportError(base::Format(format, args...), base::Harm::None);
}
template <class... Args>
void printFlaw(std::string_view format, const Args&... args) {
    base::ReportFlaw(base::Format(format, args...));
}
