// Random number generator of a battle.
#pragma once
#include <cstdint>

namespace battle {

class CombatLog;

class Random {
  public:
    explicit Random(CombatLog& log) : m_log(log) {}

    static uint32_t NextSeed(uint32_t seed);

    // Returns a number from 0 to n - 1, or 0 without a draw when n is 0 or less. Every draw is logged.
    double RandomNum(double n);

    uint32_t m_nSeed = 1;
    bool alwaysZero = false;  // for test fights: always returns 0 without a draw

  private:
    CombatLog& m_log;
};

}  // namespace battle
