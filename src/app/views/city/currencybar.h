// What developers put on the cells of the currency bar, by the cell's number. It answers taps on test servers
// only, in place of the cell's tooltip.
#pragma once
#include <functional>
#include <map>

inline std::map<int, std::function<void()>> testFuncAry;
