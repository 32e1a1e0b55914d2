// Popups that only tell rules: all of it stands in their layouts.

namespace {

class RuleTexts final : public ViewBase {};

const ViewClass inspires{"war.country.uicountryinspireinfo",
                         {.layout = "ui/country/inspire_info.csb", .popup = true},
                         Make<RuleTexts>};
const ViewClass treasury{"war.country.uicountryexchequerrule",
                         {.layout = "ui/country/exchequer_rule.csb", .popup = true},
                         Make<RuleTexts>};

}  // namespace
