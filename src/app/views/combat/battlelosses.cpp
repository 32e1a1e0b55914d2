#include "app/views/combat/battlelosses.h"

#include "base/format.h"

std::string LossText(double count) {
    if (count > 1000000) return base::Format("%.1fM", count / 1000000);
    if (count > 1000) return base::Format("%.1fK", count / 1000);
    return base::Format("%d", static_cast<int64_t>(count));
}
