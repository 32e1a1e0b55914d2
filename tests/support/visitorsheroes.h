// The heroes of an account for looking around, by their ids when it is the realm's first.
#pragma once
#include <cstdint>

constexpr int64_t selene = 1, cassan = 2, vera = 3, rayne = 4, lia = 5, ada = 6, secondSelene = 7,
                  thirdSelene = 8, secondCassan = 9;
