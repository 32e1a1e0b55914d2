#pragma once
#include <cstdint>
#include <string>

std::string DurationText(int64_t seconds);  // "1小时2分钟3秒"; starts at the largest non-zero unit
