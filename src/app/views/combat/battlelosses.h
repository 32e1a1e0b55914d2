// How losses are told.
#pragma once
#include <string>

std::string LossText(double count);  // 1001 is "1.0K"
// Of the soldiers that a stack lost; `rate` is a share in thousandths, `protect` so many on top.
double SavedSoldiers(double lost, double rate, double protect);
