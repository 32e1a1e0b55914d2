// The generator of everything that a battle leaves to chance.
#pragma once
#include <cstdint>

namespace battle {

class CombatLog;

class Random {
  public:
    explicit Random(CombatLog& log) : m_log(log) {}

    static uint32_t NextSeed(uint32_t seed);

    // 0 to n - 1; nothing is drawn for n of 0 or less. Every draw is written to the log.
    double RandomNum(double n);

    uint32_t m_nSeed = 1;
    bool still = false;  // test fights: always 0, and nothing is drawn

  private:
    CombatLog& m_log;
};

}  // namespace battle
