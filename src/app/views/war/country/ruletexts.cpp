// Popups that only tell rules: all of it stands in their layouts.
#include "app/controls/component/secondaryview.h"

namespace {

class RuleTexts final : public ViewBase {
    void onCreate(CallArgs args) override {
        OpenSecondaryView(args[0].Need<engine::Node>(), *this, ClosesOutside(*this));
    }
};

const ViewClass inspires{
    "war.country.uicountryinspireinfo", {.layout = "ui/country/inspire_info.csb"}, Make<RuleTexts>};
const ViewClass treasury{
    "war.country.uicountryexchequerrule", {.layout = "ui/country/exchequer_rule.csb"}, Make<RuleTexts>};

}  // namespace
