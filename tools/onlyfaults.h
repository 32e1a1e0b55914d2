// For programs whose output only matters when something is wrong.
#pragma once
#include "base/log.h"

// Prints only errors, and lines that begin with this text.
inline void PrintOnlyErrorsAnd(const std::string& beginning) {
    base::SetPrintFunc([beginning, print = base::SetPrintFunc(nullptr)](const std::string& line) {
        if (line.starts_with("RGB:") || line.starts_with(beginning)) print(line);
    });
}
