#include "app/views/combat/battlelosses.h"

#include <algorithm>
#include <cmath>

#include "base/format.h"

std::string LossText(double count) {
    if (count > 1000000) return base::Format("%.1fM", count / 1000000);
    if (count > 1000) return base::Format("%.1fK", count / 1000);
    return base::Format("%d", static_cast<int64_t>(count));
}

double SavedSoldiers(double lost, double rate, double protect) {
    return lost - std::max(0.0, std::floor(lost * (1000 - rate) / 1000) - protect);
}
