// Developer functions for taps on the currency bar, by the cell's number. On
// test servers they replace the cell's tooltip.
#pragma once
#include <functional>
#include <map>

inline std::map<int, std::function<void()>> testFuncAry;
