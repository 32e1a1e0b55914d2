// Popups that only show rules. All texts are in their layouts.
#include "app/controls/rowplaces.h"

namespace {

template <int gap>
class RuleTexts final : public ViewBase {
    void onCreate(CallArgs) override { StackTexts(*getResourceNode(), gap); }
};

const ViewClass inspires{"war.country.uicountryinspireinfo",
                         {.layout = "ui/country/inspire_info.csb", .popup = true},
                         Make<RuleTexts<10>>};
const ViewClass treasury{"war.country.uicountryexchequerrule",
                         {.layout = "ui/country/exchequer_rule.csb", .popup = true},
                         Make<RuleTexts<5>>};

}  // namespace
