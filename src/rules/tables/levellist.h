// Lists of what each level requires to reach the next one. The last level has no entry or a 0.
#pragma once
#include "script/value.h"

inline script::Value ExpToNextLevel(const script::Table& levels, int64_t level) {
    script::Value needed = levels[level];
    return needed.Number() > 0 ? needed : script::Value();
}

inline int LastLevel(const script::Table& levels) {
    int rises = levels.Length();
    while (rises > 0 && levels.Number(rises) <= 0) --rises;
    return rises + 1;
}
