#pragma once
#include <cstdint>
#include <string>

namespace CURRENCY_TYPE {
enum : int {
    RMB = 1,  // the premium currency
    Coin,
    Wood,
    Stone,
    Iron,
    Crystal,
    SkillExp,
    ActionPt,
    Token,
    Soldierium,
    Honor,
    Achieve,
    Silver,
    ChallengeNum
};
}

// Currencies that cities yield.
constexpr int yieldedCurrencies[] = {CURRENCY_TYPE::Coin, CURRENCY_TYPE::Wood, CURRENCY_TYPE::Stone,
                                     CURRENCY_TYPE::Iron};

// The key of a currency. It is the column of the "player" record, the source text of the name, and the name
// of the picture in "currency/".
const char* CURRENCY_NAME(int64_t type);  // null for an unknown type
std::string CurrencyIcon(int64_t type);  // "" for an unknown type
