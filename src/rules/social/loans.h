// How much players lend each other: shares of what the borrower's city yields in a day.
#pragma once
#include <cstdint>

#include "script/value.h"

struct LoanRange {
    int64_t least = 0, most = 0;
    operator script::Results() const { return {least, most}; }
};
int64_t LoanStep(int64_t amount);  // loans near that amount differ by this
LoanRange LoanLimit(int64_t currency);
double LoanRefund(int64_t currency, double amount);  // what an hour pays back; 0 when the city yields none
