// Printing and the program's error road. Every layer reports here; the application decides what follows.
#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

#include "base/format.h"

namespace base {

// Prints one line. A line beginning with "RGB:" and six hexadecimal digits is shown in that colour.
void Print(const std::string& line);

// Replaces what Print does (a console that keeps lines, a test that collects them) and returns the former
// function, so that a replacement can pass lines on. The default writes to the standard output.
using PrintFunc = std::function<void(const std::string& line)>;
PrintFunc SetPrintFunc(PrintFunc print);

// What follows an error: the text ends with the stack where one is known. A fatal one ends what the player was
// doing; one that does no harm is told once, and the game goes on. Without a hook an error is only printed.
enum class Harm { None, Some, Fatal };
using ErrorHook = std::function<void(const std::string& text, Harm harm)>;
void SetErrorHook(ErrorHook hook);
void ReportError(const std::string& text, Harm harm = Harm::Fatal);

// The editor's way: printError also ends the work in which it stands, by throwing Reported, which Guarded lets pass silently.
struct Reported : std::runtime_error {
    using std::runtime_error::runtime_error;
};
void SetErrorsEndWork(bool on);
void EndWork(const std::string& text);  // does nothing unless that is on

// Something odd that harms nobody. The frame fills in the road to the game server; without it the text is printed.
std::function<void(const std::string& text)>& BugReports();
void ReportBug(const std::string& text);

// A sound, picture or animation that is missing or broken. It is told once, and nothing else follows: the game goes on without it.
void ReportFlaw(const std::string& text);
const std::vector<std::string>& Flaws();  // all that were told since the program started

// The number of errors reported since the program started; tests and automated runs look at it.
int ErrorCount();

// Runs a callback that nobody may be harmed by: an exception ends in ReportError, a Mismatch does no harm. True when none came.
bool Guarded(const char* what, const std::function<void()>& callback);

// The calling functions' names, one a line; inside a catch those of whoever threw. Empty where the platform can't tell.
std::string StackText();
std::string PlainName(const char* mangled);  // of a function or a type, as its source has it

}  // namespace base

template <class... Args>
void printInfo(std::string_view format, const Args&... args) {
    base::Print(base::Format(format, args...));
}
template <class... Args>
void printError(std::string_view format, const Args&... args) {
    std::string text = base::Format(format, args...);
    base::ReportError(text);
    base::EndWork(text);
}
template <class... Args>
void printErrorWithoutThrow(std::string_view format, const Args&... args) {
    base::ReportError(base::Format(format, args...), base::Harm::Some);
}
// What the server says doesn't fit together, or not yet: it may send its records in any order. Or a table lacks something.
template <class... Args>
void printMismatch(std::string_view format, const Args&... args) {
    base::ReportError(base::Format(format, args...), base::Harm::None);
}
template <class... Args>
void printFlaw(std::string_view format, const Args&... args) {
    base::ReportFlaw(base::Format(format, args...));
}
