// The player's currencies.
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

// What cities yield.
constexpr int yieldedCurrencies[] = {CURRENCY_TYPE::Coin, CURRENCY_TYPE::Wood, CURRENCY_TYPE::Stone,
                                     CURRENCY_TYPE::Iron};

// The key of a currency: its column in the "player" record, its name's source text, its picture below
// "currency/".
const char* CURRENCY_NAME(int64_t type);  // nullptr for an unknown type
std::string CurrencyIcon(int64_t type);  // "" for an unknown type
