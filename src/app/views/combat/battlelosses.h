#pragma once
#include <string>

std::string LossText(double count);  // the number of lost soldiers; 1001 becomes "1.0K"
