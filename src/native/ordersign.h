// A checksum that shows the account web server whether an order was changed on the way. Both sides know the
// key, which is a setting.
#pragma once
#include <bit>
#include <cstdint>

inline uint32_t OrderSign(int64_t player, int64_t product, int64_t cents, int64_t key) {
    auto sign = static_cast<uint32_t>(key);
    for (int64_t part : {player, product, cents})
        sign = std::rotl(sign ^ static_cast<uint32_t>(part), 13) * 0x9e3779b1u;
    return sign;
}
