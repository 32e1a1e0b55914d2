#pragma once
#include <cstdint>
#include <string>

std::string DurationText(int64_t seconds);  // "1小时2分钟3秒", from the largest unit that it fills
