// For programs whose prints are of use only when something is wrong.
#pragma once
#include "base/log.h"

// Prints errors, and other lines that begin so.
inline void PrintOnlyErrorsAnd(const std::string& beginning) {
    base::SetPrintFunc([beginning, print = base::SetPrintFunc(nullptr)](const std::string& line) {
        if (line.starts_with("RGB:") || line.starts_with(beginning)) print(line);
    });
}
