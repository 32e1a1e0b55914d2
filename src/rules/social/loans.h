// Limits of loans between players. They depend on the daily yield of the borrower's city.
#pragma once
#include <cstdint>

#include "script/value.h"

struct LoanRange {
    int64_t least = 0, most = 0;
    operator script::Results() const { return {least, most}; }
};
int64_t LoanStep(int64_t amount);  // step between possible loans of about this amount
LoanRange LoanLimit(int64_t currency);
// Repayment per hour; 0 if the city doesn't yield the currency.
double HourlyLoanRefund(int64_t currency, double amount);
