// Ids of the heroes that an account like "lord30" has if it is the first account of the realm.
#pragma once
#include <cstdint>

constexpr int64_t selene = 1, cassan = 2, vera = 3, rayne = 4, lia = 5, ada = 6, secondSelene = 7,
                  thirdSelene = 8, secondCassan = 9;
