// Writes the signal's name and the stack to the log when the program crashes.
#pragma once

namespace base {

void InstallCrashHandler();  // skips signals that already have a handler, such as the sanitizer's

}  // namespace base
