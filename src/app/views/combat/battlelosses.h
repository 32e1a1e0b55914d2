// How losses are told.
#pragma once
#include <string>

std::string LossText(double count);  // 1001 is "1.0K"
