#include "app/views/war/uiwarbattledurable.h"

#include "app/controls/timelineutil.h"
#include "base/format.h"

void UIWarbattleDurable::Show(double amount, std::optional<double> devotion) {
    lbdurtext->SetText(base::Format("-%.0f", amount));
    ndDevote->SetVisible(devotion.has_value());
    if (devotion) lbdevotetext->SetText(base::Format("+%.0f", *devotion));
    PlayTimeline(*this, "keepWin", [] {});
}

namespace {
const ViewClass warbattleDurableView{"war.uiwarbattledurable",
                                     {.layout = "ui/campaign_battle/campaign_main_durable.csb"},
                                     Make<UIWarbattleDurable>};
}
